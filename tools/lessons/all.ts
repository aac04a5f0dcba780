/*
 * Reads every written lesson in the folder, compiles each with the same people and the same word
 * book, and gathers the faults of all of them in one list instead of stopping at the first. The
 * dictionary and the book go back to the caller with the lessons, so they needn't be built again.
 * The paths are relative, so it has to run from the folder that holds both the lessons and the
 * data.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { brotliDecompressSync } from "node:zlib";
import { Dictionary, remembering, wordBookOf } from "../../src/rules/dictionary/index.ts";
import { CATEGORIES } from "../../src/rules/texts/categories.ts";
import { learningText } from "../../src/rules/texts/texts.ts";
import { type Compiled, compileLesson } from "./compile.ts";
import { type Fault, parseLesson, parsePeople } from "./parse.ts";

const FOLDER = "lessons";
/** What the server fills itself from: one lesson a line. */
export const TARGET = "data/lessons/lessons.jsonl";

interface LessonFile extends Compiled {
  readonly file: string;
}

/** Reads and compiles every lesson. */
export function compileAll() {
  const dictionary = new Dictionary(brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br")));
  const book = remembering(wordBookOf(dictionary));
  const people = parsePeople(readFileSync(join(FOLDER, "people.txt"), "utf8"));
  const faults: Fault[] = [];
  // Names come with their subfolder, so the pattern is tested from the top folder on. Sorting
  // fixes the order of the rows, and which of two files with one id gets the fault.
  const files = readdirSync(FOLDER, { recursive: true, encoding: "utf8" })
    .filter((file) => /^hsk\d.*\.txt$/.test(file))
    .sort();
  const lessons = files.map((name): LessonFile => {
    const file = join(FOLDER, name);
    const { lesson, faults: written } = parseLesson(file, readFileSync(file, "utf8"), people, CATEGORIES);
    const compiled = compileLesson(lesson, people, book);
    faults.push(...written, ...compiled.faults);
    return { file, ...compiled };
  });
  const byId = new Map<string, string>();
  for (const { file, text } of lessons) {
    // The later file gets the fault. Of three with one id, the third names the second, as each
    // takes the place of the one before.
    const other = byId.get(text.textId);
    if (other) faults.push({ file, index: 1, message: `${other} has the id ${text.textId} too.` });
    byId.set(text.textId, file);
  }
  return { lessons, faults, dictionary, book };
}

export const rowsOf = (lessons: readonly LessonFile[]) =>
  lessons.map(({ text }) => `${JSON.stringify(learningText.toCloud(text))}\n`).join("");
