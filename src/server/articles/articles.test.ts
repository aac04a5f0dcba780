import { expect, test, vi } from "vitest";
import { dictionary } from "../../../tests/support/dictionary.ts";
import type { Data } from "../../cloud/documents.ts";
import { CLOUD_FUNCTIONS } from "../../cloud/functions.ts";
import { isBlank } from "../../rules/chinese/chineseText.ts";
import { limitsFor, typedLengths, wrongLength } from "../../rules/texts/articleLengths.ts";
import { LINE_CHANGES, type LineChange } from "../../rules/texts/lineChanges.ts";
import { type DialogueLine, learningTextFromDocument, glossAt } from "../../rules/texts/texts.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { paidBy } from "../limits/index.ts";
import { healTexts } from "../migrations/healTexts.ts";
import type { Notices } from "../notices/index.ts";
import { Reactions } from "../reactions/reactions.ts";
import { admitted } from "../rights/admitted.ts";
import { finishing } from "./finishing.ts";
import { tellingReaders } from "./tellingReaders.ts";
import { openTranslator, type Translate } from "./translator.ts";
import { languageOf, openWorkshop } from "./workshop.ts";

const language = languageOf(dictionary);
const { book } = language;
const PATH = "cn_articles_private/abc";
const WRITTEN = { stable: false, active: true, creator: "ann", category: "food", date: "20270131" };

function aWorkshop({ translate = (async () => []) as Translate, wordBook = book } = {}) {
  const documents = new Documents(openDatabase(":memory:"), () => 1_800_000_000_000);
  const reported: unknown[] = [];
  const tools = { finish: openWorkshop({ ...language, book: wordBook }).finish, translate };
  const notifyOf = vi.fn<Notices["notifyOf"]>();
  const reactions = new Reactions(
    documents,
    [
      finishing({ ...tools, reportError: (_, error) => reported.push(error) }),
      healTexts(openWorkshop(language)),
      tellingReaders({ notifyOf }, () => dictionary),
    ],
    (_, error) => reported.push(error),
  );
  /** Saves the document, and reads what has become of it. */
  async function save(data: Data) {
    await documents.put({ do: "merge", path: PATH, data });
    await reactions.settled();
    return learningTextFromDocument("abc", "private", documents.read(PATH), (fault) => reported.push(fault));
  }
  return { documents, save, reported, told: notifyOf.mock.calls };
}

const words = (text: Awaited<ReturnType<ReturnType<typeof aWorkshop>["save"]>>) =>
  text?.sentences.map((line) => line.tSimplified.filter((word) => !isBlank(word)).join(" "));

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
    simplified: "你想吃什么？\n饺子！\n我 想 吃 饺子。",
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

test("grandparents have old faces, and nobody else has theirs", async () => {
  const names = ["小雨", "阿公", "奶奶", "外公", "爸爸", "媽媽", "A", "B", "C", "D", "E"];
  const text = names.map((name) => `${name}：好。`).join("\n");
  const { speakers } = (await aWorkshop().save({ ...WRITTEN, title: "家", text }))!;
  const faces = Object.entries(speakers!).map(([id, { simplified }]) => [simplified.join(""), id]);
  expect(Object.fromEntries(faces)).toMatchObject({
    小雨: "1",
    阿公: "9",
    奶奶: "8",
    外公: "35",
    爸爸: "2",
    E: "10",
  });
});

test("people who speak together, and whom a letter greets, keep their names", async () => {
  const text = await aWorkshop().save({
    ...WRITTEN,
    title: "课",
    text: "老师：好吗？\n小李、王老师：太好了！",
  });
  expect(text?.speakers?.[2]).toMatchObject({
    simplified: ["小李", "、", "王老师"],
    pinyin: ["Xiǎo Lǐ", "、", "Wáng lǎo shī"],
    translation: "Xiao Li and Teacher Wang",
  });
  const letter = await aWorkshop().save({ ...WRITTEN, title: "信", text: "美琳：\n你好！" });
  expect(letter?.sentences[1]).toMatchObject({ tSimplified: ["美琳", "："], tPinyin: ["Měi lín", "："] });
});

