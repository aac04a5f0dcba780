import { readFileSync } from "node:fs";
import { brotliDecompressSync } from "node:zlib";
import { expect, test, vi } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { Dictionary, wordBookOf } from "../../content/dictionary/index.ts";
import { LINE_CHANGES, type LineChange } from "../../content/lineChanges.ts";
import { learningTextFromDocument } from "../../content/texts.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import type { Notices } from "../notices/index.ts";
import { Reactions } from "../reactions/reactions.ts";
import { finishing } from "./finishing.ts";
import { tellingReaders } from "./tellingReaders.ts";
import { openTranslator, type Translate } from "./translator.ts";

const dictionary = new Dictionary(brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br")));
const book = wordBookOf(dictionary);
const PATH = "cn_articles_private/abc";
const WRITTEN = { stable: false, active: true, creator: "ann", category: "food", date: "20270131" };

function aWorkshop({ translate = (async () => []) as Translate, wordBook = () => book } = {}) {
  const documents = new Documents(openDatabase(":memory:"), () => 1_800_000_000_000);
  const reported: unknown[] = [];
  const tools = { dictionary: () => dictionary, wordBook, translate };
  const tellOf = vi.fn<Notices["tellOf"]>();
  const reactions = new Reactions(
    documents,
    [finishing({ ...tools, reportError: (_, error) => reported.push(error) }), tellingReaders({ tellOf })],
    (_, error) => reported.push(error),
  );
  /** Saves the document, and reads what has become of it. */
  async function save(data: Data) {
    await documents.put({ do: "merge", path: PATH, data });
    await reactions.settled();
    return learningTextFromDocument("abc", "private", documents.read(PATH), (fault) => reported.push(fault));
  }
  return { documents, save, reported, told: tellOf.mock.calls };
}

const words = (text: Awaited<ReturnType<ReturnType<typeof aWorkshop>["save"]>>) =>
  text?.sentences.map((line) => line.tSimplified.join(" "));

test("a dialogue that somebody pasted can be read like a lesson", async () => {
  const { save, reported } = aWorkshop();
  const text = await save({
    ...WRITTEN,
    title: "餃子",
    text: "媽媽：你想吃什麼？\n\n小雨：餃子！我 想 吃 餃子。\n",
  });
  expect(reported).toEqual([]);
  expect(words(text)).toEqual(["饺子", "你 想 吃 什么 ？", "饺子 ！", "我 想 吃 饺子 。"]);
  expect(text).toMatchObject({
    title: "饺子",
    simplified: "你想吃什么？\n饺子！\n我想吃饺子。",
    imageId: 2060,
  });
  expect(text?.words).toEqual(["饺子", "你", "想", "吃", "什么", "我"]);
  expect(text?.sentences.map(({ speaker, groupId }) => [speaker, groupId])).toEqual([
    [undefined, "abc_0"],
    ["1", "abc_1"],
    ["2", "abc_2"],
    ["2", "abc_2"],
  ]);
  expect(text?.speakers).toMatchObject({
    1: { translation: "Mum", gender: "female" },
    2: { simplified: ["小雨"] },
  });
  expect(text?.sentences[3]).toMatchObject({ translation: "I · want to · eat · dumpling", failed: true });
  expect(text?.sentences[3]?.id).toMatch(/^abc_\w+$/);
});

test("word by word a line says nothing wrong, and names and a hard word or two make no text hard", async () => {
  const lines = {
    "我有一只小猫。": "I · have · one · kitten",
    "它叫豆豆。": "it · called · Dòu dou",
    "豆豆只喝水。": "Dòu dou · only · drink · water",
    "我想试试那把雨伞。": "I · want to · try · that · umbrella",
    "四口人和五百本书。": "four · person · and · five hundred · book",
    "欧阳先生来了。": "Ōu yáng · Mr. · come",
  };
  const text = await aWorkshop().save({ ...WRITTEN, title: "小猫", text: Object.keys(lines).join("") });
  expect(text?.sentences.slice(1).map(({ translation }) => translation)).toEqual(Object.values(lines));
  expect(text?.hskLevel).toBe(1);
});

test("who writes traditional characters gets the own ones back", async () => {
  const text = await aWorkshop().save({ ...WRITTEN, title: "松樹", text: "這隻貓看著我。頭髮乾了！" });
  expect(words(text)).toEqual(["松树", "这 只 猫 看 着 我 。", "头发 干 了 ！"]);
  expect(text?.ownForms).toEqual({ 只: "隻", 干: "乾" });
});

test("only changed lines are done again, and what the author corrected stays", async () => {
  const translate = vi.fn<Translate>(async (lines) => lines.map((line) => `about ${line}`));
  const { save, documents } = aWorkshop({ translate });
  await save({ ...WRITTEN, title: "长大", text: "我长大了。\n我 叫 欧阳娜娜 。\n明天见。" });
  const sentences = documents.read(PATH)!.sentences as Data[];
  const [title, first, second, third] = sentences as [Data, Data, Data, Data];
  const states: LineChange[] = ["noChanges", "refreshSimplified", "noChanges", "simplifiedChanged"];
  const text = await save({
    stable: false,
    hsk: 5,
    sentences: [
      title,
      { ...first, pinyin: "wǒ zhǎng dà le", simplified_alt: ["我大了"] },
      { ...second, translation: "I'm Nana." },
      {
        ...third,
        t_simplified: ["欧阳娜娜喜欢喝茶。"],
        t_pinyin: [],
        pinyin: "",
        translation: "Nana likes tea.",
      },
    ],
    section_states: states.map((state) => LINE_CHANGES.indexOf(state)),
  });
  expect(words(text)).toEqual(["长大", "我 长大 了 。", "我 叫 欧阳娜娜 。", "欧阳娜娜 喜欢 喝 茶 。"]);
  expect(text?.hskLevel).toBe(5);
  expect(text?.sentences[1]).toMatchObject({
    tPinyin: ["wǒ", "zhǎng dà", "le", "。"],
    simplifiedAlt: ["我大了"],
  });
  expect(text?.sentences[2]?.translation).toBe("I'm Nana.");
  expect(text?.sentences[3]).toMatchObject({
    pinyin: "Ōu yáng Nà nà xǐ huan hē chá",
    words: { 茶: [{ here: "tea", pinyin: "chá", tag: "", english: "tea" }] },
  });
  expect(translate).toHaveBeenCalledTimes(2);
  expect(translate).toHaveBeenLastCalledWith([]);
});

test("what an author writes while the text is being finished stays", async () => {
  const { save, documents } = aWorkshop({
    async translate(lines) {
      const isFirst = lines.includes("喝茶。");
      if (isFirst) await documents.put({ do: "merge", path: PATH, data: { text: "喝水。" } });
      return [];
    },
  });
  expect(words(await save({ ...WRITTEN, title: "茶", text: "喝茶。" }))).toEqual(["茶", "喝 水 。"]);
});

test("questions ask what a word means in its line, and follow a corrected one", async () => {
  const translations: Record<string, string> = {
    "我买了苹果。": "I bought apples.",
    "桌子很大。": "The table is big.",
    "医院很远。": "The hospital is far away.",
    "学校很大。": "The school is big.",
  };
  const { save, documents } = aWorkshop({
    translate: async (lines) => lines.map((line) => translations[line]),
  });
  const asked = (text: Awaited<ReturnType<typeof save>>) =>
    text?.choiceQuestions?.map(({ question, correct }) => `${question} ${correct}`);
  const text = await save({
    ...WRITTEN,
    hsk: 3,
    title: "家",
    text: Object.keys(translations).slice(0, 3).join("\n"),
  });
  expect(asked(text)).toContain("What does 医院 mean here? hospital");
  const sentences = documents.read(PATH)!.sentences as Data[];
  const corrected = { ...sentences[3]!, t_simplified: ["学校很大。"], translation: "", pinyin: "" };
  const states: LineChange[] = [...sentences.slice(1).map(() => "noChanges" as const), "simplifiedChanged"];
  const again = asked(
    await save({
      stable: false,
      sentences: [...sentences.slice(0, 3), corrected],
      section_states: states.map((state) => LINE_CHANGES.indexOf(state)),
    }),
  );
  expect(again).toContain("What does 学校 mean here? school");
  expect(again?.join()).not.toContain("医院");
  expect(again).toHaveLength(asked(text)!.length);
});

test("a text that can't be finished opens as it was typed", async () => {
  const { save, reported } = aWorkshop({
    wordBook: () => {
      throw new Error("no dictionary");
    },
  });
  expect(words(await save({ ...WRITTEN, title: "茶", text: "好喝。真的！" }))).toEqual([
    "茶",
    "好喝。",
    "真的！",
  ]);
  expect(reported).toHaveLength(1);
});

test("readers hear once of a text, when they can read it", async () => {
  const { save, told } = aWorkshop();
  await save({ ...WRITTEN, title: "茶", text: "好喝。", users: ["bob"] });
  await save({ users: [] });
  await save({ users: ["bob", "eve", "ann"] });
  expect(told.map(([author, uid, notice]) => [author, uid, notice.address])).toEqual([
    ["ann", "bob", "/read/abc"],
    ["ann", "eve", "/read/abc"],
  ]);
});

test("a translation server that fails is left alone for a while", async () => {
  const asked = vi.fn<typeof fetch>(
    async () => new Response(JSON.stringify({ translatedText: ["Tea", ""] })),
  );
  vi.stubGlobal("fetch", asked);
  let now = 0;
  const translate = openTranslator(
    { address: "http://t", key: "k" },
    () => now,
    () => {},
  );
  expect(await translate(["茶", "水"])).toEqual(["Tea", undefined]);
  asked.mockRejectedValueOnce(new Error("down"));
  expect(await translate(["茶"])).toEqual([]);
  expect(await translate(["茶"])).toEqual([]);
  now = 61_000;
  expect(await translate(["茶"])).toEqual(["Tea", undefined]);
  expect(asked).toHaveBeenCalledTimes(3);
  vi.unstubAllGlobals();
});
