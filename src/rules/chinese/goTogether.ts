/**
 * Praise needs more than that no rule finds a mistake: each word has to be known to go with those around it. The lesson's
 * own sentences show that, the dictionary's measure words and kinds of words, or a row here.
 */

import { isNumber } from "../dictionary/numbers.ts";
import { type Clause, partsIn, type Word } from "./clauses.ts";
import { MINE } from "./frameOf.ts";
import { ALSO_COUNTED, ANIMAL, COUNTED, isWordThat, PERSON } from "./lexicon.ts";
import type { Vocabulary } from "./ownWords.ts";
import { isPerson } from "./partsOfSentence.ts";

/** Which words may follow a word, each by what it does: see partsOfSentence.ts. ^ is the beginning and $ the end. */
const MAY_FOLLOW: Readonly<Record<string, string>> = {
  "^": "snvtqdkabupxBgwojiey",
  B: "nsqwtapvjxoyuDg$",
  C: "nq$savLFwjDg",
  D: "nsaqjtBFg$",
  E: "gaBvndprXsx",
  F: "F$",
  G: "vbBp",
  L: "$qnvseaFgtjwDm",
  P: "nsqjwta",
  T: "Tsn$vdtbqaxpougBFLD",
  X: "roav",
  a: "$nDLvFGdEreqCpXh",
  b: "nq$vLswDtamFCejrdXg",
  d: "vbxapBdogqt",
  e: "$ndFD",
  g: "avobnsF",
  h: "nsqvta",
  i: "$",
  j: "naDq",
  k: "snqvtdaxbBgouwjp",
  l: "v$DdbnaqBpugoxLthF",
  m: "n$vadsDqBxbLoFgpt",
  n: "$vdnDlBabqgpFsxLhotuyw",
  o: "vpbdaXxgB",
  p: "nsqtawjv",
  q: "mqnD$",
  r: "$LnqDvstFewaPXC",
  s: "$vdDnptsbBoxaqughlFwLey",
  t: "Tvsdt$nbDBpqaoxguFLwh",
  u: "svdnbBoxtapqg",
  v: "$LnrsCqDPEvaFeXpwmgtj",
  w: "$ndvFBbDpLt",
  x: "vaBbpdog",
  y: "vag",
};

export interface Company extends Required<Pick<Vocabulary, "kindOf" | "measuresOf">> {
  /** "喝 茶": neighbours in sentences that are known to be right, with 我 for 他 and 你, and 老师 for all others. */
  readonly pairs: ReadonlySet<string>;
}

const DEGREE = /^(?:很|非常|太|十分|特别|比较|挺|更|最|真|格外|相当|越来越)$/;
const EDGE: Word = { text: "", part: "" };
const alike = ({ text }: Word) =>
  /^(?:[我你您他她它]们?|咱们)$/.test(text)
    ? "我"
    : isPerson(text)
      ? "老师"
      : DEGREE.test(text)
        ? "很"
        : text;
const pairOf = (before: Word, after: Word) => `${alike(before)} ${alike(after)}`;

export const pairsIn = (clauses: readonly Clause[]): ReadonlySet<string> =>
  new Set(
    clauses.flatMap(({ words }) => [...words, EDGE].map((word, at) => pairOf(words[at - 1] ?? EDGE, word))),
  );

/** What 的 leads to: 我 的 新 书, 这 是 我 的, but not 我 的 很 忙. */
const LED_TO = /^(?:[agjqmDtsnv]*(?<!D)[nsv](?![EC])|[BF]|$)/;
/** Somebody or something that wasn't spoken of comes behind the verb: 来 了 一 个 人. */
const NEW_FIRST = /^(?:k|tT*)*$/;