test("word by word a line says nothing wrong, and names and a hard word or two make no text hard", async () => {
  const lines = {
    "我有一只小猫。": "I · have · one · kitten",
    "它叫豆豆。": "it · called · Dòudou",
    "豆豆只喝水。": "Dòudou · only · drink · water",
    "我想试试那把雨伞。": "I · want to · try · that · umbrella",
    "四口人和五百本书。": "four · person · and · 500 · book",
    "欧阳先生来了。": "Ōuyáng · Mr. · come",
  };
  const text = await aWorkshop().save({ ...WRITTEN, title: "小猫", text: Object.keys(lines).join("") });
  expect(text?.sentences.slice(1).map(({ translation }) => translation)).toEqual(Object.values(lines));
  expect(text?.hskLevel).toBe(1);
});

test("a tapped word says what the line says word by word", async () => {
  const text = "本大楼将停水。风吹乱了我的头发。这双拖鞋才穿了一个礼拜。上次我拍照。";
  const saved = (await aWorkshop().save({ ...WRITTEN, title: "小猫", text }))!;
  for (const line of saved.sentences) {
    const told = line.tSimplified.map((_, index) => glossAt(line, index)?.text.replace(/^to (?:be )?/, ""));
    expect(told).toEqual(expect.arrayContaining(line.translation.split(" · ")));
  }
  const [, building, , slippers, photo] = saved.sentences;
  const week = slippers!.tSimplified.indexOf("礼拜");
  expect([glossAt(building!, 0), glossAt(slippers!, week)]).toEqual([
    { text: "this", isGuess: true },
    { text: "week", isGuess: true },
  ]);
  // Both words of 上 次 mean it together.
  expect(photo!.literal.slice(0, 3)).toEqual(["last time", "last time", "I"]);
});

test("a verb means what is done with its object", async () => {
  const text = await aWorkshop().save({ ...WRITTEN, title: "小明", text: "小明打篮球。他打我。" });
  expect(text?.sentences.slice(1).map(({ translation }) => translation)).toEqual([
    "Xiǎo Míng · play · basketball",
    "he · hit · me",
  ]);
});

test("texts that an earlier server spoilt become whole by themselves", async () => {
  const { documents, save, reported } = aWorkshop();
  const line = (id: string, words: string, more: Data = {}) => ({
    id: `abc_${id}`,
    group_id: `abc_${id}`,
    t_simplified: words.split("|"),
    t_pinyin: words.split("|").map((word) => dictionary.readings(dictionary.find(word) ?? 0)[0]!.pinyin),
    failed: true,
    ...more,
  });
  const text = await save({
    ...WRITTEN,
    stable: true,
    sentences: [
      line("a", "你|到|了|吗"),
      line("b", "不好意思|\u3000|我|晚点|到", { typed: "不好意思 我晚点到" }),
      line("c", "我|晚上|没|空"),
      line("d", "我|叫|花小茶", { typed: "我 叫 花小茶" }),
    ],
    own_forms: { 你: "妳", 我: "晚", 晚点: "點到", 到: "", 晚上: "晚晚" },
  });
  expect(reported).toEqual([]);
  expect(text?.sentences.map((one) => one.tTraditional?.join(""))).toEqual([
    "妳到了嗎",
    "不好意思 我晚點到",
    "我晚上沒空",
    "我叫花小茶",
  ]);
  expect(text?.sentences[1]).toMatchObject({ literal: ["sorry", "", "I", "late", "to arrive"] });
  expect(documents.read(PATH)).toMatchObject({ title: "你到了吗", updated: 1_800_000_000_000 });
  expect(documents.read(PATH)).not.toHaveProperty("own_forms");
});

