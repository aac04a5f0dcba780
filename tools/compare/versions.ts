import { execFileSync, fork } from "node:child_process";
import { copyFileSync, cpSync, existsSync, mkdirSync, renameSync, rmSync, symlinkSync } from "node:fs";
import { dirname, resolve } from "node:path";
import type { ComparedQuestion } from "./questions.ts";

/** What a version says: the parts of its answer, or null where it doesn't know such questions. */
export type VersionAnswer = readonly string[] | null;

const FOLDER = "build/compare";
const ANSWERS = "tools/compare/answers.ts";
/** What the dictionary is built from. */
const SOURCES = ["data/*.txt", "data/*.tsv", "tools/dictionary/*.ts", ":!*.test.ts"];
/** Seconds. Whoever pauses for so long has landed what they did before. */
const PAUSE = 90 * 60;

const git = (...words: string[]) => execFileSync("git", words, { encoding: "utf8" }).trim();

export const nameOf = (commit: string) => git("log", "-1", "--abbrev=8", "--format=%h", commit);

/** What the clone and its origin have in common; where there is none, the commit before the last pause. */
export function lastLanded(): string {
  if (git("branch", "--remotes", "--list", "origin/main")) return git("merge-base", "HEAD", "origin/main");
  const commits = git("log", "--first-parent", "--format=%H %ct").split("\n");
  let next = Date.now() / 1000;
  for (const commit of commits) {
    const [name = "", time] = commit.split(" ");
    if (next - Number(time) > PAUSE) return name;
    next = Number(time);
  }
  return "HEAD";
}

/** A folder with that version, ready to answer. */
export function versionAt(commit: string): string {
  const folder = `${FOLDER}/${commit}`;
  if (!existsSync(folder)) {
    console.log("Getting it ready …");
    rmSync(FOLDER, { recursive: true, force: true });
    const unfinished = `${FOLDER}/unfinished`;
    mkdirSync(unfinished, { recursive: true });
    git(
      "archive",
      `--output=${FOLDER}/version.tar`,
      commit,
      "data",
      "lessons",
      "src",
      "tools",
      "tsconfig.base.json",
      "tsconfig.json",
    );
    execFileSync("tar", ["-xf", `${FOLDER}/version.tar`, "-C", unfinished]);
    bringDictionary(commit, unfinished);
    renameSync(unfinished, folder);
  }
  // The first versions have no such script.
  if (!git("ls-tree", commit, ANSWERS)) {
    mkdirSync(dirname(`${folder}/${ANSWERS}`), { recursive: true });
    copyFileSync(ANSWERS, `${folder}/${ANSWERS}`);
  }
  return folder;
}

/** Not every commit brings along the dictionary that is built from its sources. */
function bringDictionary(commit: string, folder: string) {
  const isSame = (...versions: string[]) => !git("diff", "--name-only", ...versions, "--", ...SOURCES);
  const built = git("log", "-1", "--format=%H", commit, "--", "data/dictionary");
  if (isSame(built, commit)) return;
  if (isSame(commit)) return cpSync("data/dictionary", `${folder}/data/dictionary`, { recursive: true });
  console.log("Building its dictionary …");
  const packages = "tools/dictionary/node_modules";
  symlinkSync(resolve(packages), `${folder}/${packages}`, "junction");
  execFileSync(process.execPath, [resolve("tools/compare/run.mjs"), "tools/dictionary/build.ts"], {
    cwd: folder,
  });
}

/** Several processes share the questions. */
export async function answersOf(
  folder: string,
  questions: readonly ComparedQuestion[],
  processes: number,
): Promise<VersionAnswer[]> {
  const shares = await Promise.all(
    Array.from({ length: processes }, (_, index) =>
      askedIn(
        folder,
        questions.filter((_, at) => at % processes === index),
      ),
    ),
  );
  return questions.map((_, at) => shares[at % processes]![Math.floor(at / processes)]!);
}

function askedIn(folder: string, questions: readonly ComparedQuestion[]) {
  return new Promise<VersionAnswer[]>((answered, failed) => {
    const child = fork(resolve("tools/compare/run.mjs"), [ANSWERS], { cwd: folder });
    child.once("message", () => {
      child.once("message", (answers) => {
        answered(answers as VersionAnswer[]);
        child.kill();
      });
      child.send(questions);
    });
    child.once("exit", (code) => code && failed(new Error(`The version in ${folder} gave no answer.`)));
  });
}