/** 二十, 三百五十, 两三: as numbers are said, and not 两十. */
const [ONE, MORE] = ["[一二三四五六七八九]", "[一两二三四五六七八九几]"];
const BELOW_TEN_THOUSAND = `(?:${MORE}千)?(?:零?${MORE}百)?(?:(?:零|${ONE}|几)?十)?(?:零?${ONE}|几)?`;
const NUMBER = new RegExp(
  `^(?:两|零|半|[\\d.]+|(?:两三|三四|四五|五六|六七|七八|八九)[十百千万]?|(?:${BELOW_TEN_THOUSAND}[万亿])*${BELOW_TEN_THOUSAND})(?:[多来]|(?<=[十百千万])几)?$`,
);

/** They count anything of their kind. */
const ANY_MEASURE =
  /^(?:种|些|点儿?|类|样|批|堆|份|次|天|年|岁|分钟|小时|块|元|米|公里|公斤|斤|度|倍|页|层|步|句|遍)$/;
const ENDS_AS_PEOPLE = new RegExp(`${PERSON}$`);
const isSomebody = (word: Word, { kindOf }: Company) =>
  isPerson(word.text) ||
  word.part === "s" ||
  (kindOf(word.text) === "noun" && ENDS_AS_PEOPLE.test(word.text));

function isCountedWith(measure: string, thing: Word, company: Company) {
  const { text } = thing;
  if (ANY_MEASURE.test(measure) || company.measuresOf(text).includes(measure)) return true;
  if (company.pairs.has(`${measure} ${text}`)) return true;
  if (isSomebody(thing, company))
    return (
      /^[个位名]$/.test(measure) && !isWordThat(text, "only") && !/^(?:[我你您他她它]|别人|大家)/.test(text)
    );
  return [...COUNTED, ...ALSO_COUNTED].some(
    ([own, things]) => own === measure && things.split("|").includes(text),
  );
}

const IS_MINE = new RegExp(`^${MINE}$`);
const isAlive = (word: Word, company: Company) =>
  isSomebody(word, company) || new RegExp(`${ANIMAL}$`).test(word.text);
/** A thing that one can point at, one by one: not 天气. */
const isCountable = ({ text }: Word, { measuresOf }: Company) =>
  measuresOf(text).length > 0 || ALSO_COUNTED.some(([, things]) => things.split("|").includes(text));

/** What is counted or pointed at: 家 counts 医院 in 这 家 医院 的 墙壁, and 面 would count 墙壁. */
function thingsIn(later: readonly Word[]) {
  const [all = ""] = /^(?:g?a|D|n+D)*[ns]+/.exec(partsIn(later)) ?? [];
  return { length: all.length, things: later.slice(0, all.length).filter(({ part }) => /[ns]/.test(part)) };
}

interface Here {
  readonly word: Word;
  readonly before: Word;
  readonly after: Word;
  readonly earlier: readonly Word[];
  readonly later: readonly Word[];
  readonly company: Company;
}