test("characters of the author that slipped come back from the rest of the text", async () => {
  const healed = async (sentences: readonly string[], own_forms: Data) => {
    const text = await aWorkshop().save({
      ...WRITTEN,
      stable: true,
      sentences: sentences.map((words, index) => ({
        id: `abc_${index}`,
        group_id: `abc_${index}`,
        t_simplified: words.split("|"),
        t_pinyin: words.split("|").map((word) => dictionary.readings(dictionary.find(word) ?? 0)[0]!.pinyin),
      })),
      own_forms,
    });
    return text?.sentences.map((one) => one.tTraditional?.join(""));
  };
  expect(await healed(["给|你|的|话", "你好|吗|？"], { 你: "妳", 你好: "好嗎", 吗: "？" })).toEqual([
    "給妳的話",
    "妳好嗎？",
  ]);
  expect(
    await healed(["它|很|可爱", "你|也|喜欢|它"], { 它: "牠", 你: "會", 可爱: "，妳", 喜欢: "牠。" }),
  ).toEqual(["牠很可愛", "妳也喜歡牠"]);
  // Who writes both may mean either.
  expect(await healed(["你|好", "你们"], { 你: "好", 好: "妳你", 你们: "們" })).toEqual(["你好", "你們"]);
});

test("a typed traditional character decides how it is read and what it means", async () => {
  const text = await aWorkshop().save({
    ...WRITTEN,
    title: "飯",
    text: "乾炒牛河。這件事我不幹。一面鏡子。我吃麵。遊永康街，鐘天天響。",
  });
  expect(text?.sentences.map(({ pinyin }) => pinyin).slice(1, 3)).toEqual([
    "gān chǎo niú hé",
    "zhè jiàn shì wǒ bù gàn",
  ]);
  expect(text?.sentences.map(({ translation }) => translation).slice(3)).toEqual([
    "one · mirror",
    "I · eat · noodles",
    // Neither a Mr You nor a Mr Zhong.
    "travel · Yongkang · street · clock · every day · ring",
  ]);
  // Nobody has said what they mean here.
  expect(text?.sentences.map(({ words: meanings }) => meanings)).toEqual(text?.sentences.map(() => ({})));
});

test("a sentence in the other script is read like all others", async () => {
  const inTraditional = async (text: string) => {
    const lines = (await aWorkshop().save({ ...WRITTEN, title: "茶", text }))!.sentences.slice(1);
    expect(lines.every(({ tTyped }) => tTyped === undefined)).toBe(true);
    return lines.map(({ tTraditional }) => tTraditional?.join(""));
  };
  expect(await inTraditional("我们学习汉语。他說話很慢。这个很贵。")).toEqual([
    undefined,
    "他說話很慢。",
    undefined,
  ]);
  expect(await inTraditional("我們學習漢語。他说话很慢。這個很貴。")).toEqual([
    "我們學習漢語。",
    undefined,
    "這個很貴。",
  ]);
});

test("sentences end where a reader would end them", async () => {
  const typed = {
    "我喝茶.你呢?我不喝.": ["我喝茶.", "你呢?", "我不喝."],
    "看 www.taobao.com/a?b=1 吧.写信给 li.ming@qq.com。": [
      "看 www.taobao.com/a?b=1 吧.",
      "写信给 li.ming@qq.com。",
    ],
    "一共3.5元.便宜吧": ["一共3.5元.", "便宜吧"],
    "1. 买菜 2. 做饭": ["1. 买菜 2. 做饭"],
    "太好了！😊明天见。 👍🏻 我等你": ["太好了！😊", "明天见。 👍🏻", "我等你"],
    "他买了 MacBook Pro。": ["他买了 MacBook Pro。"],
    "😂😂": ["😂😂"],
    "乒乓球拍 卖完了": ["乒乓球拍 卖完了"],
    "在吗 晚上有空吗": ["在吗 晚上有空吗"],
  };
  const text = await aWorkshop().save({ ...WRITTEN, title: "茶", text: Object.keys(typed).join("\n") });
  const lines = text!.sentences.slice(1).map(({ tSimplified }) => tSimplified.join(""));
  expect(lines).toEqual(Object.values(typed).flat());
  expect(text?.sentences.find(({ tSimplified }) => tSimplified.includes("😂"))).toMatchObject({
    translation: "😂😂",
    failed: false,
  });
});

