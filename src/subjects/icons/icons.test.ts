import { expect, test, vi } from "vitest";
import { CloudError } from "../../cloud/errors.ts";
import { fillJourneys, type Journeys } from "../../journeys/journeys.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { findDrawings, readDrawings } from "./drawings.ts";
import { IconTool } from "./iconTool.ts";

const drawings = readDrawings(
  ["cat_cat", "cat_black cat", "category_category", "tree_045-oak tree"]
    .map((line) => `fluent_${line}_<path id="a_b"/>\n`)
    .join("\nfluent_broken\n"),
);

test.each([
  ["Cat", ["fluent_cat", "fluent_black cat"]],
  ["categ", ["fluent_category"]],
  ["ｃａｔｅｇ", ["fluent_category"]],
  ["oak", []],
  ["tree", ["fluent_045-oak tree"]],
  ["", []],
])('"%s" finds %j', (query, keys) => {
  expect(findDrawings(drawings.values(), query).map(({ key }) => key)).toEqual(keys);
});

test("a drawing keeps its whole markup, and a line without one is none", () => {
  expect(drawings.size).toBe(4);
  expect(drawings.get("fluent_045-oak tree")).toMatchObject({
    name: "oak tree",
    label: "tree",
    svg: expect.stringContaining('<path id="a_b"/>'),
  });
});

test("a picture is saved for the meaning that was chosen, counted, and taken away; a failure frees the screen", async () => {
  const told: string[] = [];
  fillJourneys({ tell: (sentence) => void told.push(sentence) } as Partial<Journeys> as Journeys);
  const { learner, cloud } = aLearner({ documents: { "words/猫": { simplified: "猫", rank: 7 } } });
  vi.stubGlobal("fetch", async () => Response.json({ words: {}, drawings: [] }));
  vi.stubGlobal("Worker", EventTarget);
  const tool = new IconTool(learner, async () => drawings);
  await tool.start("8031");
  const cat = drawings.get("fluent_cat")!;
  const choose = async () => {
    await tool.select({ word: "猫", definition: "cat", pinyin: "māo" });
    tool.pick(cat);
  };

  await choose();
  cloud.refusal = new CloudError("permission-denied");
  expect([await tool.finish(), tool.saving, tool.picked]).toEqual([false, false, cat]);
  cloud.refusal = null;
  // Who goes on to the next word keeps what was picked for this one.
  await tool.select({ word: "狗", definition: "dog", pinyin: "gǒu" });
  expect(tool.selection?.word).toBe("狗");
  await tool.finish();
  // Two taps on "Save", or "Back" while it saves.
  await choose();
  expect(await Promise.all([tool.finish(), tool.finish()])).toEqual([true, true]);
  expect(cloud.documents.get("words/猫")).toMatchObject({
    rank: 7,
    icon: { key: "fluent_cat", definition: "cat", svg: cat.svg },
  });
  expect([tool.uses.get("fluent_cat"), tool.selection]).toEqual([1, undefined]);

  // In a tunnel only an old copy of the word can be had: it is asked for once more when the server has agreed.
  const version = tool.versionOf("猫");
  const removed = tool.remove("猫");
  const atOnce = tool.versionOf("猫");
  expect(await removed).toBe(true);
  expect(new Set([version, atOnce, tool.versionOf("猫")]).size).toBe(3);
  expect(cloud.documents.get("words/猫")).toEqual({ simplified: "猫", rank: 7 });
  expect(tool.uses.get("fluent_cat")).toBeUndefined();
  expect(told).toEqual([expect.stringContaining("not saved"), ...Array(2).fill("Match successfully saved!")]);
});
