import { readFileSync } from "node:fs";
import { brotliDecompressSync } from "node:zlib";
import { describe, expect, it, vi } from "vitest";
import { hasHan } from "../../src/rules/chinese/chineseText.ts";
import { shownPinyin } from "../../src/rules/chinese/pinyin.ts";
import { COLUMN_END } from "../../src/rules/dictionary/format.ts";
import {
  detailsOf,
  Dictionary,
  DictionaryAnswers,
  DictionarySearch,
  formIn,
  inTraditional,
  isListedWord,
  openSimplifier,
  piecesOf,
  type FormOf,
} from "../../src/rules/dictionary/index.ts";
import { detailsHere, wordsWithIt } from "../../src/rules/words/detailsHere.ts";
import { hereOfEntry, mostly, wordKey } from "../../src/rules/words/wordHere.ts";
import { dictionary } from "../../tests/support/dictionary.ts";

const search = new DictionarySearch(dictionary);
const wordsIn = (book: Dictionary, sentence: string) => piecesOf(book, sentence).filter(hasHan);

describe("the built dictionary", () => {
  it("tells a beginner first what a word mostly means", () => {
    expect(dictionary.entryOf("点")).toMatchObject({
      traditional: "點",
      pinyin: shownPinyin("dian3"),
      hskLevel: 1,
      senses: expect.arrayContaining(["o'clock; a little; to order (food)"]),
    });
    expect(dictionary.entryOf("长")?.pinyin).toBe("cháng");
    expect(dictionary.entryOf("王")?.pinyin).toBe("wáng");
    // Another way to write 唯一.
    expect(dictionary.entryOf("惟一")?.senses[0]).toBe("only; sole");
    expect(dictionary.entryOf("不存在的词")).toBeUndefined();
    for (const typed of ["髮", "松", "鬆", "zhang3", "dei3", "pine"]) {
      for (const entry of search.search(typed, false).slice(0, 5))
        expect(dictionary.entryOf(wordKey(hereOfEntry(entry)))).toMatchObject({
          ...entry,
          senses: expect.anything(),
        });
    }
  });

  it("knows every listed word", () => {
    const listed = readFileSync("data/hsk.tsv", "utf8").trim().split("\n");
    const missing = listed.filter((line) => dictionary.find(line.split("\t")[0]!) === undefined);
    expect(missing).toEqual([]);
  });

  it("also works with the file of last year, which lacks how rare a word is and what its forms mean", () => {
    const file = brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br"));
    const end = file.lastIndexOf(COLUMN_END, file.lastIndexOf(COLUMN_END) - 1);
    const old = new Dictionary(file.subarray(0, end));
    expect(wordsIn(old, "我的研究生朋友不知道")).toEqual("我 的 研究生 朋友 不 知道".split(" "));
    expect(new DictionarySearch(old).search("pine", false)[0]?.simplified).toBe("松树");
    expect(detailsOf(old, "松")?.readings[shownPinyin("song1")]).not.toHaveProperty("forms");
  });
});

