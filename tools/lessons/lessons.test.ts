/*
 * Runs short made-up lessons through `parseLesson`, `compileLesson` and `readLine`, and the real
 * ones through `compileAll`. The small tests share one head, two people and a word book of a few
 * entries, so each shows just the rows that matter to it. Refused input is told by the row of its
 * fault and a piece of the message. The last test reads the lessons on disk, puts them through the
 * rules for learners' sentences, and compares them with the file that the server is filled from.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { withoutMarks } from "../../src/rules/chinese/chineseText.ts";
import { clausesOf } from "../../src/rules/chinese/clauses.ts";
import { mistakeIn } from "../../src/rules/chinese/mistakeIn.ts";
import { judgeOwnSentence } from "../../src/rules/chinese/ownSentences.ts";
import { cutIntoWords } from "../../src/rules/chinese/wordOrder.ts";
import { kindsIn, type KnownWord, readLine, type WordBook } from "../../src/rules/dictionary/index.ts";
import { compileAll, rowsOf, TARGET } from "./all.ts";
import { compileLesson } from "./compile.ts";
import { parseLesson, parsePeople, splitWords } from "./parse.ts";

/**
 * The row with # is skipped by `parsePeople`; the other two become the only speakers that a body
 * may name.
 */
const people = parsePeople(
  "# who speaks\n小雨 | Xiǎo yǔ | Xiaoyu | female | 1\n大卫 | Dà wèi | David | male | 2\n",
);
/**
 * Six rows, the last one empty, so a body begins at row 7 and its nth row is reported as n + 6.
 * The empty row also ends the head: without it the body would be read as more head.
 */
const HEAD = "id: 12\nlevel: 1\ncategory: food\ntitle: 茶\n  Tea\n\n";
const parse = (body: string, head = HEAD) => parseLesson("tea.txt", head + body, people, ["food"]);

/** Readings with digits, the most common first. */
const WORDS: Record<string, string[]> = {
  只: ["zhi3", "zhi1"],
  得: ["de5", "de2", "dei3"],
  还: ["hai2", "huan2"],
  长: ["chang2", "zhang3"],
  过: ["guo5", "guo4"],
  着: ["zhe5", "zhao2"],
  地: ["de5", "di4"],
  五: ["wu3"],
  百: ["bai3"],
  茶: ["cha2"],
  喝: ["he1"],
  哪儿: ["na3 r5"],
  女儿: ["nu:3 er2"],
  北京: ["Bei3 jing1"],
  张: ["zhang1", "Zhang1"],
};
/**
 * A word outside WORDS gives undefined. Only 茶 has senses and only 喝 has a kind, which the
 * expectations below rely on.
 */
const find = (word: string): KnownWord | undefined =>
  WORDS[word] && {
    readings: WORDS[word],
    senses: word === "茶" ? [["tea (plant)", "tea"]] : [],
    isListed: true,
    ...(word === "喝" && { kind: "verb" }),
  };
/**
 * Everything is level 1 here, like the head, so a test that wants a hard word has to bring its own
 * `levelOf`.
 */
const book: WordBook = { find, levelOf: () => 1 };

test("a dialogue is grouped by who speaks, with questions about the last group", () => {
  // The second line names nobody and stays with 小雨 in group 1. The empty row changes nothing once
  // somebody has spoken; it is the new name 大卫 that starts group 2.
  const { lesson, faults } = parse(
    "小雨: 喝 茶！\n  Drink tea!\n  喝，喝！\n  Drink, drink!\n\n大卫: “茶{chá}……”\n  Tea…\n? What?\n+ tea\n- milk\n- water\n",
  );
  expect(faults).toEqual([]);
  expect(lesson.title).toMatchObject({ group: 0, translation: "Tea" });
  expect(lesson.lines.map(({ speaker, group }) => [speaker, group])).toEqual([
    ["小雨", 1],
    ["小雨", 1],
    ["大卫", 2],
  ]);
  // The reading in braces leaves the text and becomes `reading`, and the doubled …… stays one
  // token, apart from the closing quotation mark.
  expect(lesson.lines[2]?.tokens).toEqual([
    { text: "“" },
    { text: "茶", reading: "chá" },
    { text: "……" },
    { text: "”" },
  ]);
  expect(lesson.questions).toEqual([
    { group: 2, question: "What?", correct: "tea", incorrect: ["milk", "water"] },
  ]);
});

