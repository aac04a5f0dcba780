/*
 * Checks which words of a translation are found for an English sense, and which senses go with a
 * pinyin reading.
 */
import { expect, test } from "vitest";
import { meaningHere } from "./meanings.ts";
import { sensesAs } from "./wordBook.ts";

// Nothing is found for "us" inside "used", for a sense that opens with (dialect), or for a bare
// "to".
test.each([
  ["we; us", "He used the map.", undefined],
  ["time (once, twice)", "Twice a day.", undefined],
  ["to stop", "The bus stopped.", "stopped"],
  ["to live (somewhere)", "She's living here.", "living"],
  ["to get up", "He gets up at six.", "gets up"],
  ["child", "Three children, one child.", "child"],
  ["(dialect) smell", "What a smell!", undefined],
  ["to give; to", "I want to go.", undefined],
])("%s in “%s”", (sense, translation, here) => {
  expect(meaningHere([sense], "x", translation)?.here).toBe(here);
});

test("a meaning belongs to its reading", () => {
  const known = { readings: ["hai2", "huan2"], senses: [["still"], ["to pay back"]], isListed: true };
  // Without a tone, hai still gets the senses of hai2.
  expect(["hái", "huán", "hai"].map((pinyin) => sensesAs(known, pinyin)[0])).toEqual([
    "still",
    "to pay back",
    "still",
  ]);
});
