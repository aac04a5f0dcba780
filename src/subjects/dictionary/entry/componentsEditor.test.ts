import { expect, test, vi } from "vitest";
import type { NewWrite } from "../../../cloud/documents.ts";
import { CloudError } from "../../../cloud/errors.ts";
import { ask } from "../../../learner/asking.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { ComponentsEditor } from "./componentsEditor.ts";

const details = (word: string, meanings: string[]): WordDetails => ({
  word,
  traditional: word,
  primary: {},
  readings: { hǎo: { pinyin: "hǎo", entries: meanings.map((english) => ({ english })) } },
  rank: 0,
  hskLevel: 0,
  isComplete: true,
});

function editor(delivered: () => Promise<void>) {
  const written: NewWrite[] = [];
  let isInTunnel = true;
  const components = [
    { simplified: "好", pinyin: "hǎo", definition: "fine" },
    { simplified: "㗎", pinyin: "", definition: "(nobody knows)" },
  ];
  const needs: ConstructorParameters<typeof ComponentsEditor>[2] = {
    ask,
    details: async (word) => {
      if (isInTunnel) {
        isInTunnel = false;
        throw new CloudError("unavailable");
      }
      if (word === "好") return details("好", ["good", "fine (of weather)", "fine"]);
      const inFile = [{ simplified: "好", pinyin: "hǎo", definition: "good; well" }];
      return word === "好㗎" ? { ...details(word, []), components: inFile } : undefined;
    },
    cloud: {
      // Another editor has chosen for the second character meanwhile.
      read: async () => ({
        simplified: "好㗎",
        word_components: [
          { word: "好", def: "fine" },
          { word: "㗎", def: "(a sound)" },
        ],
      }),
      write: (...writes) => {
        written.push(...writes);
        return { kept: Promise.resolve(), delivered: delivered(), cancel: () => {} };
      },
    },
    reportError: () => {},
  };
  const made = new ComponentsEditor("好㗎", components, needs, { loading: 0, saving: 0, done: 0 });
  return { made, written, components };
}

test("an editor chooses among the character's own meanings, as soon as they can be had, and saves them", async () => {
  const { made, written } = editor(async () => {});
  made.toggle();
  await vi.waitFor(() => expect(made.candidates).toBeDefined(), 5000);
  expect(made.candidates).toEqual([["fine", "good; well", "good"], ["(nobody knows)"]]);
  expect(made.hasChanges).toBe(false);
  made.choose(0, "good");
  await made.save();
  expect(made.components.map(({ definition }) => definition)).toEqual(["good", "(a sound)"]);
  expect(written).toMatchObject([{ path: "words/好㗎", do: "merge" }]);
  expect(made.hasChanges).toBe(false);
});

test("a refused change is said and leaves the page as it was", async () => {
  const { made, components } = editor(() => Promise.reject(new CloudError("permission-denied")));
  made.toggle();
  await vi.waitFor(() => expect(made.candidates).toBeDefined(), 5000);
  made.choose(0, "good");
  await made.save();
  expect(made).toMatchObject({ failed: true, saving: "waiting", components });
});