// The "=" rows follow a "??" row here, so they are answers, not other orders of a line. The line
// after the question still belongs to 小雨 and to group 1.
test("a question to answer has its model answer, others that are right, and words of the lesson", () => {
  const body =
    "小雨: 喝 茶！\n  Drink tea!\n?? 喝 什么？\n  Drink what?\n= 喝 茶。\n  Tea.\n= 喝 北京 茶。\n* 喝 茶\n小雨: 喝！\n  Drink!\n";
  const compile = (text: string) => compileLesson(parse(text).lesson, people, book);
  // WORDS has no 什么, so the question is compiled with 哪儿 in its place.
  const { text } = compile(body.replace("什么", "哪儿"));
  // 茶 comes first because the title does. 哪儿 and 北京 stand only in the question and its answers,
  // and don't count as words of the lesson.
  expect(text.words).toEqual(["茶", "喝"]);
  // The title is a sentence too: one title and two lines make three.
  expect(text.sentences).toHaveLength(3);
  // The group id is the lesson's id and the group, 12 and 1. The other answer is kept twice, as
  // plain text and with spaces between its tokens.
  expect(text.openQuestions).toMatchObject([
    {
      groupIds: ["12_1"],
      words: ["喝", "茶"],
      question: { tSimplified: ["喝", "哪儿", "？"], translation: "Drink what?" },
      answer: {
        tSimplified: ["喝", "茶", "。"],
        simplifiedAlt: ["喝北京茶。"],
        tSimplifiedAlt: ["喝 北京 茶 。"],
      },
    },
  ]);
  // Now both answers have 百 and it is a word to use, so the parser is content, but no line of the
  // lesson has it. The fault points to the "??" row, the third of the body: 3 + 6 = 9.
  expect(
    compile(body.replace("什么", "哪儿").replaceAll("茶。", "百 茶。").replace("* 喝 茶", "* 喝 百")).faults,
  ).toEqual([{ file: "tea.txt", index: 9, message: expect.stringContaining("doesn't teach 百") }]);
});

// Two empty rows stand before the last line, yet it gets group 2, not 3: a group without lines is
// not left for another.
test("an empty line starts a paragraph of a story, also after a question", () => {
  const { lesson } = parse("茶\n  A\n茶\n  B\n? Q\n+ a\n- b\n- c\n\n\n茶\n  C\n");
  expect(lesson.lines.map((line) => line.group)).toEqual([1, 1, 2]);
});

// Each row has a body, the row of the file where the fault belongs, and a part of its message. A
// missing translation is noticed one row later but reported at the Chinese line; what is wrong
// with answers is reported at their question.
test.each([
  ["小雨: 喝\n大卫: 茶\n  Tea\n", 7, "no translation"],
  ["茶\n  Tea\n  Tea\n", 9, "follows no line"],
  ["王明: 茶\n  Tea\n茶\n  Tea\n", 7, "people.txt"],
  ["茶\n  Tea\n茶\n  Tea\n? Q\n+ a\n- b\n", 11, "two wrong ones"],
  ["茶\n  Tea\n茶\n  Tea\n? Q\n+ a\n- a\n- b\n", 11, "the same"],
  ["茶\n  Tea\n茶\n  Tea\n?? 茶\n  Tea\n", 11, "model answer"],
  ["茶\n  Tea\n茶\n  Tea\n?? 茶\n  Tea\n= 喝 茶\n  Tea\n= 茶\n* 喝 茶\n", 11, "all the words"],
  ["茶\n  Tea\n茶\n  Tea\n* 茶\n", 11, "begins with ??"],
])("what is wrong is refused with its line: %j", (body, index, message) => {
  const { faults } = parse(body);
  // Other faults may stand beside the expected one: the second body has a single line, which is
  // also refused as too few.
  expect(faults).toContainEqual({ file: "tea.txt", index, message: expect.stringContaining(message) });
});

