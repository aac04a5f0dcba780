/**
 * A clause taken apart: what people put around the verb, and its core. Chinese has one place for each of these things. What
 * stands elsewhere stays in the core, and no known sentence has it there.
 */
import type { Word } from "./clauses.ts";
import { told, wordPattern } from "./wordPatterns.ts";

const PRONOUN = "(?:我|你|您|他|她|它|我们|你们|他们|她们|它们|咱们|大家|谁)";
/** 我, 我 的 老师, 那 个 人 的 妈妈. */
const PERSON = `(?:(?:${PRONOUN}的?|(?:${PRONOUN}的?)?(?!${PRONOUN})s的)?(?:j|q+m)?(?!${PRONOUN})s(?:们|俩)?|${PRONOUN}俩?)`;
/** 我 公司 needs no 的, 我 的 书包 does. */
const MINE = "(?:家|公司|学校|大学|班|楼|队|身体|体重|压力|性格)";
const THING = `(?:${PERSON}的|${PERSON}(?=${MINE}))?(?:(?!有的|有些)j|q+m|这|那)?(?:a的|a(?=n)|n的)*n+l*`;
/** What isn't among them is no place without 上 or 里: 在 桌子 上. */
const PLACE = `(?=${THING}(?:[dgpvx]|$))(?:[Dajmnqs]*(?:家|学校|大学|公司|医院|超市|商店|饭店|饭馆|公园|图书馆|教室|办公室|机场|路口|门口|中国|北京|上海|国外|外边|外面|下面|这儿|这里|那儿|那里)|[Dajmnqs]*nl+)`;

/** In the order in which people say them. Each may be missing. */
const SLOTS = {
  joins: "(?:因为|所以|但是|可是|不过)",
  timeFirst: "(?:tT*)+",
  who: `${PERSON}(?:(?:和|跟)${PERSON})?(?![Dlns])`,
  timeNext: "(?:tT*)+",
  what: `${THING}(?=[^DlnZ])`,
  timeLast: "(?:tT*)+",
  why: "为什么",
  also: "也",
  all: "都",
  adverb: "(?:还|又|就|才|已经|一定|真的|当然|经常|常常|常|总是)",
  denied: "x(?!(?:太|很)?a)",
  gladly: "(?:很|非常|最|特别)(?=喜欢|想|爱)",
  wish: "(?:想|要|会|能|可以|应该|必须|得|打算|准备|愿意|喜欢|爱)(?=[bdoptv])",
  going: "(?:正在|在(?=[ptv]))",
  beside: `(?:和|跟)${PERSON}(?=[bdpv])`,
  together: "(?:一起|一块儿)",
  where: `在${PLACE}(?=[pv])`,
  goes: `去${PLACE}(?=v)`,
} as const;
type Slot = keyof typeof SLOTS;
const FOUND = Object.entries(SLOTS).map(([slot, source]) => [slot, wordPattern(`^${source}`)] as const);

export interface Frame extends Readonly<Record<Slot, string>> {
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
  /** How many, where the lesson counts the same things: 两 件. */
  readonly many: string;
}

/** Makes alike what differs only in whom it is about, and how somebody or something is. */
const ALIKE = (
  [
    [PERSON, "我/s "],
    [`我 的(?=[ajnq])|我(?=${MINE})`, ""],
    ["(?:(?:很|非常|最|更)?a的|(?:新|大|小|旧|老|中国|北京|汉语|中文|英语))(?=n)", ""],
    [`^在${PLACE}$`, "在/b 这儿/n "],
    [`^离(?:${THING}|${PERSON})(?=[gx]+a$)`, "离/p "],
    ["(?:不太|不 太|不 很|不|很|真|非常|比较|特别|十分|最|更|挺|有点儿)(?=a$|喜欢|感兴趣$)", "很/g "],
  ] as const
).map(([pattern, instead]) => [wordPattern(pattern), instead] as const);
/** 这 个 小区 的 环境 is about 小区 环境. */
const WHICH = wordPattern("[Dajmqs]|这|那|(?:中国|北京)(?=n)");

const LONG = wordPattern("(?<=v了)q+(?:年|天|次|小时|分钟|公斤|个 月|个 小时)(?=n?$)");

const OVER = wordPattern("(?<=v)了$");
const DONE = wordPattern("(?<=[vb]r*)(?:了|过)(?![Pr]|$)(?!.*(?:v|b))");
const [NOW, END, TOO] = [wordPattern("了$"), wordPattern("F$"), wordPattern("太(?=a$)")];

/** `counted`: the things that the lesson counts, with their measure words. */
export function frameOf(clause: readonly Word[], counted: ReadonlyMap<string, string>): Frame {
  let rest = told(clause).replace("没有/b ", "没/x 有/b ");
  const take = (pattern: RegExp) => {
    const [found = ""] = rest.match(pattern) ?? [];
    if (found) rest = rest.replace(pattern, "");
    return found;
  };
  const end = take(END);
  let now = take(NOW);
  const slots = Object.fromEntries(FOUND.map(([slot, pattern]) => [slot, take(pattern)])) as Record<
    Slot,
    string
  >;
  // 太 贵 了 is very, and not since now.
  if (now && rest.match(TOO)) [rest, now] = [rest.replace(TOO, "很/g "), ""];
  const long = take(LONG);
  const done = take(DONE) || take(OVER);
  const many = [...counted]
    .map(([thing, measure]) => take(wordPattern(`(?<!a|g|第)(?!第)q+${measure}(?=(?:g?a的|a)*${thing})`)))
    .join("");
  const core = ALIKE.reduce((text, [pattern, instead]) => text.replace(pattern, instead), rest);
  return { ...slots, about: slots.what.replace(WHICH, ""), end, now, done, long, many, core };
}
