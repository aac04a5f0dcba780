/**
 * Proposes how the words of a line are read. Most have one reading; the rules are for the short words that
 * change theirs with their neighbours. What no rule can know is told by hand, as in lessons: 长{zhǎng}.
 */
import { isPunctuation } from "../chineseText.ts";
import { pinyinNumbersToMarks } from "../pinyin.ts";
import type { WordBook } from "./wordBook.ts";

export interface Token {
  readonly text: string;
  /** Given by the author where the proposed reading is wrong. */
  readonly reading?: string;
}

/** Names that no dictionary has, and how they are read. */
export type Names = ReadonlyMap<string, { readonly pinyin: string }>;

type Find = WordBook["find"];

const NUMBER = /^第?[零〇一二两三四五六七八九十百千万亿半几]+$/;
const isNumber = (word: string) => NUMBER.test(word);

const among = (words: string) => new Set(words.split(" "));
const COUNTING = among("这 那 哪 几 每 各 某 这几 那几 好几 两三 多少 另");
const SUBJECTS = among(
  "我 你 您 他 她 它 我们 你们 他们 她们 大家 谁 都 也 就 还 总 又 可 那 这 真 非 还是 一定 肯定 每天 今天 明天 现在 以后",
);
/** What a measure word stands behind. */
export const counts = (word: string) => isNumber(word) || COUNTING.has(word);
const isEdge = (word: string) => word === "" || isPunctuation(word);

/** The words that need a look at their neighbours: the reading when the rule holds. */
const RULES: Readonly<
  Record<string, readonly [reading: string, when: (before: string, after: string) => boolean]>
> = {
  只: ["zhi1", (before) => counts(before)],
  种: [
    "zhong4",
    (before, after) => !counts(before) && among("花 树 菜 地 草 了 着 下 在 什么 葡萄").has(after),
  ],
  得: ["dei3", (before) => isEdge(before) || SUBJECTS.has(before)],
  地: ["di4", (before, after) => isEdge(after) || isEdge(before) || among("的 在 块 片 这 那").has(before)],
  还: ["huan2", (_, after) => among("给 钱 书 清 了").has(after)],
  长: ["zhang3", (_, after) => among("大 得 高 出 满 成 着 在").has(after)],
  着: ["zhao2", (before, after) => among("睡 找 猜 够 不").has(before) && (isEdge(after) || after === "了")],
  过: [
    "guo4",
    (before, after) =>
      isEdge(before) ||
      among("我 你 他 她 们 我们 你们 他们 大家 不 要 怎么 再 又 刚 正在 快 能 可以 一起 都 也 就").has(
        before,
      ) ||
      among("完 年 生日 节 春节 马路 桥 河 日子 一会儿 周末 得").has(after),
  ],
  倒: ["dao3", (_, after) => among("在 下 了").has(after)],
  啊: ["a1", (before) => before === "" || among("。 ！ ？ “ ……").has(before)],
  了: ["liao3", (before, after) => among("不 得").has(before) && after !== ""],
  重: ["chong2", (_, after) => among("写 做 来").has(after)],
  背: ["bei1", (_, after) => among("着 包 书包 起").has(after)],
  转: ["zhuan4", (_, after) => among("圈 来").has(after)],
};

/** 上 after a noun is a place, unless somebody goes there: 手机 上, but 小雨 上 车. */
const GOING_UP = among(
  "个 大学 高中 中学 小学 车 楼 山 去 来 网 船 台 班 课 学 火车 地铁 飞机 公交车 出租车 大巴 楼梯 电梯 一",
);

/** What stands behind a noun to tell the place has lost its tone: 桌子 上, 包 里. */
function placeReading(word: string, before: string, after: string, find: Find) {
  if (!/\p{Script=Han}/u.test(before) || counts(before) || among("往 从 向 朝").has(before)) return undefined;
  if (word === "里") return "li5";
  const { kind, senses: [sense = ""] = [] } = find(before) ?? {};
  const isThing = kind ? kind === "noun" : !sense.startsWith("to ");
  return word === "上" && isThing && !GOING_UP.has(after) ? "shang5" : undefined;
}

/** Where the dictionary shows another reading first than lessons need. */
const PREFERRED: Readonly<Record<string, string>> = {
  大夫: "dai4 fu5",
  生意: "sheng1 yi5",
  故事: "gu4 shi5",
  人家: "ren2 jia5",
  觉: "jiao4",
  干: "gan4",
  弹: "tan2",
  倒: "dao4",
  应: "ying1",
  切: "qie1",
  调: "tiao2",
  量: "liang2",
  藏: "cang2",
  露: "lu4",
  结: "jie2",
};

const TITLES = among(
  "先生 女士 小姐 老师 师傅 奶奶 爷爷 叔叔 阿姨 大夫 医生 经理 将军 老板 教授 校长 大爷 大妈",
);
const SURNAMES = /^[李王张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董程曹袁邓许沈曾彭吕秦田]$/;
/** 小林 is somebody, 小马 a foal. */
const isSmall = (word: string) => /[马黄高田于]/.test(word);
/** 李先生, 老张, 小林, 我姓王: the dictionary has surnames in capitals. */
const surname = (word: string, readings: readonly string[] = [], before: string, after: string) =>
  SURNAMES.test(word) &&
  (TITLES.has(after) || before === "姓" || before === "老" || (before === "小" && !isSmall(word)))
    ? readings.find((reading) => /^[A-Z][a-z:]+\d$/.test(reading))
    : undefined;

/** 星期天 and 九月 are written like names in the dictionary, but not in Chinese books. */
const isDate = (word: string) => /^星期.|^周.$|^[一二三四五六七八九十]+月$/.test(word);

const shown = (typed: string) => pinyinNumbersToMarks(typed).normalize("NFC");

/** Numbers stand in no dictionary: 五百 is read digit by digit. */
function numberReading(word: string, find: Find) {
  const digits = Array.from(word, (digit) => find(digit)?.readings[0]);
  return digits.includes(undefined) ? undefined : digits.join(" ");
}

/** 试试, "have a try": the second syllable loses its tone. */
function doubledReading(word: string, find: Find) {
  const once = /^(.)\1$/u.test(word) ? find(word.charAt(0))?.readings[0] : undefined;
  return once && `${once} ${once.replace(/\d/, "5")}`;
}

/** Reads each word of a line; undefined where nobody knows. */
export function readLine(
  tokens: readonly Token[],
  names: Names,
  { find }: Pick<WordBook, "find">,
): (string | undefined)[] {
  return tokens.map(({ text, reading }, place) => {
    if (reading !== undefined) return reading;
    if (isPunctuation(text) || !/[\u3400-\u9fff]/.test(text)) return text;
    const name = names.get(text);
    if (name) return name.pinyin;
    const [ruled, holds] = RULES[text] ?? [];
    const [before, after] = [tokens[place - 1]?.text ?? "", tokens[place + 1]?.text ?? ""];
    if (ruled && holds?.(before, after)) return shown(ruled);
    const readings = find(text)?.readings;
    const typed =
      surname(text, readings, before, after) ??
      placeReading(text, before, after, find) ??
      PREFERRED[text] ??
      readings?.[0] ??
      (isNumber(text) ? numberReading(text, find) : doubledReading(text, find));
    return typed && shown(isDate(text) ? typed.toLowerCase() : typed);
  });
}