// The id, the level and the category are wrong at once, and each is reported; reading doesn't stop
// at the first.
test("a wrong head is refused", () => {
  const { faults } = parse("茶\n  Tea\n茶\n  Tea\n", "id: x\nlevel: 8\ncategory: fool\ntitle: 茶\n  Tea\n\n");
  expect(faults).toHaveLength(3);
});

// Most rows set one character in places where its reading differs, such as 得 as děi before a verb
// and de after one. The others cover a doubled verb, a number made of 五 and 百, a person's name,
// Latin letters, and a reading in braces that wins over the most common one.
test.each([
  ["一 只 茶", "yī zhī chá"],
  ["只 喝 茶", "zhǐ hē chá"],
  ["你 得 喝", "nǐ děi hē"],
  ["喝 得 好", "hē de hǎo"],
  ["还 给 你", "huán gěi nǐ"],
  ["还 喝 茶", "hái hē chá"],
  ["长 大 了", "zhǎng dà le"],
  ["喝 过 茶", "hē guo chá"],
  ["他 过 生日", "tā guò shēng rì"],
  ["睡 着 了。", "shuì zháo le 。"],
  ["喝喝 茶", "hē he chá"],
  ["五百 小雨 OK", "wǔ bǎi Xiǎo yǔ OK"],
  ["女儿 在 哪儿", "nǚ ér zài nǎ r"],
  ["长{zhǎng} 茶", "zhǎng chá"],
  ["老 张 星期天 张 嘴", "lǎo Zhāng xīng qī tiān zhāng zuǐ"],
])("%s is read %s", (chinese, pinyin) => {
  // Words with one reading, written as "word reading". The cut is at the first space only, since a
  // reading may have spaces itself: 生日 gets "sheng1 ri4".
  const others = Object.fromEntries(
    "一 yi1,你 ni3,好 hao3,给 gei3,大 da4,了 le5,他 ta1,生日 sheng1 ri4,睡 shui4,在 zai4,老 lao3,嘴 zui3,星期天 Xing1 qi1 tian1"
      .split(",")
      .map((row) => [
        row.slice(0, row.indexOf(" ")),
        { readings: [row.slice(row.indexOf(" ") + 1)], senses: [], isListed: true },
      ]),
  );
  const all = (word: string) => find(word) ?? others[word];
  expect(readLine(splitWords(chinese), people, { find: all }).join(" ")).toBe(pinyin);
});

test("another order stands below its line, and has all its words", () => {
  // The order at row 9 has all three words. The one at row 10 lacks 我 and is refused there, not at
  // the line it belongs to.
  const { lesson, faults } = parse("我 喝 茶。\n  I drink tea.\n= 茶 我 喝。\n= 茶 喝。\n茶！\n  Tea!\n");
  // Three words and the full stop: marks are kept as tokens, though they aren't compared.
  expect(lesson.lines[0]?.others[0]).toHaveLength(4);
  expect(faults).toEqual([{ file: "tea.txt", index: 10, message: expect.stringContaining("all the words") }]);
  // The title is skipped. Unknown words such as 我 borrow the entry of 茶, so that only the order
  // matters here.
  const [, line] = compileLesson(lesson, people, { ...book, find: (word) => find(word) ?? find("茶") }).text
    .sentences;
  expect(line?.simplifiedAlt?.[0]).toBe("茶我喝。");
});

