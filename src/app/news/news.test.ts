import { expect, test } from "vitest";
import { newsSince } from "./news.ts";

test("people read what is new to them, and nothing twice", () => {
  const titles = (seen: number) => newsSince(seen)?.features.map(({ title }) => title);
  expect(titles(187)).not.toContain("Edge-to-Edge");
  expect(titles(186)).toContain("Edge-to-Edge");
  expect(newsSince(186)!.fixes.length - newsSince(187)!.fixes.length).toBe(6);
  expect(newsSince(2000)).toBeUndefined();
});