test("women and men speak with their voices", async () => {
  const text = await aWorkshop().save({
    ...WRITTEN,
    text: "志明：到了嗎？\n美玲：到了。\n君豪：走吧。\n陳怡君：好。",
  });
  expect(Object.values(text!.speakers!).map(({ gender }) => gender)).toEqual([
    "male",
    "female",
    "male",
    "female",
  ]);
});

test("only people speak, and nobody is explained by the dictionary whose name it is", async () => {
  const speakersIn = async (text: string) => {
    const { speakers = {} } = (await aWorkshop().save({ ...WRITTEN, title: "茶", text }))!;
    return Object.values(speakers).map(
      ({ simplified, translation }) => `${simplified.join("")} ${translation}`,
    );
  };
  expect(
    await speakersIn(
      "B：你好！\n王：你好！\n小雨：走吧。\n服务员：几位？\n李老师：两位。\nLi Ming：走吧。\nAna de la Cruz：走吧。\nНаталья Ömer：走吧。",
    ),
  ).toEqual([
    "B B",
    "王 Wang",
    "小雨 Xiaoyu",
    "服务员 Waiter",
    "李老师 Teacher Li",
    "Li Ming Li Ming",
    "Ana de la Cruz Ana de la Cruz",
    "Наталья Ömer Наталья Ömer",
  ]);
  expect(await speakersIn("妈妈（笑着）：你好！\n大卫：你好！")).toEqual(["妈妈 Mum", "大卫 Dawei"]);
  expect(await speakersIn("阿嬤：吃飽沒？\n我：吃了。\n姊夫：走吧。")).toEqual([
    "我 Me",
    "姐夫 Brother-in-law",
    "阿嬷 Grandma",
  ]);
  for (const notice of [
    "时间：明天晚上七点\n地点：我家",
    "📅 集合时间：八点\n📍 集合地点：校门口\n联系人：王老师",
    "宫保鸡丁：38元\n米饭：2元",
    "苹果：新鲜\n一斤：五块\n香蕉：甜\n一斤：三块",
    "8:30 上课\n12:00 吃饭",
  ])
    expect(await speakersIn(notice)).toEqual([]);
});

test("a dialogue that is none for a while keeps its names and their words", async () => {
  const { save, documents } = aWorkshop({ translate: async (lines) => lines.map((line) => `"${line}"`) });
  const said = (text: Awaited<ReturnType<typeof save>>) =>
    text!.sentences
      .slice(1)
      .map(({ speaker, tSimplified, translation }) => [
        text!.speakers?.[speaker ?? ""]?.simplified.join(""),
        tSimplified.join(""),
        translation,
      ]);
  const first = said(
    await save({ ...WRITTEN, title: "茶", text: "小雨：你好！走吧。\n妈妈：好。\n妈妈：等等。" }),
  );
  const change = (isDialogue: boolean) => {
    const { sentences } = documents.read(PATH)!;
    const section_states = (sentences as Data[]).map(() => 0);
    return save({ stable: false, is_dialogue: isDialogue, section_states });
  };
  expect(said(await change(false))).toEqual([
    [undefined, "小雨：你好！", 'Xiaoyu: "你好！"'],
    [undefined, "走吧。", '"走吧。"'],
    [undefined, "妈妈：好。", 'Mum: "好。"'],
    [undefined, "妈妈：等等。", 'Mum: "等等。"'],
  ]);
  expect(said(await change(true))).toEqual(first);

  // A name typed before one line says who speaks there; 时间 is nobody.
  const lines = documents.read(PATH)!.sentences as Data[];
  const typed = ["", "妈妈：你好！", "", "小王：好。", "时间：八点。"];
  const sentences = lines.map((line, index) =>
    typed[index] ? { ...line, t_simplified: [typed[index]], t_pinyin: [""], pinyin: "" } : line,
  );
  const section_states = typed.map((text) => LINE_CHANGES.indexOf(text ? "simplifiedChanged" : "noChanges"));
  expect(
    said(await save({ stable: false, sentences, section_states })).map((line) => line.slice(0, 2)),
  ).toEqual([
    ["妈妈", "你好！"],
    ["妈妈", "走吧。"],
    ["小王", "好。"],
    ["妈妈", "时间：八点。"],
  ]);
});

