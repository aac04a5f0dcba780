/*
 * Checks which news is picked for a given last seen build, and for whom `newsToTell` has something
 * to show.
 */
import { expect, test } from "vitest";
import { aLearner } from "../../learner/testing/index.ts";
import { newsSince } from "./news.ts";
import { newsToTell } from "./newsAndUpdate.tsx";

test("people read what is new to them, and nothing twice", () => {
  const titles = (seen: number) => newsSince(seen)?.features.map(({ title }) => title);
  // Only builds above the seen one count: the entry of build 187 is gone for 187 and still there
  // for 186.
  expect(titles(187)).not.toContain("Edge-to-Edge");
  expect(titles(186)).toContain("Edge-to-Edge");
  // Seven fixes against one: the six of build 187 make the difference.
  expect(newsSince(186)!.fixes.length - newsSince(187)!.fixes.length).toBe(6);
  expect(newsSince(2000)).toBeUndefined();
});

test("a new phone tells what is new since the last visit on another one, and newcomers nothing", async () => {
  const told = [186, undefined].map((lastBuild) => newsToTell(aLearner().learner, lastBuild));
  expect(await Promise.all(told)).toEqual([expect.any(Function), undefined]);
});
