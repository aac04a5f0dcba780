/**
 * What is left of a clause when all is taken away that people may say or leave unsaid. A clause with the core of a right one
 * is right too: 我 妹妹 每天 早上 都 想 喝 咖啡 as well as 我 喝 咖啡.
 */
import type { Word } from "./clauses.ts";
import { told, wordPattern } from "./wordPatterns.ts";

const WISHES = "(?:想|要|会|能|可以|应该|必须|得|打算|准备|愿意|需要|喜欢|爱|希望|决定|不想|不要|不会|不能)";
/** Nobody wants to feel or know something, and 没 doesn't deny it. */
const STATE = "(?:觉得|认识|知道|喜欢|希望|打算|以为|怕|快要|禁止|姓|是|叫)";
const FUTURE = "(?:明天|后天|明年|将来|以后)";
const PAST = "(?:昨天|前天|去年|昨晚|刚才)";
const OFTEN = "(?:每天|天天|经常|常|常常|总是|从来)";
/** What isn't among them is no place without 上 or 里: 在 桌子 上. */
const PLACE =
  "(?!的)(?:[Djnqs]*l|[Djlnqs]*(?:家|学校|大学|公司|医院|超市|商店|饭店|饭馆|公园|图书馆|教室|办公室|机场|路口|门口|中国|北京|上海|国外|外边|外面|下面|这儿|这里|那儿|那里))";
/** 饱 了 and 快要 下雨 了 are nothing without it. */
const HAPPENED = "(?<=[vr])(?<!~饱|喜欢|想|会|希望|怕)L(?![bpPr])|(?<!a|~饱|快要[^Z]*)L$";
const PRONOUN = "(?:我|你|您|他|她|它|我们|你们|他们|她们|它们|咱们|大家|谁)";

/** Behind what the sentence is about, the time and other adverbs. */
const BEFORE = "(?<=^[Danst]*|[dstTu])";

/**
 * What goes, or what takes its place, one after the other. What stands before the verb goes from there to the beginning: so it
 * stands where it may.
 */
const FREE: readonly (readonly [pattern: string, left: string])[] = [
  ["F+$", ""],
  ["^(?:请|因为|所以|虽然|k)+", ""],
  // Whom it is about, and who says so.
  [
    `(?:q(?:个|位)|这个|那个|${PRONOUN}的?|(?:${PRONOUN}的?)?s的)?a?(?!${PRONOUN})s(?:俩|们)?|${PRONOUN}俩?`,
    "我/s ",
  ],
  ["(?:我(?:和|跟|与))+我", "我/s "],
  ["我 家(?=有|的)", "我/s "],
  ["我(?:让|叫|请)(?=我)", ""],
  ["^我?(?:觉得|认为|听说|以为|说)(?=[jnqst])", ""],
  // Which things, and how many.
  ["我 的(?=[an])|我(?=公司|学校|大学|班|家|身体|体重|压力|性格)", ""],
  ["g?a的(?=n)|(?:大|小|新|旧|老)(?=n)", ""],
  ["q(?:家(?=公司|商店|饭店|饭馆|超市|医院)|台(?=电脑|电视|洗衣机))", ""],
  ["(?:这个|那个|这|那|中国|北京|汉语|中文|英语|工作|体育|音乐)(?=n)", ""],
  // How somebody or something is, and where.
  ["已经 很(?=aL)", ""],
  ["(?<!不)太(a)L?$|真? 是?(a|好)极了$", "很/g $1$2"],
  ["(?:真|非常|比较|特别|十分|最|更|不太|不 太?)(?=a|感兴趣|喜欢|想)", "很/g "],
  ["很(?=喜欢|想)", ""],
  [`在${PLACE}$`, "在/b 这儿/n "],
  [`^${PLACE}(?=有|禁止)`, "这儿/n "],
  ["^[Djlnqs]+离[Djlnqs]+", "离/p "],
  // How long it was done.
  [HAPPENED, ""],
  ["(?<=v)(?:q(?:次|遍|年|天|公斤|小时|分钟)多?|一下|一点儿?)(?=n|$)", ""],
  // Where, with whom and how gladly somebody does it.
  [`在${PLACE}(?=[pv])`, ""],
  ["去n(?=v)|(?<=[nv])去(?=v)", ""],
  [`${BEFORE}(?:一起|一块儿|自己|正在|在)(?=[bpv])`, ""],
  ["(?:和|跟)我(?=[bv])", ""],
  [`${BEFORE}(?:经常|常|常常|总是)(?=[bpv])`, ""],
  ["从来(?:不|没|没有)(v)过?", "从来不/d $1"],
  [`${BEFORE}(?:没|没有|别)(?=(?!${STATE})[pv])`, ""],
  [`${BEFORE}不(?=(?!~到|~见|~完|~懂|快要|禁止)[bpv])(?![^Z]*w)`, ""],
  [`${BEFORE}不?${WISHES}(?=(?!${STATE})[bpv])|(?<=s)想(?=t)`, ""],
  [`${BEFORE}(?:也|还|又|已经|一定|当然|真的|一直|都|(?<!一[^Z]*)就)+(?=[Babdgopvx])`, ""],
  ["(?<=^[Dajmnq]*n)(?:tT*)+(?=[abgvx])", ""],
  ["^(?:[jmq]*tT*)*我?(?:[jmq]*tT*)*(?:(?!因为|怎么)u我?)*(?=.)(?!的)", ""],
];
const FREELY = FREE.map(([pattern, left]) => [wordPattern(pattern), left] as const);

