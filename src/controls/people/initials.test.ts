import { expect, test } from "vitest";
import { initialsOf } from "./initials.ts";

test.each([
  ["anna maria lópez", "AL"],
  ["  bob ", "B"],
  ["王 小明", "王"],
  ["李娜", "李"],
  ["🐼 Mila 🇨🇳", "M"],
  ["Anna (Mama)", "AM"],
  ["👩‍🚀👍🏽", ""],
  ["", ""],
])("%j has the initials %j", (name, initials) => {
  expect(initialsOf(name)).toBe(initials);
});
