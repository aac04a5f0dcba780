/**
 * A clause taken apart: what people put around the verb, and its core. Chinese has one place for each of these things. What
 * stands elsewhere stays in the core, and no known sentence has it there.
 */

import type { Word } from "./clauses.ts";
import { ALSO_COUNTED, COUNTED, wordsThat } from "./lexicon.ts";
import { taggedText, wordPattern } from "./wordPatterns.ts";

const PRONOUN = "(?:我|你|您|他|她|它|我们|你们|他们|她们|它们|咱们|大家|谁)";
const TITLE = "(?:老师|先生|女士|小姐|医生|大夫|经理|校长|叔叔|阿姨|师傅|同学)";
/** 我, 我 的 老师, 那 个 人 的 妈妈. */
const PERSON = `(?:爸爸妈妈|爷爷奶奶|(?:这|那)位(?=[Bdgotvx])|(?:${PRONOUN}的?|(?:${PRONOUN}的?)?(?!${PRONOUN})s的)?(?:j|q+(?!人)m)?(?:(?:年轻|老|小|好)(?=s))?(?!${PRONOUN})(?:s(?=${TITLE}))?s(?:们|俩)?|${PRONOUN}俩?)`;
/** 我 公司 needs no 的, 我 的 书包 does. */
export const MINE = "(?:家|公司|学校|大学|班|楼|队|小区|老家|身体|体重|压力|性格|普通话|膝盖|肚子|头|手机)";
/** 奶奶 做 的 饺子. */
const MADE = "(?:tT*)?(?:买|做|写|画|送|洗|拍|唱|穿|戴|说)的";
const THING = `(?:${PERSON}${MADE}|tT*的|${PERSON}的|${PERSON}(?=${MINE}))?(?:(?!有的|有些)j|q+m|这|那)?(?:a的|a(?=n)|nl?的)*n+l*`;
/** What isn't among them is no place without 上 or 里: 在 桌子 上. */
export const PLACE = `(?=${THING}(?:[dgpvx]|$))(?:[Dajmnqs]*(?:家|公司|超市|中学|小学|学校|~大学|~院|~店|~馆|~园|~厅|~室|~房|~站|~场|~厂|~边|路口|门口|码头|农村|城里|家里|中国|北京|上海|国外|外地|外面|下面|这儿|这里|那儿|那里)|[Dajmnqs]*nl+)`;

/** In the order in which people say them. Each may be missing. */
const SLOTS = {
  joins: "(?:因为|所以|但是|可是|不过|而且|然后|如果|要是|虽然|请问)",
  timeFirst: "(?:tT*)+(?!的)",
  please: `(?:请(?=[bpsvx])|${PERSON}(?:让|叫|请)(?=s))`,
  who: `${PERSON}(?:(?:和|跟)${PERSON})?(?![Dlns]|${MADE})`,
  timeNext: "(?:tT*)+(?!的)",
  what: `${THING}(?=[^DlnZ])`,
  timeLast: "(?:tT*)+(?!的)",
  why: "(?:为什么|怎么(?=x|还|又|在))",
  suddenly: "(?:突然|忽然)",
  atLast: "终于",
  also: "也(?:tT*)*",
  all: "都",
  adverb: "(?:还|又|就|才|已经|一定|真的|当然|经常|常常|常|总是|可能|从来(?=不)|只(?=[bov])|先(?=[bv]))",
  denied: "x(?!(?:太|很)?a(?!v))",
  gladly: "(?:很|非常|最|特别)(?=喜欢|想|爱|会)",
  hardly: "太(?=喜欢|想|爱|会)",
  wish: "(?:想|要|会|能|可以|应该|必须|得|打算|准备|愿意|喜欢|爱)(?=[bdhoptv])",
  timeWished: "(?:tT*)+",
  going: "(?:正在|在(?=[ptv]))",
  beside: `(?:和|跟)${PERSON}(?=[bdpv])`,
  together: "(?:一起|一块儿)",
  where: `在${PLACE}(?=[pv])`,
  goes: `去(?:${PLACE})?(?=v)`,
} as const;
type Slot = keyof typeof SLOTS;
const FOUND = Object.entries(SLOTS).map(([slot, source]) => [slot, wordPattern(`^${source}`)] as const);

export interface SentenceFrame extends Readonly<Record<Slot, string>> {
  /** The verb and what belongs to it, with 我 for all people and without what may be said of everything. */
  readonly core: string;
  /** 了 or 过 right behind the verb. */
  readonly done: string;
  /** 了 at the end. */
  readonly now: string;
  /** 吗, 吧 and the like. */
  readonly end: string;
  /** How long or how often, behind 了: 三 年. */
  readonly long: string;
  /** What it is about, without whose and which it is: 小区 环境. */
  readonly about: string;
  /** The last of it: 环境. */
  readonly thing: string;
  /** How many or how much: 两 件, 一点儿. */
  readonly many: string;
}