test("looked up again, a line gets new readings, unless somebody has corrected them", async () => {
  const { save, documents } = aWorkshop();
  await save({ ...WRITTEN, title: "茶", text: "我长大了。我长大了。" });
  const [title, ...lines] = documents.read(PATH)!.sentences as [Data, Data, Data];
  const wrong = { pinyin: "wǒ cháng dà le", t_pinyin: ["wǒ", "cháng dà", "le", "。"] };
  const sentences = [title, ...lines.map((line, index) => ({ ...line, ...wrong, own_pinyin: index === 1 }))];
  const again = await save({ stable: false, sentences, section_states: [0, 5, 5] });
  expect(again?.sentences.slice(1).map(({ pinyin }) => pinyin)).toEqual(["wǒ zhǎng dà le", "wǒ cháng dà le"]);
});

test("a word that is read in another way means something else", async () => {
  const { save, documents } = aWorkshop();
  const [title, line] = (await save({ ...WRITTEN, title: "书", text: "他还书。" }))!.sentences;
  expect(line?.translation).toBe("he · give back · book");
  const corrected = { ...line!, pinyin: "tā hái shū", tPinyin: ["tā", "hái", "shū", "。"] };
  const joined = await openWorkshop(language).join({
    document: documents.read(PATH)!,
    edited: { id: "abc", sentences: [title!, corrected] },
    limits: limitsFor("user"),
    readsTraditional: false,
  });
  expect(joined).toMatchObject({ fields: { sentences: [{}, { translation: "he · still · book" }] } });
});

test.each(["茶葉\n", "喝茶。"])(
  "an article with all the lines it may have can be saved again",
  async (line) => {
    const limits = limitsFor("editor");
    const text = line.repeat(limits.lines - 1);
    expect(wrongLength(typedLengths("茶", text), limits)).toBeUndefined();
    const saved = (await aWorkshop().save({ ...WRITTEN, title: "茶", text }))!;
    const id = "a".repeat(20);
    const sentences = saved.sentences.map((one, index) => ({
      ...one,
      id: `${id}_${index}`,
      groupId: `${id}_${index}`,
    }));
    const { argument } = CLOUD_FUNCTIONS.updateArticle;
    // Older ones have more, and can be shortened.
    const begun = [...sentences, ...sentences.slice(0, 100)];
    const edited = argument.write({ id, sentences, begun }, "cloud");
    expect(admitted(argument.shape, edited, "argument", () => {})).toMatchObject({
      sentences: { length: limits.lines },
    });
  },
);

test("blanks that part words hold when the line is done again", async () => {
  const { save, documents } = aWorkshop();
  await save({ ...WRITTEN, title: "茶", text: "我 叫 花小茶 。" });
  const [title, line] = documents.read(PATH)!.sentences as [Data, Data];
  const again = await save({ stable: false, sentences: [title, line], section_states: [5, 5] });
  expect(words(again)).toEqual(["茶", "我 叫 花小茶 。"]);
});

