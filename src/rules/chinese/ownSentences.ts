/**
 * Judges a sentence that a learner has made up. Right is what the lesson knows. Wrong is only what is never right in
 * Chinese, whatever it is meant to say. Of everything else no rule can tell.
 */
export interface SentenceJudgement {
  readonly judgement: "right" | "wrong" | "unsure";
  /** The sentence without its mistakes. */
  readonly correction: string;
  /** A sentence for each of them, with its Chinese in the learner's script. */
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
    pattern: `帮忙${PERSON}${END}`,
    right: "帮$1",
    because: "帮忙 takes no object, 帮 does.",
  },
  {
    pattern: `^(.*?)([想要会能]?)打电话${PERSON}${END}`,
    right: "$1$2给$3打电话",
    because: "One calls 给 somebody: 给他打电话.",
  },
  {
    pattern: `^(我|你|他|她|它|今天|这个|那个|哥哥|姐姐|弟弟|妹妹)比(?![赛较如例])([^，。！？很高大小好多贵冷热快远忙早长]{1,6})很(高|大|小|好|多|贵|冷|热|漂亮|快|远|忙|早|长)${END}`,
    right: "$1比$2$3得多",
    because: "After 比 there is no 很. “Much” follows the word: 高得多.",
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

/**
 * `models`: the sentences that are known to be right. `inScript` writes simplified text as the learner does; the
 * answer and the models are in that script already.
 */
export function judgeOwnSentence(
  answer: string,
  models: readonly string[],
  inScript: (simplified: string) => string = (text) => text,
): SentenceJudgement {
  if (models.some((model) => isSameSentence(model, answer)))
    return { judgement: "right", correction: answer, explanation: "" };
  let correction = answer;
  const reasons = new Set<string>();
  for (const { pattern, right, because } of MISTAKES) {
    const corrected = correction.replace(new RegExp(eachIn(inScript, pattern), "g"), eachIn(inScript, right));
    if (corrected !== correction) reasons.add(eachIn(inScript, because));
    correction = corrected;
  }
  return {
    judgement: reasons.size > 0 ? "wrong" : "unsure",
    correction,
    explanation: [...reasons].join(" "),
  };
}

/** Character by character, so that the signs of a pattern stay. */
const eachIn = (inScript: (simplified: string) => string, text: string) =>
  text.replace(/\p{Script=Han}/gu, inScript);