test("a corrected line gets a new id, its neighbours keep theirs", () => {
  // 喝 is level 2 in a lesson of level 1, which makes it the one hard word below.
  const compile = (body: string) =>
    compileLesson(parse(body).lesson, people, { find, levelOf: (word) => (word === "喝" ? 2 : 1) });
  const before = compile("小雨: 喝 茶！\n  Have tea!\n茶！\n  Tea!\n茶！\n  Tea!\n");
  const after = compile("小雨: 喝 北京 茶！\n  Have tea!\n茶！\n  Tea!\n茶！\n  Tea!\n");
  const ids = before.text.sentences.map((line) => line.id);
  // The last two lines are the same in text and translation and still need different ids.
  expect(new Set(ids).size).toBe(4);
  expect(after.text.sentences.map((line, index) => line.id === ids[index])).toEqual([
    true,
    false,
    true,
    true,
  ]);
  // Words stand in the order in which they first appear, the title included.
  expect(after.text.words).toEqual(["茶", "喝", "北京"]);
  expect(after.hard).toEqual(["喝"]);
  // 喝 has no senses in `find`, so only 茶 gets an entry.
  expect(before.text.sentences[1]?.words).toEqual({
    茶: [{ here: "tea", pinyin: "chá", tag: "", english: "tea (plant)" }],
  });
});

// 茶 and 喝 are both known, but 茶喝 isn't put together from them; it has to be split or stand in the
// dictionary.
test("a word that no dictionary has is refused", () => {
  const { faults } = compileLesson(parse("喝 茶喝\n  Tea\n喝\n  Drink\n").lesson, people, book);
  expect(faults).toEqual([{ file: "tea.txt", index: 7, message: expect.stringContaining("茶喝") }]);
});

test("the lessons are sound, and the server gets them as they are written", () => {
  const { lessons, faults, book: dictionary } = compileAll();
  expect(faults).toEqual([]);
  const kindOf = kindsIn(dictionary.find);
  // Every sentence that a learner may see or give as an answer, as lists of words: lines, model
  // answers, and the other answers, which are cut at their spaces.
  const lines = lessons.flatMap(({ text: { sentences, openQuestions = [] } }) => [
    ...[...sentences, ...openQuestions.map(({ answer }) => answer)].map((line) => line.tSimplified),
    ...openQuestions.flatMap(({ answer }) => (answer.tSimplifiedAlt ?? []).map((other) => other.split(" "))),
  ]);
  const calledWrong = lines.flatMap((words) => {
    // Only the words of the sentence itself count as words, so each sentence needs a vocabulary of
    // its own.
    const vocabulary = { kindOf, isWord: (word: string) => words.includes(word) };
    const { judgement, explanation } = judgeOwnSentence(words.join(""), [], vocabulary);
    return judgement === "wrong" ? [`${words.join(" ")} (${explanation})`] : [];
  });
  expect(calledWrong, "rules that find mistakes of learners").toEqual([]);
  // Fails when lessons were changed and the file wasn't written again. Comparing to a boolean
  // shows the hint instead of two long texts.
  expect(rowsOf(lessons) === readFileSync(TARGET, "utf8"), "run: npm run lessons").toBe(true);

  // Neither what a lesson accepts nor whole clauses in another order have a mistake.
  const mistaken = lessons.flatMap(({ text }) =>
    text.sentences.flatMap((line) => {
      const clauses = clausesOf(line, kindOf);
      const [first = [], ...others] = clauses.map(({ words }) => words.map(({ text: word }) => word));
      const words = [first, ...others].flat();
      // Accepted orders are stored without spaces, so they are cut back into the words of the
      // line. The parser has made sure that they have the same words, on which the `!` relies.
      const accepted = (line.simplifiedAlt ?? []).map((other) => cutIntoWords(withoutMarks(other), words)!);
      // The first clause moves to the end: A, B, C becomes B, C, A. A line of one clause is tested
      // as it stands.
      return [[...others.flat(), ...first], ...accepted].filter((order) => mistakeIn(clauses, order));
    }),
  );
  expect(mistaken.map((order) => order.join(""))).toEqual([]);
});
