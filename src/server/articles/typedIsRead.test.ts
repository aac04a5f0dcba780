import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { dictionary } from "../../../tests/support/dictionary.ts";
import type { Data } from "../../cloud/documents.ts";
import { inTraditional } from "../../rules/dictionary/index.ts";
import { seededChance } from "../../rules/testing/index.ts";
import { limitsFor } from "../../rules/texts/articleLengths.ts";
import { paragraphsIn } from "../../rules/texts/sentences.ts";
import { entryFromRow, entryOfText, rowOfEntry } from "../../rules/texts/textListEntry.ts";
import { learningText, type LearningText, learningTextFromDocument } from "../../rules/texts/texts.ts";
import { type TraditionalOf, writtenAt } from "../../rules/words/wordHere.ts";
import { describeLine } from "./describeLine.ts";
import { languageOf, openWorkshop } from "./workshop.ts";

const language = languageOf(dictionary);
const workshop = openWorkshop(language);
const formOf = dictionary.formOf.bind(dictionary);
const traditionalOf: TraditionalOf = (word, pinyin, line) => inTraditional(formOf, word, pinyin, line);

const TRADITIONAL = `不好意思 我晚點到
大家辛苦了　明天見
好的 謝謝 掰掰
妳到了嗎？你先進去。
牠是狗，它是車。
週末見！周末愉快。
珍珠奶茶 半糖少冰   兩杯
數量　３　單價 $120
本大樓將於8：30停水，造成不便　敬請見諒
我買了 MacBook Pro 和T恤
哈利·波特和馬克・吐溫
訂位網址 https://example.com/a?b=1&c=隱藏 謝謝
林宗翰（經理） 分機#204
記得帶筆電喔～😂😂 👍🏻
他說：「妳好」……然後就走了！！
一隻貓在乾淨的裏面，裡面很乾
台灣臺北的颱風
1. 牛奶 2. 雞蛋 3. 麵包
- 洗衣精 x2
————分隔線————
沈小姐說於先生姓于
公　告
病患：古詠晴　年齡：6歲
ㄅㄆㄇ 好ㄉ
復習、複習和覆習
3.5折優惠中.快來搶購
𠮷野家的牛丼
我 想 吃 餃子 。`;
const SIMPLIFIED = `妳到了吗？你先进去。
好的 谢谢 拜拜
沈先生说妳好，牠是猫
我买了 MacBook Pro，3：30 到
后面的皇后在公里外
周末 加班　辛苦了`;

/** Lines of lessons, as somebody may type them who is in a hurry, in whatever way they are cut. */
function realLines(script?: TraditionalOf): string[] {
  const chance = seededChance(7);
  const lines = readFileSync("data/lessons/lessons.jsonl", "utf8").matchAll(/"t_simplified":(\[[^\]]*\])/g);
  const extra = [" ", "　", "  ", "~", "！！", " OK ", "😂", "…", " 3 ", "-"];
  return [...lines]
    .filter((_, index) => index % 20 === 0)
    .map(([, words]) => {
      const tSimplified = JSON.parse(words!) as string[];
      const line = { tSimplified, tPinyin: [] };
      const typed = tSimplified.map(
        (_, at) =>
          writtenAt(line, at, script) + (chance() < 0.1 ? extra[Math.floor(chance() * extra.length)]! : ""),
      );
      return typed.join("").trim();
    });
}

type Script = TraditionalOf | undefined;
const writtenLines = ({ sentences }: LearningText, script: Script) =>
  sentences.map((line) => line.tSimplified.map((_, at) => writtenAt(line, at, script)).join(""));

/** What a paragraph has and its lines don't show, but for blanks at their ends. */
const lost = (paragraph: string, lines: readonly string[]) =>
  lines.reduce(
    (left, line) => (left.startsWith(line) ? left.slice(line.length).trimStart() : `${left} ≠ ${line}`),
    paragraph.trim(),
  );

/** As phones have it after a restart. */
function read(document: Data) {
  const stored = JSON.parse(JSON.stringify({ ...document, stable: true })) as Data;
  const text = learningTextFromDocument("abc", "private", stored)!;
  return learningText.fromPhone(JSON.parse(JSON.stringify(learningText.toPhone(text))))!;
}

async function finished(document: Data, readsTraditional: boolean): Promise<Data> {
  const { fields } = await workshop.finish({ id: "abc", document, readsTraditional, translations: [] });
  return { ...document, ...fields };
}

test.each([
  ["traditional", TRADITIONAL, traditionalOf],
  ["simplified", SIMPLIFIED, undefined],
] as const)("what was typed in %s characters is what is read", async (_, typed, script) => {
  const paragraphs = [...paragraphsIn(typed), ...realLines(script)];
  const readsTraditional = script !== undefined;
  const [title] = paragraphs;
  const created = { title: title!, text: paragraphs.join("\n"), date: "20270131", creator: "ann" };
  const document = await finished(created, readsTraditional);
  const text = read(document);
  const shown = writtenLines(text, script);
  const groups = [...new Set(text.sentences.map(({ groupId }) => groupId))];
  const linesOf = (group: string) => shown.filter((__, at) => text.sentences[at]!.groupId === group);
  expect(groups.map((group, at) => lost(at === 0 ? title! : paragraphs[at - 1]!, linesOf(group)))).toEqual(
    groups.map(() => ""),
  );
  expect(groups).toHaveLength(paragraphs.length + 1);

  // Who reads the other script finds the same text in it.
  const others = writtenLines(text, script ? undefined : traditionalOf).join("");
  expect(language.simplify(others)).toBe(language.simplify(shown.join("")));
  expect(language.isTraditional(others)).toBe(!script);

  const entry = entryFromRow("abc", rowOfEntry(entryOfText(text), "ann"), (fault) => expect(fault).toBe(""));
  expect(script ? entry?.traditionalTitle : entry?.titleWords.join("")).toBe(title);

  // Every third line is corrected: it gets a mark, or becomes the one before with that.
  const isCorrected = (at: number) => at % 3 === 2;
  const expected = shown.map((line, at) => (isCorrected(at) ? `${shown[at - (at % 2)]}」` : line));
  const sentences = text.sentences.map((line, at) =>
    isCorrected(at)
      ? { ...line, tSimplified: [expected[at]!], tPinyin: [], tTraditional: undefined, tTyped: undefined }
      : line,
  );
  const sections = sentences.map((__, at) => (isCorrected(at) ? "simplifiedChanged" : "noChanges"));
  const edited = { id: "abc", sentences, sections };
  const limits = { ...limitsFor("admin"), article: 100_000, articleTranslation: 1_000_000, lines: 10_000 };
  const joined = await workshop.join({ document, edited, limits, readsTraditional });
  if (joined.refused) throw new Error(joined.refused);
  const states = { section_states: joined.changes, stable: false };
  const again = read(await finished({ ...document, ...joined.fields, ...states }, readsTraditional));
  expect(writtenLines(again, script)).toEqual(expected);
});

test("a heading whose characters stand apart has words all the same", () => {
  const describe = (text: string) =>
    describeLine(language.simplify(text), { typed: { text, isTraditional: true } }, new Map(), language);
  expect(describe("停 水 公 告")).toMatchObject({
    tSimplified: ["停水", "公告"],
    tTraditional: ["停 水", "公 告"],
  });
  expect(describe("我 吃 餃 子").tSimplified.filter((word) => word.trim())).toEqual(["我", "吃", "饺", "子"]);
});
