import { expect, test, vi } from "vitest";
import { aLearner } from "../testing/index.ts";
import { WritingStore } from "./writingStore.ts";

test("traditional characters are there at the second start, before the dictionary has opened", async () => {
  const documents = { "users/ada/private/data": { char_selection: "traditional" } };
  const { learner, area } = aLearner({ documents });
  await learner.ready;
  const first = new WritingStore(learner, () => ({ traditionalForms: async () => new Map([["猫", "貓"]]) }));
  expect(first.value.isComing).toBe(true);
  await vi.waitFor(async () => expect((await area("writing").all()).size).toBe(1));
  first.close();

  const second = new WritingStore(learner, () => ({ traditionalForms: () => new Promise(() => {}) }));
  await vi.waitFor(() => expect(second.value).toMatchObject({ isComing: false }));
  expect(second.value.traditionalOf?.("猫")).toBe("貓");
  second.close();
});
