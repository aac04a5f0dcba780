import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { HSK_LEVELS, levelPalette } from "../src/rules/words/hskLevels.ts";

test("a level has the same colour on the page and on the lock screen", () => {
  const tokens = readFileSync("src/controls/look/tokens.css", "utf8");
  const onPage = (level: number) =>
    new RegExp(`\\[data-level="${level}"\\] \\{\\s*--level: (#\\w+);`).exec(tokens)?.[1];
  for (const level of [...HSK_LEVELS, 0]) expect(onPage(level)).toBe(levelPalette(level)[0].toLowerCase());
});
