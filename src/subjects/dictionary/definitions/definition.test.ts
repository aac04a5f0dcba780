import { describe, expect, it, test } from "vitest";
import { definitionRuns, parseRawDefinition } from "./definition.ts";

const shown = (
  text: string,
  ...rest: [Parameters<typeof definitionRuns>[1]?, Parameters<typeof definitionRuns>[2]?]
) =>
  definitionRuns(text, ...rest).map(({ role, text: piece, here: { word } = {} }) =>
    role === "definition"
      ? piece
      : `${role}:${piece.normalize()}${word && role === "link" ? `→${word}` : ""}`,
  );

describe("taking a raw definition apart", () => {
  it.each([
    ["[noun] to run (as a horse)", { tag: "noun", english: "to run", detail: ["as a horse"] }],
    ["<verb>to run", { tag: "verb", english: "to run" }],
    ["[x] something", { english: "something" }],
    ["water (Taiwan, Hong Kong)", { english: "water", detail: ["(Taiwan, Hong Kong)"] }],
    ["water (Taiwan)", { english: "water (Taiwan)" }],
    [
      "to beat (a drum (of war) at dawn); to hit",
      { english: "to beat; to hit", detail: ["a drum (of war) at dawn"] },
    ],
    ["a smile :( and more words", { english: "a smile :( and more words" }],
  ])("%s", (raw, parsed) => {
    expect(parseRawDefinition(raw)).toEqual(parsed);
  });
});

describe("the pieces of a definition", () => {
  const traditionalOf = (word: string) => (word === "汉字" ? "漢字" : undefined);

  it.each([
    ["see 樂|乐[le4]", ["see ", "link:乐→乐", "pinyin: lè"]],
    ["(literary) to see", ["note:(literary)", " to see"]],
    ["and/or: it's", ["and/or: it's"]],
    ["also pr. [shui2]", ["also pr. ", "pinyin:shuí"]],
    ["T恤[T xu4] and 說|说", ["link:T恤→T恤", "pinyin: T xù", " and ", "link:说→说"]],
  ])("%s", (text, pieces) => {
    expect(shown(text)).toEqual(pieces);
  });

  it("follow the learner's script", () => {
    expect(shown("see 樂|乐[le4], 汉字 or 水", { traditionalOf })).toEqual([
      "see ",
      "link:樂→乐",
      "pinyin: lè",
      ", ",
      "link:漢字→汉字",
      " or ",
      "link:水→水",
    ]);
  });

  test("keep all their text when references stand without blanks", () => {
    expect(shown("dream (CL:場|场[chang2],個|个[ge4])")).toEqual([
      "dream ",
      "note:(CL:",
      "link:场→场",
      "pinyin: cháng",
      "note:,",
      "link:个→个",
      "pinyin: gè",
      "note:)",
    ]);
  });

  test("take the words of the record for their places, and no others", () => {
    const inline = [{ simplified: "汉字" }];
    expect(shown("//", {}, inline)).toEqual(["link:汉字→汉字"]);
    expect(shown("a // b // c (d)", {}, inline)).toEqual(["a ", "link:汉字→汉字", " b // c ", "note:(d)"]);
  });
});
