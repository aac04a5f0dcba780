import { expect, test } from "vitest";
import { aWord } from "../../../rules/testing/index.ts";
import { loadReadings } from "./spokenReadings.ts";

test("characters of traditional texts are read as their simplified ones", async () => {
  const words = Object.entries({ 学: "xué", 生: "shēng", 着: "zhe" }).map(([character, pinyin]) =>
    aWord(character, pinyin, "", { readings: { [pinyin]: { pinyin, entries: [] } } }),
  );
  const repository = {
    briefDetails: async (asked: readonly string[]) => words.filter(({ word }) => asked.includes(word)),
    traditionalForms: async () =>
      new Map([
        ["学生", "學生"],
        ["看着", "看著"],
      ]),
  };
  const readings = await loadReadings(["學", "生", "著", "O"], repository);
  expect(Object.fromEntries(readings)).toEqual({ 學: ["xué"], 生: ["shēng"], 著: ["zhe"], O: [] });
});
