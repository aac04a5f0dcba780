/**
 * Judges a sentence that a learner has made up, in simplified characters. Right is what the lesson knows, also about
 * somebody else or another day. Wrong is only what is never right in Chinese, whatever it is meant to say. Of everything
 * else no rule can tell.
 */
import { clausesOf, type Line, partsIn } from "./clauses.ts";
import { isPunctuation, withoutMarks } from "./chineseText.ts";
import { isCommon, isPerson, type KindOf, partsOf } from "./partsOfSentence.ts";
import { explain, mistakeIn } from "./mistakeIn.ts";
import { saysTheSame } from "./sameOrders.ts";

export interface SentenceJudgement {
  readonly judgement: "right" | "wrong" | "unsure";
  /** The sentence without its mistakes, as far as anybody can tell. */
  readonly correction: string;
  /** A sentence for each of them. */
  readonly explanation: string;
}

const COUNTERPARTS: Readonly<Record<string, string>> = {
  ".": "。",
  ",": "，",
  ":": "：",
  ";": "；",
  "?": "？",
  "!": "！",
  '"': "",
  "<": "《",
  ">": "》",
  "[": "【",
  "]": "】",
  "{": "「",
  "}": "」",
  "(": "（",
  ")": "）",
};

/** Marks as Chinese has them. "3.5" and "1,000" stay, and so does a mark that Chinese lacks. */
export const withChineseMarks = (text: string) =>
  text.replace(/(?<!\d)[.,:]|[.,:](?!\d)|[;?!"<>[\]{}()]/g, (mark) => COUNTERPARTS[mark]!);

/** Only what is written counts: no marks, blanks or capitals. */
const written = (text: string) => text.replace(/[^\u4e00-\u9fa5a-z0-9]/gi, "").toLowerCase();

export const isSameSentence = (one: string, other: string) => written(one) === written(other);

interface Mistake {
  readonly pattern: string;
  /** Takes the place of what was found. */
  readonly right: string;
  readonly because: string;
}

const PERSON = "(我们|你们|他们|她们|我|你|他|她)";
const END = "(?=[。！.!]?$)";
const NUMBER = "[两三四五六七八九十]";

const withoutMeasure = (things: string, measure: string): Mistake => ({
  pattern: `(?<=(?<!家)有|[买看读借吃带]了?|要)([两三五六七八九十几])(${things})(?=[，。！？]|$)`,
  right: `$1${measure}$2`,
  because: `Between a number and what is counted stands a measure word: 三${measure}${things.split("|")[0]}.`,
});

/** Each is written so narrowly that it finds nothing right: 不有趣 and 星期二个个 are no mistakes. */
const MISTAKES: readonly Mistake[] = [
  {
    pattern: "(?<![能得会可无莫这那所奇要从])不有(?![趣名利效序限])(?![^，。！？]*[吗呢嘛])",
    right: "没有",
    because: "有 is denied with 没, never with 不.",
  },
  {
    pattern: "(?<![有从来])没是(?![非没])",
    right: "不是",
    because: "是 is denied with 不, never with 没.",
  },
  {
    pattern: "(?<!还)没知道(?![的过])",
    right: "不知道",
    because: "知道 is denied with 不, never with 没.",
  },
  withoutMeasure("书", "本"),
  withoutMeasure("苹果|杯子|鸡蛋", "个"),
  withoutMeasure("猫|狗", "只"),
  withoutMeasure("衣服", "件"),
  withoutMeasure("椅子", "把"),
  withoutMeasure("桌子", "张"),
  {
    pattern: "(?<![第十百千万零一二三四五六七八九期拜周初高大小老])二(?=个(?![子人别个性])|杯|件)",
    right: "两",
    because: "Two of something is 两, not 二.",
  },
  {
    pattern: "([一两三几])个书(?=[，。！？很是在给]|$)",
    right: "$1本书",
    because: "Books are counted with 本.",
  },
  {
    pattern: `(${NUMBER}个)(朋友|学生|老师|孩子|同学)们`,
    right: "$1$2",
    because: "After a number people get no 们.",
  },
  {
    pattern: `(?<=^|[，。！？；])也${PERSON}(?=喜欢|想|要|会|是|有|在|去|很)`,
    right: "$1也",
    because: "也 stands behind the person: 我也.",
  },
  {
    pattern: "(?<=们|大家)都也(?=[喜想要会是有在去很])",
    right: "也都",
    because: "也 stands before 都.",
  },
  {
    pattern: `(?<=^${PERSON})叫是(?!叫)`,
    right: "叫",
    because: "叫 needs no 是.",
  },
  {
    pattern: `^${PERSON}(叫什么名字|是谁|几岁|多大)吗(?=[？?。]?$)`,
    right: "$1$2",
    because: "A question with 什么, 谁 or 几 takes no 吗.",
  },
  {
    pattern: `^(.*?)([想要会能]?)见面${PERSON}${END}`,
    right: "$1$2和$3见面",
    because: "见面 takes no object: one meets 和 somebody.",
  },
  {
    pattern: `^(.*?)([想要会能]?)结婚${PERSON}${END}`,
    right: "$1$2和$3结婚",
    because: "结婚 takes no object: one marries 和 somebody.",
  },
  {
    pattern: `帮忙(?=${PERSON}|[一这那][个位])`,
    right: "帮",
    because: "帮忙 takes no object, 帮 does.",
  },
  {
    pattern: `充电(手机|电脑|相机)${END}`,
    right: "给$1充电",
    because: "充电 takes no object: one charges 给 something.",
  },
  {
    pattern: `道歉${PERSON}${END}`,
    right: "向$1道歉",
    because: "道歉 takes no object: one says sorry 向 somebody.",
  },
  {
    pattern: `毕业(大学|中学|高中)${END}`,
    right: "$1毕业",
    because: "毕业 takes no object: 大学毕业.",
  },
  {
    pattern: "(很|非常|不|最)?感兴趣(?!的|地|得|极|吗|呢|吧|啊|了)([\\u4e00-\\u9fa5]{1,6})(?=[，。！？]|$)",
    right: "对$2$1感兴趣",
    because: "One is interested 对 something: 对新闻感兴趣.",
  },
  {
    pattern: `^(.*?)([想要会能]?)打电话${PERSON}${END}`,
    right: "$1$2给$3打电话",
    because: "One calls 给 somebody: 给他打电话.",
  },
  {
    pattern: `^([^，。！？跟和与同比]{1,8})比(?![赛较如例])([^，。！？很非高大小好多贵冷热快远忙早长低]{1,6})(?:很|非常)(高|低|大|小|好|多|少|贵|便宜|冷|热|漂亮|快|慢|远|忙|早|长)${END}`,
    right: "$1比$2$3得多",
    because: "After 比 there is no 很. “Much” follows the word: 高得多.",
  },
  {
    pattern: "别很(?!快|多)",
    right: "别太",
    because: "Behind 别 it is 太, not 很.",
  },
  {
    pattern: "(?:很|非常|太|真)([^，。！？很非太真]{1,3})极了",
    right: "$1极了",
    because: "One of 很 and 极了 is enough.",
  },
  {
    pattern: "(又[^，。！？又]{1,4}又)(?:很|非常|太)",
    right: "$1",
    because: "又 … 又 … has no 很.",
  },
  {
    pattern: "毫无(?:没有|没|不)",
    right: "毫无",
    because: "毫无 says already that there is none.",
  },
  {
    pattern: "很(提高|增加|减少|下降|进步|改变|变化)了",
    right: "$1了很多",
    because: "很 stands before qualities. What has changed has 很多 behind it.",
  },
  {
    pattern: `(?<!得|不)很${END}`,
    right: "",
    because: "很 stands right before its word: 很好.",
  },
  {
    pattern: "不([进出上下回过看听买吃找做走说])得([来去见懂到起了完开])",
    right: "$1不$2",
    because: "What can't be done has 不 in the middle: 进不来, 看不见.",
  },
  {
    pattern: "([一两三四五六七八九十百几])个(年|天|岁|分钟|块钱)(?![轻级份头代才使])",
    right: "$1$2",
    because: "年, 天 and 岁 are counted without 个.",
  },
  {
    pattern:
      "([这那哪每])个(本(?=书|词典|小说|杂志)|只(?=猫|狗|鸟|羊|鸡)|张(?=桌|纸|照片|票|床)|件(?=衣服|事|毛衣)|条(?=鱼|路|裤子|裙子))",
    right: "$1$2",
    because: "One measure word is enough: 这本书.",
  },
  {
    pattern: "(书|[饺包馒桌椅裤裙杯盘筷房箱帽鞋盒瓶]子|馒头|衣服|苹果|面包|鸡蛋|手机|电脑|电影|照片)们",
    right: "$1",
    because: "Only people have 们.",
  },
  {
    pattern: "正在([^，。！？了]{1,6})了(?=[。！.!]?$)",
    right: "正在$1",
    because: "What is going on has no 了.",
  },
  {
    pattern: "非常很|很非常(?!规)",
    right: "非常",
    because: "One of 很 and 非常 is enough.",
  },
  {
    pattern: `(?<=^(?:我|他|她|今天|天气|这个))一点(儿?)(?=(?:冷|热|累|饿|贵)了?[。！.!]?$)`,
    right: "有点$1",
    because: "Before a quality it is 有点儿, after it 一点儿.",
  },
  {
    pattern: `^${PERSON}((?:去|回|来)(?:学校|家|北京|中国|公司|医院|商店|图书馆|饭店)|吃饭|看书|学习|工作|睡觉|上课)(昨天|今天|明天|早上|上午|下午|晚上)${END}`,
    right: "$1$3$2",
    because: "The time stands before what one does.",
  },
  {
    pattern: `^(明天|后天|明年)${PERSON}([去买看吃喝])了(学校|北京|中国|医院|商店|书|饭|电影|茶|衣服)${END}`,
    right: "$1$2$3$4",
    because: "了 tells what is done. What comes tomorrow has none.",
  },
  {
    pattern: `没(有?)([吃看买喝去写做])了(学校|北京|中国|医院|商店|书|饭|电影|茶|水|衣服|作业)${END}`,
    right: "没$1$2$3",
    because: "After 没 there is no 了.",
  },
  {
    pattern: `([一二三四五六七八九]?十[一二三四五六七八九]?)年老${END}`,
    right: "$1岁",
    because: "How old somebody is, is counted in 岁.",
  },
];

const FOUND = MISTAKES.map((mistake) => ({ ...mistake, pattern: new RegExp(mistake.pattern, "g") }));

/** `models`: sentences that are known to be right. Without `kindOf` the answer is not compared with their words. */
export function judgeOwnSentence(
  answer: string,
  models: readonly Line[],
  kindOf?: KindOf,
): SentenceJudgement {
  const right: SentenceJudgement = { judgement: "right", correction: answer, explanation: "" };
  if (models.some(({ tSimplified }) => isSameSentence(tSimplified.join(""), answer))) return right;
  let correction = answer;
  const reasons = new Set<string>();
  for (const { pattern, right: correct, because } of FOUND) {
    const corrected = correction.replace(pattern, correct);
    if (corrected !== correction) reasons.add(because);
    correction = corrected;
  }
  if (reasons.size > 0) return { judgement: "wrong", correction, explanation: [...reasons].join(" ") };
  const judged = kindOf && judgeBesideModels(answer, models, kindOf);
  return judged ?? { ...right, judgement: "unsure" };
}

const LONGEST_WORD = 6;
/** The longest words first: a sentence of one's own is made of those that the lesson's have, and of common ones. */
function cut(text: string, isWord: (word: string) => boolean): string[] {
  const words: string[] = [];
  for (let at = 0; at < text.length; at += words.at(-1)!.length) {
    let length = Math.min(LONGEST_WORD, text.length - at);
    while (length > 1 && !isWord(text.slice(at, at + length))) length--;
    words.push(text.slice(at, at + length));
  }
  return words;
}

const MEASURE = "Between a number and what is counted stands a measure word: 一件衣服.";
const TIME = "The time stands before what one does: 今天看书.";
/** They have no object, so what follows tells when. */
const ALONE = /^(?:上班|下班|上课|下课|睡觉|起床|回家|吃饭|工作|学习|休息|出发|游泳|跑步|停电|下雨|见面)$/;

/** What its words tell by themselves, as letters of partsOfSentence.ts. */
function flawIn(words: readonly string[], parts: string): string | undefined {
  const isUncounted = words.some(
    (word, at) =>
      /^[一两三四五六七八九十几]$/.test(word) &&
      /^(?:|[^qm])qn/.test(parts.slice(Math.max(0, at - 1))) &&
      words[at + 1]!.length > 1,
  );
  if (isUncounted) return MEASURE;
  const last = parts.search(/[tu]T*$/);
  const isLate = /v.*n$/.test(parts.slice(0, last)) || ALONE.test(words[last - 1] ?? "");
  return last > 0 && isLate && !/^(?:除夕|元旦|周末)$/.test(words[last]!) ? TIME : undefined;
}

function judgeBesideModels(
  answer: string,
  models: readonly Line[],
  kindOf: KindOf,
): SentenceJudgement | undefined {
  const known = new Set(models.flatMap(({ tSimplified }) => tSimplified));
  const names = new Set(
    models.flatMap(({ tSimplified, tPinyin }) =>
      tSimplified.filter((_, at) => /^\p{Lu}/u.test(tPinyin[at] ?? "")),
    ),
  );
  const words = cut(withoutMarks(answer), (word) => known.has(word) || isCommon(word));
  const parts = partsOf(words, kindOf, (word) => names.has(word));
  const found = (judgement: SentenceJudgement["judgement"], explanation = "") => ({
    judgement,
    correction: answer,
    explanation,
  });
  const lines = models.map((line) => clausesOf(line, kindOf));
  if (lines.some((clauses) => saysTheSame(clauses, words))) return found("right");

  const near = models.flatMap((line) => compared(line, words, parts) ?? []);
  const most = Math.max(...near.map(({ order }) => order.length));
  const reasons = near
    .filter(({ order }) => order.length === most)
    .map(({ line, order }) => {
      const clauses = clausesOf(line, kindOf);
      return saysTheSame(clauses, order) ? undefined : mistakeIn(clauses, order);
    });
  const [reason] = reasons;
  if (reason && !reasons.includes(undefined)) return found("wrong", explain(reason));
  const flaw = flawIn(words, parts);
  if (flaw) return found("wrong", flaw);

  const measures = new Set(
    lines.flat().flatMap(({ words: own }) => own.filter(({ part }) => part === "m").map(({ text }) => text)),
  );
  const essence = essenceOf(words, parts, measures);
  const isVaried = lines.some((clauses) => {
    const own = clauses.flatMap((clause) => clause.words);
    return (
      essence ===
      essenceOf(
        own.map(({ text }) => text),
        partsIn(own),
        measures,
      )
    );
  });
  return isVaried ? found("right") : undefined;
}

/** What both sentences say, each in its order. Undefined when they say too much else. */
function compared(model: Line, answer: readonly string[], parts: string) {
  // Whom they are about makes no difference.
  const [tSimplified, words] = [model.tSimplified, answer].map((all) =>
    all.map((word) => (isPerson(word) ? "我" : word)),
  ) as [string[], string[]];
  const own = tSimplified.filter((word) => !isPunctuation(word));
  const take = (from: string[], word: string) =>
    from.includes(word) && from.splice(from.indexOf(word), 1).length > 0;
  const missing = [...own];
  const isShared = words.map((word) => take(missing, word));
  const order = words.filter((_, at) => isShared[at]);
  const isFar = order.length < 3 || order.length < own.length / 2 || words.length - order.length > 2;
  // 司机 的 车: 的 belongs to somebody else than in the other sentence.
  const isOwn = words.some(
    (word, at) =>
      !isShared[at] && (own.includes(word) || words[at + 1] === "的" || !/[tTuLFgds]/.test(parts[at]!)),
  );
  if (isFar || isOwn) return undefined;
  const kept = [...tSimplified.keys()].filter((at) => !take(missing, tSimplified[at]!));
  return {
    order,
    line: {
      tSimplified: kept.map((at) => tSimplified[at]!),
      tPinyin: kept.map((at) => model.tPinyin[at] ?? ""),
    },
  };
}

/** Says little of its own: 他 也 很 忙 is as right as 他 很 忙. */
const LIGHT = /^(?:也|还|已经|一定|当然|真的|常|常常|经常|总是|一直|都|就)$/;
/** What is left when a sentence may be about anybody, any day and any number: that decides whether it is right. */
function essenceOf(words: readonly string[], parts: string, measures: ReadonlySet<string>): string {
  const verb = parts.search(/[vbBa]/);
  const isCounted = (at: number) => parts.slice(at, at + 2) === "qm" && measures.has(words[at + 1]!);
  const isTold = (!/[gx]/.test(parts) || words.includes("太")) && !words.includes("正在");
  const kept = words.map((word, at) => {
    const part = parts[at]!;
    const isLeft =
      (/[tTu]/.test(part) && at < verb) ||
      (part === "F" && word !== "吗") ||
      (part === "L" && at === words.length - 1 && isTold) ||
      (part === "d" && LIGHT.test(word) && /[vbBaoxpgd]/.test(parts[at + 1] ?? "")) ||
      isCounted(at) ||
      (at > 0 && isCounted(at - 1));
    return isLeft ? "" : part === "s" ? "我" : part === "g" ? "很" : word;
  });
  return kept
    .filter((word) => word !== "")
    .join(" ")
    .replace(/我(?: 的)? 我/g, "我")
    .replace(/^(?:因为 )?(?:我 的 )?(?:我 )?/, "");
}