test.each([
  ["我在老地方等妳", "我 在 老地方 等 妳"],
  ["阿姨來信了", "阿姨 來信 了"],
  ["鑰匙在老地方 出門記得關瓦斯", "鑰匙 在 老地方 _ 出門 記得 關 瓦斯"],
  [
    "今天晚上我們在老地方等妳一起吃飯",
    "今天晚上我們在 老地方 等妳一起吃飯",
    "今天 晚上 我們 在 老地方 等 妳 一起 吃飯",
  ],
  ["我在新北市立圖書館等你", "我 在 新北市立圖書館 等 你"],
  ["他住太平一街", "他 住 太平一街"],
  ["到家了打給我", "到家 了 打給 我"],
  ["我買了 MacBook Pro，給花小茶", "我 買 了_MacBook_Pro ， 給 花小茶"],
  ["明天有3個人來吃飯！😂", "明天 有 3 個人 來 吃飯 ！ 😂"],
  // What is added with a blank before it is text.
  ["好的", "好的 明天見", "好 的 _ 明天 見"],
  ["老地方見記得帶傘", "老地方見 記得帶傘", "老地方 見 _ 記得 帶 傘"],
])(
  "the blanks in a corrected line set its words and never stand in the text: %s → %s",
  async (before, typed, expected = typed) => {
    const { documents, save } = aWorkshop();
    const text = (await save({ ...WRITTEN, title: "茶", text: before }))!;
    const [title, line] = text.sentences;
    const sentences = [
      title!,
      {
        ...line!,
        tSimplified: [typed.replaceAll("_", " ").replace(/ {2,}/g, " ")],
        tPinyin: [],
        tTraditional: undefined,
      },
    ];
    const joined = await openWorkshop(language).join({
      document: documents.read(PATH)!,
      edited: { id: "abc", sentences, sections: ["noChanges", "simplifiedChanged"] },
      limits: limitsFor("user"),
      readsTraditional: true,
    });
    if (joined.refused) throw new Error(joined.refused);
    const written = ({ tTraditional, tSimplified }: DialogueLine) =>
      (tTraditional ?? tSimplified).join("|").replaceAll(" ", "_");
    const once = await save({ ...joined.fields, stable: false, section_states: joined.changes });
    const again = await save({ stable: false, section_states: [5, 5] });
    const words = expected.replace(/ ?_ ?/g, " _ ").replaceAll(" ", "|");
    expect([once, again].map((one) => written(one!.sentences[1]!))).toEqual([words, words]);
  },
);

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

test("nobody is asked what stands above the question, or what may be two words", async () => {
  const { save, documents } = aWorkshop();
  const asked = async (data: Data) =>
    (await save(data))?.choiceQuestions?.map(({ correct }) => correct) ?? [];
  const typed = "这是他的个人生活。\n我买了苹果和桌子。";
  expect(await asked({ ...WRITTEN, hsk: 5, title: "家", text: typed })).toEqual([]);
  // Once somebody has translated it, there is something to ask.
  const translations = ["Home", "This is his personal life.", "I bought an apple and a table."];
  const sentences = (documents.read(PATH)!.sentences as Data[]).map((line, index) => ({
    ...line,
    translation: translations[index]!,
    failed: false,
  }));
  const section_states = sentences.map(() => LINE_CHANGES.indexOf("translationChanged"));
  expect(await asked({ stable: false, sentences, section_states })).toEqual(["life", "apple"]);
});

test("an author joins the characters of a name with blanks, and the level follows the words", async () => {
  const { documents, save } = aWorkshop();
  const text = (await save({ ...WRITTEN, title: "狗", text: "它叫奥雷。奥雷喝茶。" }))!;
  const [title, line, other] = text.sentences;
  const joined = await openWorkshop(language).join({
    document: documents.read(PATH)!,
    edited: {
      id: "abc",
      sentences: [title!, { ...line!, tSimplified: ["它 叫 奥雷。"], tPinyin: [""] }, other!],
      sections: ["noChanges", "simplifiedChanged", "noChanges"],
    },
    limits: limitsFor("user"),
    readsTraditional: false,
  });
  const { fields, changes, levelFollows } = joined as Exclude<typeof joined, { refused: string }>;
  const again = await save({
    ...fields,
    stable: false,
    section_states: changes,
    level_follows: levelFollows,
  });
  // In the other line, too.
  expect(words(again)).toEqual(["狗", "它 叫 奥雷 。", "奥雷 喝 茶 。"]);
  expect([text.hskLevel, again?.hskLevel]).toEqual([7, 1]);
  const marked = { ...WRITTEN, title: "狗", text: "它 叫 奥雷。奥雷喝茶。" };
  expect(words(await aWorkshop().save(marked))).toEqual(words(again));
});

