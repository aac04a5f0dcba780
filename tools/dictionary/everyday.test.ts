import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { pinyinMarksToNumbers } from "../../src/rules/chinese/pinyin.ts";
import { piecesOf, readLine, wordBookOf } from "../../src/rules/dictionary/index.ts";
import { dictionary } from "../../tests/support/dictionary.ts";

const book = wordBookOf(dictionary);
const lines = readFileSync("tools/dictionary/everyday.txt", "utf8").trim().split("\n").slice(2);
const sentences = lines.flatMap((words, at) => (at % 2 === 0 ? [{ words, readings: lines[at + 1]! }] : []));

/** Where pieces end, as places in the text. */
function endsOf(pieces: readonly string[]) {
  let at = 0;
  return new Set([0, ...pieces.map((piece) => (at += piece.length))]);
}

/** 东西 is dōng xi or dōng xī: a neutral tone is no misreading. */
function isSameSyllable(one = "", other = "") {
  const [tone, otherTone] = [one, other].map((syllable) => syllable.replace(/[^1-4]/g, ""));
  const isSound = one.replace(/\d/, "").replace("ü", "u:") === other.replace(/\d/, "").replace("ü", "u:");
  return isSound && (tone === otherTone || !tone || !otherTone);
}

test("everyday sentences are cut and read as a teacher would", () => {
  const [cutWrongly, misread]: [string[], string[]] = [[], []];
  let [wordCount, syllableCount] = [0, 0];
  for (const { words, readings } of sentences) {
    const pieces = piecesOf(dictionary, words.replace(/[ _]/g, ""));
    const ends = endsOf(pieces);
    let at = 0;
    for (const word of words.match(/[\p{L}\p{N}_.:%]+|[^\s\p{L}\p{N}]/gu) ?? []) {
      const from = at;
      const mayEnd = word.split("_").map((part) => (at += part.length));
      if (!/[\p{L}\p{N}]/u.test(word)) continue;
      wordCount++;
      const inside = [...ends].filter((end) => end > from && end < at);
      if (!ends.has(from) || !ends.has(at) || inside.some((end) => !mayEnd.includes(end)))
        cutWrongly.push(word);
    }
    const read = readLine(
      pieces.map((text) => ({ text })),
      new Map(),
      book,
    );
    const syllables = pieces.flatMap((piece, index) =>
      /\p{Script=Han}/u.test(piece)
        ? pinyinMarksToNumbers(read[index] ?? "?")
            .toLowerCase()
            .split(" ")
        : [],
    );
    readings.split(" ").forEach((syllable, index) => {
      syllableCount++;
      if (!isSameSyllable(syllable, syllables[index])) misread.push(`${words}: ${syllable}`);
    });
  }
  expect(cutWrongly.length / wordCount, cutWrongly.join(" ")).toBeLessThanOrEqual(0.02);
  expect(misread.length / syllableCount, misread.join("\n")).toBeLessThanOrEqual(0.003);
});
