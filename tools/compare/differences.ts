import type { Dictionary } from "../../src/rules/dictionary/index.ts";
import { groupBy } from "../../src/rules/lists.ts";
import type { ComparedCase } from "./questions.ts";
import type { VersionAnswer } from "./versions.ts";

/** So many lines in which the same has changed are shown, with so many characters on each side of it. */
const [EXAMPLES, BESIDE] = [3, 6];

interface Difference {
  readonly change: string;
  readonly example?: string;
  /** The less, the better known is the word that it is about. */
  readonly rank: number;
}

/** What both parts of an answer to "read" begin with. */
const wordOf = (part: string) => part.slice(0, part.indexOf(" "));

/** The pieces of a line that are cut, read or explained in another way. */
function changedPieces(before: readonly string[], now: readonly string[]): [string[], string[]][] {
  const changes: [string[], string[]][] = [];
  let [one, other]: [string[], string[]] = [[], []];
  let ahead = 0;
  const rest = [...now];
  for (const part of before) {
    one.push(part);
    ahead -= wordOf(part).length;
    while (ahead < 0 && rest.length > 0) {
      ahead += wordOf(rest[0]!).length;
      other.push(rest.shift()!);
    }
    if (ahead !== 0) continue;
    if (one.join() !== other.join()) changes.push([one, other]);
    [one, other] = [[], []];
  }
  return one.length + rest.length > 0 ? [...changes, [one, [...other, ...rest]]] : changes;
}

/** "缝 fèng “crack” → féng “to sew”": what stays the same is said once. */
function told(before: readonly string[], now: readonly string[]) {
  const [one, other] = [before, now].map((pieces) => pieces.join(" | ")) as [string, string];
  if (before.length > 1 || now.length > 1) return `${one} → ${other}`;
  const [earlier, later] = [one, other].map((piece) => /^(\S+) (.*) (“.*”)$/.exec(piece)!.slice(1));
  return `${one} → ${later!.slice(later!.findIndex((part, at) => part !== earlier![at])).join(" ")}`;
}

function around(line: string, word: string) {
  const at = Math.max(0, line.indexOf(word));
  const [start, end] = [Math.max(0, at - BESIDE), at + word.length + BESIDE];
  return `${start > 0 ? "…" : ""}${line.slice(start, end)}${end < line.length ? "…" : ""}`;
}

function differencesIn(
  { question, word }: ComparedCase,
  [before, now]: readonly [VersionAnswer, VersionAnswer],
  rankOf: (word: string) => number,
): Difference[] {
  const [kind, text] = question;
  if (!before || !now || before.join() === now.join()) return [];
  if (kind === "read")
    return changedPieces(before, now).map(([one, other]) => ({
      change: told(one, other),
      example: around(text, one.map(wordOf).join("")),
      rank: Math.min(...one.map((part) => rankOf(wordOf(part)))),
    }));
  if (!word) {
    // The same rule speaks of many sentences: it is told once, without its example.
    const rule = now[1]?.replace(/: [^:]*$/, "");
    return [{ ...(rule ? { change: rule, example: text } : { change: text }), rank: 0 }];
  }
  const [earlier, later] = [before, now].map((found) => found.join(" ") || "nothing");
  const asked = word === text ? text : `${text} (${word})`;
  return [{ change: `${asked}: ${earlier} → ${later}`, rank: rankOf(word) }];
}

/** Searches are grouped by what has become of the word that was meant, sentences by their judgement. */
function titleOf(
  { group, word, question: [kind] }: ComparedCase,
  answers: readonly [VersionAnswer, VersionAnswer],
) {
  const [before, now] = answers.map((answer) => answer![0]);
  if (kind === "read") return group;
  if (!word) return before === now ? `${group}: another reason` : `${group}: ${before} → ${now}`;
  const [earlier, later] = answers.map((found) => [...found!, word].indexOf(word)) as [number, number];
  if (earlier === later) return `${group}: others stand beside the word`;
  return `${group}: the word is found ${later < earlier ? "earlier" : "later"}`;
}

/** A title for each group, and below it what has changed, the best known words first. */
export function differences(
  asked: readonly ComparedCase[],
  before: readonly VersionAnswer[],
  now: readonly VersionAnswer[],
  dictionary: Pick<Dictionary, "find" | "size">,
): string[] {
  const rankOf = (word: string) => dictionary.find(word) ?? dictionary.size;
  const found = asked.flatMap((one, at) => {
    const answers = [before[at]!, now[at]!] as const;
    const some = differencesIn(one, answers, rankOf);
    return some.map((difference) => ({ ...difference, title: titleOf(one, answers) }));
  });
  return [...groupBy(found, ({ title }) => title)].flatMap(([title, some]) => {
    const rows = [...groupBy(some, ({ change }) => change)].sort(
      ([, [one]], [, [other]]) => one!.rank - other!.rank,
    );
    return [`\n${title}`, ...rows.map(([change, same]) => `  ${[change, ...examplesOf(same)].join("   ")}`)];
  });
}

function examplesOf(same: readonly Difference[]) {
  const examples = same.flatMap(({ example }) => example ?? []);
  const more = examples.length - EXAMPLES;
  return [...examples.slice(0, EXAMPLES), ...(more > 0 ? [`and ${more} more`] : [])];
}
