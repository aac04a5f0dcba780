import { afterAll, expect, test } from "vitest";
import { workshopBeside } from "./workshopBeside.ts";

const beside = workshopBeside();
afterAll(() => beside.close());

test("a text is finished in a thread, which asks for translations first", async () => {
  const text = {
    id: "abc",
    readsTraditional: false,
    document: { title: "茶", text: "我喝茶。", stable: false },
  };
  const { untranslated } = await beside.finish(text);
  expect(untranslated).toEqual(["茶", "我喝茶。"]);
  const { fields } = await beside.finish({ ...text, translations: ["Tea", "I drink tea."] });
  expect(fields).toMatchObject({ title: "茶", text: "我喝茶。", hsk: 1 });
});