/** What some words ask of those around them, whatever the lesson says. */
const ASKS: readonly (readonly [of: (word: Word) => boolean, holds: (here: Here) => boolean])[] = [
  // Only people are several by 们, and those that one has several of, and without a number.
  [
    ({ text }) => text === "们",
    ({ before, earlier, company }) =>
      isSomebody(before, company) &&
      !isWordThat(before.text, "only") &&
      !/[qm][aDgns]*$/.test(partsIn(earlier)),
  ],
  [
    ({ part }) => part === "m",
    ({ word, before, earlier, later, company }) => {
      const { length, things } = thingsIn(later);
      // 一 杯 水 谢谢, 一 个 字 也 不 写.
      const isDoing = later.length > length && !/^(?:谢谢|[也都])$/.test(later[length]!.text);
      const isNew = before.text === "一" && isDoing && NEW_FIRST.test(partsIn(earlier.slice(0, -1)));
      return (
        things.length === 0 ||
        (things.some((thing) => isCountedWith(word.text, thing, company)) &&
          (!isNew || isAlive(things.at(-1)!, company)))
      );
    },
  ],
  [
    // 我们 两 个 人, but not 我 一 个 哥哥 or 我 的 一 个 脸.
    ({ part }) => part === "q",
    ({ before, earlier, later, company }) =>
      !/[sjD]/.test(before.part) ||
      (before.part === "s" && !NEW_FIRST.test(partsIn(earlier.slice(0, -1)))) ||
      /^(?:.*[们俩]|大家|同)$/.test(before.text) ||
      (before.part === "D" &&
        earlier.at(-2)?.part === "s" &&
        later[1] !== undefined &&
        isSomebody(later[1], company)),
  ],
  [
    ({ part }) => part === "D",
    ({ later, after, company }) =>
      LED_TO.test(partsIn(later)) &&
      !/^(?:[上下里中外前后过]|[我你您他她它]们?)$/.test(after.text) &&
      !(later.length === 1 && company.kindOf(after.text) === "verb"),
  ],
  // 也 stands behind what the sentence is about, whether that is a thing or 参观.
  [
    ({ text }) => text === "也",
    ({ before, later }) => !/^[ktT]?$/.test(before.part) || !/^[nv]+D?[Bxdog]/.test(partsIn(later)),
  ],
  [({ text }) => text === "也", ({ after }) => after.text !== "又"],
  // 我 昨天 也 去 了, but not 也 昨天 下雪 了.
  [({ text }) => text === "也", ({ before, after }) => before.part !== "" || after.part !== "t"],
  // Nobody speaks of them: 吗 昨天 下雪 了, 现在 地 的 人.
  [({ text, part }) => /^[吗呢吧得地]$/.test(text) && part === "n", () => false],
  // 有点儿 冷, but no 有点儿 好.
  [({ text }) => /^有点儿?$/.test(text), ({ after }) => isWordThat(after.text, "unwelcome")],
  // 我 也 八 点 上课, but not 我 经常 八 点.
  [({ part }) => part === "t", ({ before }) => before.part !== "d" || before.text === "也"],
  [
    ({ text }) => /^[里外中边]$/.test(text),
    ({ before }) => !/^p?$/.test(before.part) && !/[面边]$|中间|底下/.test(before.text),
  ],
  // 新 书, but 漂亮 的 书 and no 大 天气.
  [
    ({ part }) => part === "a",
    ({ word, before, after, company }) =>
      after.part !== "n" ||
      before.part === "g" ||
      company.pairs.has(pairOf(word, after)) ||
      (/^[新旧大小老好热冷冰红白黑蓝绿黄长短高]$/.test(word.text) && isCountable(after, company)),
  ],
  // 我 的 新 书包, and not 我 新 的 书包.
  [({ part }) => part === "a", ({ before, after }) => before.part !== "s" || after.part !== "D"],
  // 十 多 个, but not 三 多 个.
  [({ text, part }) => text === "多" && part === "q", ({ before }) => /[十百千万亿]$/.test(before.text)],
  // 三 楼, 这 本 书, 这 三 本 书.
  [
    ({ part }) => part === "q",
    ({ word, before, after, company }) =>
      (after.part !== "n" ||
        /^[这那]$/.test(word.text) ||
        isWordThat(after.text, "uncounted") ||
        company.pairs.has(pairOf(word, after))) &&
      !(/^(?:[这那每哪]|第.*)$/.test(word.text) && before.part === "q" && !/^[这那]$/.test(before.text)) &&
      !(word.text === "二" && after.part === "m") &&
      !(word.text === "每" && /[vLbPq]/.test(before.part)),
  ],
  [
    ({ text, part }) => /^[这那]个$/.test(text) && /[jn]/.test(part),
    ({ word, after, later, company }) => {
      const { things } = thingsIn(later);
      return word.part === "n"
        ? /^[BDdxyo]?$/.test(after.part)
        : things.length === 0 ||
            things.some((thing) => isCountedWith("个", thing, company) || isCountable(thing, company));
    },
  ],
  [
    ({ text }) => /^[这那]$/.test(text),
    ({ word, after, later }) =>
      word.part === "n"
        ? /^[Bx]?$/.test(after.part) || (after.part === "d" && /^d+x?B/.test(partsIn(later)))
        : !isWordThat(after.text, "everybodys"),
  ],
  // 我 公司, 给 我 书.
  [
    ({ text }) => /^(?:[我你您他她它]们?|咱们)$/.test(text),
    ({ word, before, after, company }) =>
      after.part !== "n" ||
      company.kindOf(after.text) !== "noun" ||
      /[vpPLCr]/.test(before.part) ||
      after.text === "俩" ||
      IS_MINE.test(after.text) ||
      isSomebody(after, company) ||
      company.pairs.has(pairOf(word, after)),
  ],
  [
    ({ text }) => isWordThat(text, "everybodys"),
    ({ before, earlier }) => before.part !== "D" || earlier.at(-2)?.part !== "s",
  ],
  // 喝 一点儿 水, 看 一下.
  [
    ({ text }) => /^一?点儿?$/.test(text),
    ({ word, before, after, company }) =>
      after.part !== "n" ||
      company.pairs.has(pairOf(word, after)) ||
      (/[vL]/.test(before.part) &&
        (isWordThat(after.text, "mass") ||
          company.measuresOf(after.text).some((one) => /^[杯瓶碗壶]$/.test(one)))),
  ],
  [
    ({ text }) => text === "一下",
    ({ before, earlier, after }) =>
      /^(?:[sktTdo]|p[ns])*v?[vs]$/.test(partsIn(earlier)) &&
      !isWordThat(before.text, "whole", "event", "state") &&
      after.part !== "L",
  ],
  [
    ({ text }) => text.startsWith("极"),
    ({ before }) => before.part === "a" || isWordThat(before.text, "felt"),
  ],
  // 普通话 很 标准, so 普通话 是 标准 says something else.
  [
    ({ text }) => text === "是",
    ({ word, after, later, company }) =>
      later.length !== 1 || !company.pairs.has(`很 ${after.text}`) || company.pairs.has(pairOf(word, after)),
  ],
  // 一 个 小时, but not 要 个 小时.
  [
    ({ text }) => text === "小时",
    ({ before, earlier }) => before.text !== "个" || earlier.at(-2)?.part === "q",
  ],
  [({ text }) => text === "第", ({ after }) => isNumber(after.text)],
  [({ text }) => text === "时候", ({ before }) => /^(?:的|[有那这]个?|小)$/.test(before.text)],
  [({ part }) => part === "x", ({ after }) => !/^(?:[不没]|很$)/.test(after.text)],
  // What no dictionary has was cut wrongly: 妈妈 的 的.
  [({ text }) => /..的$/.test(text), () => false],
  [
    ({ text }) => DEGREE.test(text),
    ({ word, after, company }) =>
      company.pairs.has(pairOf(word, after)) ||
      isWordThat(after.text, "felt") ||
      (after.part === "a" && company.kindOf(after.text) === "adj" && !isWordThat(after.text, "absolute")),
  ],
];

/** Each word stands beside its neighbours as in the lesson, or as such words do everywhere. */
export function goTogether({ words }: Clause, company: Company): boolean {
  const numbers = words.map(({ text }) => (isNumber(text) ? text.replace("第", "") : " ")).join("");
  if (!numbers.split(/ +/).every((number) => number === "" || NUMBER.test(number))) return false;
  return [...words, EDGE].every((word, at) => {
    const [before, after] = [words[at - 1] ?? EDGE, words[at + 1] ?? EDGE];
    const isKnown = company.pairs.has(pairOf(before, word));
    if (!isKnown && !MAY_FOLLOW[before.part || "^"]?.includes(word.part || "$")) return false;
    const here = { word, before, after, earlier: words.slice(0, at), later: words.slice(at + 1), company };
    return ASKS.every(
      ([isMeant, holds]) =>
        !isMeant(word) || holds(here) || (isKnown && company.pairs.has(pairOf(word, after))),
    );
  });
}