test("a text that can't be finished opens as it was typed", async () => {
  const { save, reported } = aWorkshop({
    wordBook: {
      ...book,
      find() {
        throw new Error("no dictionary");
      },
    },
  });
  expect(words(await save({ ...WRITTEN, title: "茶", text: "好喝。真的！" }))).toEqual([
    "茶",
    "好喝。",
    "真的！",
  ]);
  expect(reported).toHaveLength(1);
});

test("readers hear once of a text, when they can read it, in their characters", async () => {
  const { documents, save, told } = aWorkshop();
  const data = { char_selection: "traditional" };
  await documents.put({ do: "set", path: "users/eve/private/data", data });
  for (const uid of ["bob", "eve"]) await documents.put({ do: "set", path: `users/${uid}`, data: {} });
  await save({ ...WRITTEN, title: "一只猫", text: "好喝。", users: ["bob"] });
  await save({ users: [] });
  await save({ users: ["bob", "eve", "ann", "nobody"] });
  const body = (title: string) => `New user shares "${title}" with you`;
  expect(told).toMatchObject([
    ["ann", "bob", { body: body("一只猫"), address: "/read/abc?from=friend" }],
    ["ann", "eve", { body: body("一隻貓") }],
  ]);
});

test("a translation server that fails, or never ends, is left alone for a while", async () => {
  const asked = vi.fn<typeof fetch>(
    async () => new Response(JSON.stringify({ translatedText: ["Tea", ""] })),
  );
  vi.stubGlobal("fetch", asked);
  let now = 0;
  const { translate } = openTranslator(
    { address: "http://t", key: "k" },
    () => now,
    () => {},
  );
  expect(await translate(["茶", "水"])).toEqual(["Tea", undefined]);
  asked.mockResolvedValueOnce(new Response(JSON.stringify({ error: "too long" }), { status: 400 }));
  expect(await translate(["茶".repeat(900)])).toEqual([]);
  expect(await translate(["茶"])).toEqual(["Tea", undefined]);
  asked.mockRejectedValueOnce(new Error("down"));
  expect(await translate(["茶"])).toEqual([]);
  expect(await translate(["茶"])).toEqual([]);
  now = 61_000;
  expect(await translate(["茶"])).toEqual(["Tea", undefined]);
  const endless = new ReadableStream({ pull: (stream) => stream.enqueue(Buffer.alloc(100_000, "a")) });
  asked.mockResolvedValueOnce(new Response(endless));
  expect(await translate(["茶"])).toEqual([]);
  expect(asked).toHaveBeenCalledTimes(6);
  vi.unstubAllGlobals();
});

test("whoever has fifty texts translated keeps nobody else waiting for more than one of them", async () => {
  const asked = vi.fn<typeof fetch>(async () => {
    await new Promise((resolve) => setTimeout(resolve, 5));
    return new Response(JSON.stringify({ translatedText: ["Tea"] }));
  });
  vi.stubGlobal("fetch", asked);
  const { translate } = openTranslator({ address: "http://t", key: "k" }, Date.now, () => {});
  const by = (uid: string) =>
    paidBy(
      { network: uid, crowd: uid, uid },
      async () => (await translate(["茶"])) && asked.mock.calls.length,
    );
  const flood = Array.from({ length: 50 }, () => by("eve"));
  expect(await by("ann")).toBeLessThan(5);
  await Promise.all(flood);
  vi.unstubAllGlobals();
});