const has = (source: string) => {
  const pattern = wordPattern(source);
  return (text: string) => text.search(pattern) >= 0;
};
const DENIED = "(?:没|没有)(?=[pv])";
const REFUSED = "不(?=[bpv])";
const WISHED = `${WISHES}(?=[bptv])`;
/** Isn't done yet, or is done again and again: then it has no 了. */
const isOpen = has(`${DENIED}|${REFUSED}|别|请|正在|在(?=v)|${WISHED}|${OFTEN}|每|${FUTURE}`);
const isPast = has(PAST);
const isAhead = has(FUTURE);
const isDenied = has(DENIED);
const isRefused = has(REFUSED);
/** 昨天 很 忙 needs no 了, 昨天 买 面包 does. */
const isState = has(`[BCEa]|在|没|没有|有|${WISHED}`);
const hasHappened = has(HAPPENED);

const DAY = `(?:${PAST}|${FUTURE}|今天|每天)`;
/** 我 都, 昨天 明天, 已经 without 了: each may stand there, but not with the other. */
const isOdd = has(
  [
    `(?<!每[^Z]*|和|跟)(?:我|你|您|他|她|它)(?:tT*)*(?:都|一起)`,
    `${DAY}[^Z]*${DAY}`,
    `${FUTURE}[^Z]*g`,
    "已经(?![^Z]*[CL])",
    "又(?![^Z]*(?:L|没|不))",
    `(?:不|已经|${WISHES}|${OFTEN}[^Z]*)(?:正在|在(?=v))`,
    "^的|在 在|了 了",
  ].join("|"),
);

/** What comes tomorrow has no 了, and what was done yesterday has one. */
function isTimely(model: string, answer: string) {
  if (isOdd(answer) && !isOdd(model)) return false;
  if (isAhead(answer) ? isDenied(answer) : isPast(answer) && isRefused(answer)) return false;
  if (hasHappened(answer)) return !isOpen(answer);
  return isOpen(answer) || (!hasHappened(model) && !isDenied(model) && (!isPast(answer) || isState(answer)));
}

/** Not any more: 我 不 去 了. And 会 来 的 is a promise. */
const NO_MORE = wordPattern("(?<=(?:不|不会|不想|不要|不能)[^Z]*)L(?=F*$)|(?<=会[^Z]*)的(?=F*$)");
/** 面包 和 牛奶: either may be the one that is known. */
const AND_MORE = [wordPattern("n(?:和|跟)(?=(?:qm)?n)"), wordPattern("(?<=n)(?:和|跟)(?:qm)?n")];

/** `measures`: those with which the lesson counts these things. */
function coreOf(text: string, measures: readonly string[]): string {
  const counted = wordPattern(`(?<!a)(?!第m)q+(?:${measures.join("|")})(?=[ns]|a的?n|ga的)`);
  const core = measures.length > 0 ? text.replace(counted, "") : text;
  return FREELY.reduce((left, [pattern, instead]) => left.replace(pattern, instead), core);
}
const wordsOf = (core: string) => core.replace(/\/\w /g, "");

export function hasCoreOf(model: readonly Word[], answer: readonly Word[], measures: readonly string[]) {
  const known = told(model);
  const own = told(answer).replace(NO_MORE, "");
  const ways = [own, ...AND_MORE.map((more) => own.replace(more, ""))];
  const core = wordsOf(coreOf(known, measures));
  return isTimely(known, own) && ways.some((way) => wordsOf(coreOf(way, measures)) === core);
}

const ALONE = "上班|下班|上课|下课|睡觉|起床|回家|吃饭|工作|学习|休息|出发|游泳|跑步|停电|下雨|生病|出去";
const isComplete = has(`^(?:n*(?:v得)?很a|n+a(?=L)|在 这儿|v不r|n?是[ns]的?|(?:有|没|没有)n|${ALONE})L?$`);
const isOneVerb = has("^v$");
const isWished = has(`${WISHED}|别|吧`);
/** So short and simple that it is right, whatever it is about: 天气 很 好, 我 不 想 去. */
export function isPlain(clause: readonly Word[]) {
  const text = told(clause).replace(NO_MORE, "");
  const core = coreOf(text, []);
  return isComplete(core) || (isOneVerb(core) && isWished(text));
}