/** Makes alike what differs only in whom it is about, and how somebody or something is. */
const ALIKE = (
  [
    [PERSON, "我/s "],
    [`我 的(?=[ajnqs])|我(?=${MINE})`, ""],
    [
      "(?:(?:很|非常|最|更)?a的|(?!颜色)~色 的|(?:新|大|小|旧|老|热|冰|白|黑|红|中国|北京|汉语|中文|英语))(?=(?!学习|工作|考试)n)",
      "",
    ],
    ["(?<!打|踢|上|下|过)(?:这个|那个|(?:这|那)(?:m(?!人)|些))(?=(?!学习|工作|考试)n)", ""],
    ["(?<=坐|等)(?:火车|地铁|出租车|高铁|公共汽车|飞机|船)", "公交车/n "],
    [`(?<=v在)(?:北京|上海|中国|东北|南方|北方|国外|外国|农村)$`, "北京/n "],
    [`^在${PLACE}$`, "在/b 这儿/n "],
    [`^离(?:${THING}|${PERSON})(?=[gx]*a$)`, "离/p "],
    ["(?:不太|不 太|不 很|不|很|真|非常|比较|特别|十分|最|更|挺)(?=a$|喜欢|感兴趣$)", "很/g "],
    [`有点儿(?=(?:${wordsThat("unwelcome")})$)`, "很/g "],
  ] as const
).map(([pattern, instead]) => [wordPattern(pattern), instead] as const);
/** 这 个 小区 的 环境 is about 小区 环境. */
const WHICH = wordPattern("[DajmqstT]|(?:买|做|写|画|送|洗|拍|唱|穿|戴|说)(?=的)|这|那|(?:中国|北京)(?=n)");

const LAST = wordPattern("n+l*$");
const LONG = wordPattern("(?<=v了)q+(?:年|天|次|小时|分钟|公斤|个 月|个 小时)(?=n?$)");

/** What everybody counts, and 一点儿 or 很多 of anything. */
const MEASURED = [...COUNTED, ...ALSO_COUNTED].map(
  ([measure, things]) => `${measure}(?=(?:a的|(?!颜色)~色 的|a)*(?:${things})$)`,
);
const MANY = wordPattern(
  `(?<=[bv]r*|给 我)(?:(?<!第)(?:(?:(?!这|那|每|哪|二)q)+|(?!个s))(?:${MEASURED.join("|")})|(?:一?点儿|一点儿|一些|很多|很 多)(?=n$)|一下(?=n?$))`,
);

const OVER = wordPattern("(?<=v)了$");
const DONE = wordPattern("(?<=[vb]r*)(?:了|过)(?![Pr]|$)(?!.*(?:v|b))");
/** 很 多 年 is as long as 几 年. */
const MANY_TIMES = /(?<!\S)(?:[很好]\/\S 多\/\S |[很好]多\/\S |好\/\S 几\/\S |好几\/\S )(?=[年天次]\/)/;
/** 一定 会 来 的 is a promise. */
const SURE = /(?<!\S)一定\/d 会\/o .*\/[vn] 的\/D $/;
const [NOW, END, TOO] = [wordPattern("了$"), wordPattern("F$"), wordPattern("太(?=a$)")];

/** `counted`: the things that the lesson counts, with their measure words. */
export function frameOf(clause: readonly Word[], measures: ReadonlyMap<string, string>): SentenceFrame {
  let rest = taggedText(clause).replace("没有/b ", "没/x 有/b ").replace(MANY_TIMES, "几/q ");
  const take = (pattern: RegExp) => {
    const [part = ""] = rest.match(pattern) ?? [];
    if (part) rest = rest.replace(pattern, "");
    return part;
  };
  const end = take(END);
  if (SURE.test(rest)) rest = rest.replace(/的\/D $/, "");
  let now = take(NOW);
  const slots = Object.fromEntries(FOUND.map(([slot, pattern]) => [slot, take(pattern)])) as Record<
    Slot,
    string
  >;
  // 太 贵 了 is very, and not since now.
  if (now && rest.match(TOO)) [rest, now] = [rest.replace(TOO, "很/g "), ""];
  const long = take(LONG);
  const done = take(DONE) || take(OVER);
  const many =
    [...measures]
      .map(([thing, measure]) => take(wordPattern(`(?<!a|g|第)(?!第)q+${measure}(?=(?:g?a的|a)*${thing})`)))
      .join("") || take(MANY);
  const core = ALIKE.reduce((text, [pattern, instead]) => text.replace(pattern, instead), rest);
  const about = slots.what.replace(WHICH, "");
  const [thing = ""] = slots.what.match(LAST) ?? [];
  return { ...slots, about, thing, end, now, done, long, many, core };
}