describe("cutting a sentence into its words", () => {
  it("goes on as ever after the first time was ended in the middle", () => {
    const fresh = new Dictionary(brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br")));
    vi.spyOn(fresh, "linesOf").mockImplementationOnce(() => {
      throw new Error("ended");
    });
    expect(() => wordsIn(fresh, "研究生")).toThrow("ended");
    expect(wordsIn(fresh, "研究生")).toEqual(["研究生"]);
  });

  it("cuts a copied sentence into its words", () => {
    expect(wordsIn(dictionary, "我的研究生朋友不知道，他想喝 tea 吗？")).toEqual(
      "我 的 研究生 朋友 不 知道 他 想 喝 吗".split(" "),
    );
  });

  it("finds the words in what stands in no dictionary", async () => {
    const entries = await new DictionaryAnswers(dictionary).wordsIn("试试两百安安静静");
    expect(entries.map(({ simplified }) => simplified)).toEqual(["试", "两", "百", "安静"]);
  });

  it.each([
    ["我的頭髮乾了", "干/gān/乾"],
    ["我買了一面鏡子", "面/miàn/面"],
    ["孩子长高了", "长/zhǎng/長"],
    ["他还了我的书", "还/huán/還"],
  ])("reads the words of %s as they are read in it", async (sentence, word) => {
    const entries = await new DictionaryAnswers(dictionary).wordsIn(sentence);
    expect(entries.map((entry) => wordKey(hereOfEntry(entry)))).toContain(word);
  });

  it("leaves people whole whom no dictionary knows", () => {
    const names =
      "林怡伶 陈建宏 黄钰婷 张哲玮 李佳蓁 王俊凯 吴淑娟 刘彦均 蔡佩君 许家瑜 郑宇轩 洪志豪 曾郁雯 赖建良 徐佩琪 苏丽华 " +
      "叶柏廷 江承叡 罗文聪 简嘉慧 彭冠霖 游雅筑 施柏宇 沈玉琳 余文彬 赵咏晴 颜清标 翁倩玉 张简雅琪 蓝心湄 陈映竹 吴念庭 " +
      "王建国 李秀英 徐志强 郭子轩 罗梓涵 谢思远 蔡少芬 潘粤明 范冰冰 欧阳娜娜";
    const cut = names.split(" ").filter((name) => {
      const lines = [`${name}今天请假`, `请找${name}先生`, `我和${name}是同学`];
      return !lines.every((line) => wordsIn(dictionary, line).includes(name));
    });
    expect(cut.length, cut.join(" ")).toBeLessThanOrEqual(2);
  });

  it.each([
    "我 喜欢 马克·吐温 的 书",
    "哈利·波特 加油",
    "安东尼·布朗 的 绘本",
    "奶茶 · 咖啡 · 甜点",
    "我们 去 唱 卡拉OK 吧",
    "照 X光 ， 买 T恤",
    "VIP 民宿 在 11 区",
  ])("knows the names and words with a sign inside: %s", (words) => {
    expect(piecesOf(dictionary, words.replaceAll(" ", ""))).toEqual(words.split(" "));
    expect(piecesOf(dictionary, words.replaceAll(" ", "").replaceAll("·", "‧")).length).toBe(
      words.split(" ").length,
    );
  });

  it("takes what people only say together for the words that it is", () => {
    expect(wordsIn(dictionary, "我去超市，他用手机，好得很，你到了吗？")).toEqual(
      "我 去 超市 他 用 手机 好 得 很 你 到 了 吗".split(" "),
    );
  });
});

describe("traditional texts", () => {
  it("become simplified ones by word, and by character only where no word tells", () => {
    const { simplify } = openSimplifier(dictionary);
    expect(simplify("沈小姐覺得這條項鍊很噁心，大夥兒拿著書去轉帳。")).toBe(
      "沈小姐觉得这条项链很恶心，大伙儿拿着书去转账。",
    );
    expect(simplify("表姊很閒，這部份的帳單和計畫放在帳篷裡。")).toBe(
      "表姐很闲，这部分的账单和计划放在帐篷里。",
    );
  });

  it("are written by word and reading, on phones as on the server", () => {
    const cases = [
      ["一 只 猫", "yī zhī māo", "一 隻 貓"],
      ["我 只 喝 水", "wǒ zhǐ hē shuǐ", "我 只 喝 水"],
      ["吃 面", "chī miàn", "吃 麵"],
      ["里面", "lǐ miàn", "裡面"],
      ["我 的 手表", "wǒ de shǒu biǎo", "我 的 手錶"],
      ["三 公里", "sān gōng lǐ", "三 公里"],
      ["头发 干 了", "tóu fa gān le", "頭髮 乾 了"],
      ["干 什么", "gàn shén me", "幹 什麼"],
      ["皇后 的 后面", "huáng hòu de hòu miàn", "皇后 的 後面"],
      ["船只", "chuán zhī", "船隻"],
      ["两只", "liǎng zhī", "兩隻"],
      ["湿 了", "shī le", "濕 了"],
      // The neighbours tell, where two forms sound alike.
      ["一 面 鼓", "yī miàn gǔ", "一 面 鼓"],
      ["他 看了看 表", "tā kàn le kàn biǎo", "他 看了看 錶"],
      ["填 好 了 表", "tián hǎo le biǎo", "填 好 了 表"],
      ["把 桥 冲 走", "bǎ qiáo chōng zǒu", "把 橋 沖 走"],
      ["三 里 路", "sān lǐ lù", "三 里 路"],
      // Titles in lists have no readings.
      ["第 二 只 鞋", "", "第 二 隻 鞋"],
      ["他 只 喝 水", "", "他 只 喝 水"],
      // Nobody has cut what a learner makes up.
      ["我有三只猫", "", "我有三隻貓"],
      ["这只是水", "", "這只是水"],
      ["constructor 是 什么", "", "constructor 是 什麼"],
      // People keep their own character.
      ["冬子 姓 姜", "Dōng zi xìng Jiāng", "冬子 姓 姜"],
      ["签 字", "qiān zì", "簽 字"],
    ];
    const onPhone = formIn(dictionary.traditionalForms());
    const onServer: FormOf = (word, pinyin) => dictionary.formOf(word, pinyin);
    for (const [text = "", pinyin = "", expected] of cases) {
      const syllables = pinyin.split(" ");
      for (const formOf of [onPhone, onServer]) {
        let at = 0;
        const words = text.split(" ");
        const written = words.map((word, index) => {
          const read = syllables.slice(at, (at += Array.from(word).length)).join(" ");
          return inTraditional(formOf, word, read, { words, index });
        });
        expect(written.join(" ")).toBe(expected);
      }
    }
  });

  it("show the forms that people meet", () => {
    const formsOf = (word: string) =>
      Object.values(detailsOf(dictionary, word)!.readings).map(({ traditional }) => traditional?.join(" "));
    expect(formsOf("面")).toEqual(["麵 面"]);
    expect(formsOf("表")).toEqual(["錶 表"]);
    expect(formsOf("裤子")).toEqual(["褲子"]);
    expect(formsOf("只")).toEqual(["隻", "只"]);
  });

  it("write a title that nobody has cut", () => {
    const onPhone = formIn(dictionary.traditionalForms());
    const titles = "干净的面条和皇后的里面 天坛大佛 我们见面 很干净 洗头发 共青团".split(" ");
    expect(titles.map((title) => inTraditional(onPhone, title))).toEqual(
      "乾淨的麵條和皇后的裡面 天壇大佛 我們見面 很乾淨 洗頭髮 共青團".split(" "),
    );
  });

  it.each([
    ["薑", "薑", "ginger"],
    ["松", "松", "pine"],
    ["pine", "松", "pine"],
    ["鬆", "鬆", "loose; to loosen; to relax"],
    ["錶", "錶", "watch"],
  ])("find %s as %s, which means “%s”", (typed, form, meaning) => {
    const entry = search.search(typed, false).find(({ traditional }) => traditional === form);
    expect(entry?.formSenses?.[0] ?? entry?.senses[0]).toBe(meaning);
  });

  it("find 只 as 隻 and, for readers of traditional characters, as “only”", () => {
    const [found] = search.search("只", false);
    expect(found).toMatchObject({
      traditional: "隻",
      inTraditional: { traditional: "只", senses: ["only; merely; just"] },
    });
    expect(search.search("隻", false)[0]).not.toHaveProperty("inTraditional");
  });

  it("name similar words in the form that means the same", () => {
    const like = (word: string) =>
      detailsOf(dictionary, word)?.similar?.map(({ traditional }) => traditional);
    expect([like("体系"), like("旅行"), like("表格")]).toEqual([
      expect.arrayContaining(["制"]),
      expect.arrayContaining(["遊"]),
      expect.arrayContaining(["表"]),
    ]);
  });

  it("tell of each form only what it means", () => {
    const pine = detailsHere(detailsOf(dictionary, "松")!, { pinyin: "", form: "松" }, true);
    expect(pine).toMatchObject({ traditional: "松", primary: { english: "pine" } });
    const told = Object.values(pine.readings).map(({ traditional, entries }) => [
      traditional,
      entries[0]?.english,
    ]);
    expect(told.slice(0, 2)).toEqual([
      [["松"], "pine"],
      [["鬆"], "loose; to loosen; to relax"],
    ]);
    // 只 is "only" in another reading, which stays 只.
    const [measure] = Object.values(detailsHere(detailsOf(dictionary, "只")!, mostly("只"), true).readings);
    expect(measure).toMatchObject({
      traditional: ["隻"],
      entries: [{ english: "(measure word for animals)" }, {}],
    });
  });
});

describe("what a word's page shows", () => {
  it.each([
    ["电话", "话", "speech; words"],
    ["头发", "发", "hair"],
    ["桌子", "子", "(ending of many nouns)"],
    ["好", "子", "child; son"],
    ["性格", "性", "nature; sex"],
    ["玻璃", "玻", "glass"],
    ["猫腰", "猫", "cat"],
  ])("explains what in %s is %s", (word, character, meaning) => {
    const part = detailsOf(dictionary, word)?.components?.find(({ simplified }) => simplified === character);
    expect(part?.definition).toBe(meaning);
  });

  it.each([
    ["皇后", "后", false],
    ["后面", "后", true],
    ["银行", "行", false],
    ["名字", "字", true],
    ["教育", "教", true],
    ["头发", "发", false],
  ])("knows whether %s has the %s that HSK lists", (word, character, expected) => {
    const part = detailsOf(dictionary, word)!.components!.find(({ simplified }) => simplified === character)!;
    expect(isListedWord(part, dictionary.entryOf(character)!)).toBe(expected);
  });

  it("reads a character in a name as it is read alone: 黄河 is no river of the family Huang", () => {
    const parts = (word: string) => detailsOf(dictionary, word)?.components?.map(({ pinyin }) => pinyin);
    expect([parts("黄河"), parts("吴国")]).toEqual([
      [shownPinyin("huang2"), shownPinyin("he2")],
      [shownPinyin("Wu2"), shownPinyin("guo2")],
    ]);
  });

  it.each([
    ["发", "fà", "头发"],
    ["重", "chóng", "重新"],
    ["长", "zhǎng", "校长"],
  ])("knows common words in which %s is %s", (character, pinyin, word) => {
    const details = detailsHere(detailsOf(dictionary, character)!, { pinyin, form: "" }, false);
    const words = wordsWithIt(details).map((entry) => entry.word);
    expect(words.slice(0, 3)).toContain(word);
  });

  it("names no curses and nothing that only philosophers say where everyday words are left", () => {
    const wordsWith = (word: string) => detailsOf(dictionary, word)?.wordsWith?.map((entry) => entry.word);
    expect(wordsWith("你")).toEqual(["你们", "你好"]);
    expect(wordsWith("他")).not.toContain("他妈的");
    expect(wordsWith("上学")).toBeUndefined();
  });

  it("reads each character of a word with Latin letters", () => {
    expect(Object.keys(detailsOf(dictionary, "AA制")!.readings)).toEqual([shownPinyin("A A zhi4")]);
  });

  it.each([
    ["学习", "学"],
    ["高兴", "快乐"],
    ["银行", undefined],
    ["球场", undefined],
    ["晴", undefined],
    ["卫生间", "洗手间"],
  ])("names as similar to %s only what means the same as a whole", (word, first) => {
    expect(detailsOf(dictionary, word)?.similar?.[0]?.word).toBe(first);
  });

  it("explains a word by its characters, relatives and readings", () => {
    expect(detailsOf(dictionary, "银行")).toMatchObject({
      traditional: "銀行",
      primary: { english: "bank", hskLevel: 3 },
      classifiers: ["家", "个"],
      components: [
        { simplified: "银", traditional: "銀", definition: "silver" },
        { simplified: "行", pinyin: shownPinyin("hang2"), definition: "row; business" },
      ],
      wordsWith: expect.arrayContaining([expect.objectContaining({ word: "银行卡" })]),
    });
    for (const [word, first] of Object.entries({ 你好: "hello; hi", 什么: "what?" })) {
      const [reading] = Object.values(detailsOf(dictionary, word)!.readings);
      expect(reading!.entries[0]).toMatchObject({ english: first });
      expect(reading).not.toHaveProperty("main");
    }
    const long = detailsOf(dictionary, "长")!;
    expect(Object.keys(long.readings)).toEqual(["cháng", "zhǎng"]);
    expect(detailsOf(dictionary, "看")?.components?.map(({ simplified }) => simplified)).toEqual([
      "手",
      "目",
    ]);
    expect(detailsOf(dictionary, "车")?.components).toBeUndefined();
  });

  it("names other ways to write a word, as they are read and written there, and never the word itself", () => {
    const variants = (word: string, pinyin: string) =>
      detailsOf(dictionary, word)!.readings[shownPinyin(pinyin)]!.variants ?? [];
    expect(variants("梦", "meng4")).toMatchObject([{ simplified: "夣", tag: "old" }]);
    expect(variants("哪", "na3")).toMatchObject([{ simplified: "那", pinyin: shownPinyin("na3") }]);
    expect(variants("够", "gou4")).toMatchObject([{ traditional: "搆" }]);
    expect(variants("面", "mian4").map(({ fromForm }) => fromForm)).toEqual(["面", "麵", "麵"]);
    expect(variants("烟", "yan1")).toEqual([]);
    expect(variants("划", "hua4")).toHaveLength(1);
  });

  it("tells what traditional characters are made of, as they are drawn", async () => {
    const answers = new DictionaryAnswers(dictionary);
    const partsOf = async (shape: string) =>
      (await answers.partsOf(shape)).map(({ traditional, definition }) => `${traditional} ${definition}`);
    expect(await partsOf("⿰麥面")).toEqual([
      expect.stringMatching(/^麥 wheat/),
      expect.stringMatching(/^面 face/),
    ]);
    expect(await partsOf("⿱目儿")).toEqual([
      expect.stringMatching(/^目 eye/),
      expect.stringMatching(/^儿 child/),
    ]);
    // A mere stroke, parts of parts, and a character that has none.
    expect([await partsOf("⿰丿灬"), await partsOf("廿中夫隹"), await partsOf("")]).toEqual([[], [], []]);
  });

  it("knows longer words for each way in which a character is written", () => {
    const words = detailsOf(dictionary, "面")?.wordsWith?.map(({ word }) => word);
    expect(words).toEqual(expect.arrayContaining(["里面", "面包"]));
  });

  it("names other words with their pinyin", () => {
    expect(dictionary.column("senses")).not.toMatch(/\[[^\]]*(?: :|\d-?[a-z])/);
  });
});
