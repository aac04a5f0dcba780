/**
 * Judges the order of a Chinese sentence by rules. Chinese order is strict, so most orders are either one of the
 * few known freedoms or break a bond between two words. What is neither stays without a judgement.
 */
import { isPunctuation, withoutMarks } from "./chineseText.ts";

type OrderJudgement = "right" | "wrong" | "unsure";

/** A sentence without its punctuation. Clauses are the places where it had some. */
interface Order {
  readonly words: readonly string[];
  /** For each word the clause that it stands in. */
  readonly clauses: readonly number[];
}

/** The words of a line and their clauses, in the learner's script. */
export function orderOf(line: readonly string[], inScript = (word: string) => word): Order {
  const words: string[] = [];
  const clauses: number[] = [];
  let clause = 0;
  for (const piece of line) {
    if (isPunctuation(piece)) clause++;
    else {
      words.push(withoutMarks(inScript(piece)));
      clauses.push(clause);
    }
  }
  return { words, clauses };
}

const list = (words: string) => new Set(words.split(" "));

/** Stand before the subject or right after it. */
const TIMES = list(
  "白天 今天 明天 昨天 后天 前天 今年 明年 去年 现在 刚才 早上 上午 中午 下午 晚上 早晨 夜里 周末 最近 平时 有时 有时候 " +
    "后来 将来 从前 每天 每年 每周 星期一 星期二 星期三 星期四 星期五 星期六 星期天 星期日 春天 夏天 秋天 冬天 当然 其实 " +
    "也许 可能 大概 突然 忽然 原来 本来 平常 目前 如今 当时 昨晚 今晚 因为 虽然 如果 要是 为什么",
);
const SUBJECTS = list("我 你 您 他 她 它 我们 你们 他们 她们 它们 咱们 大家");
const PEOPLE = list(
  "妈妈 爸爸 哥哥 姐姐 弟弟 妹妹 爷爷 奶奶 叔叔 阿姨 老师 先生 女士 朋友 同学 医生 小朋友 孩子 儿子 女儿",
);
const isSubject = (word: string) => SUBJECTS.has(word) || PEOPLE.has(word);

/** "A and B" means the same as "B and A". */
const AND = list("和 跟 与 或者 还是");

/** Says that two people do the same. */
const TOGETHER = list("都 一起 也");

/** End a sentence or a clause, and nothing else. */
const FINAL = list("吗 呢 吧 啊 呀 嘛 啦");
/** Belong to the word before them. */
const BOUND_BACK = list("的 地 得 了 过 着 们 里 时 时候");
/** Belong to the word after them. */
const BOUND_ON = list(
  "是 叫 姓 不 没 没有 别 很 太 真 最 更 非常 特别 比较 都 也 就 才 还 又 再 已经 正在 一起 第 这 那 每 几 半 " +
    "在 从 给 对 把 被 向 往 为 比 请 想 要 会 能 可以 应该 必须 得 正 经常 常常 总是 一直 马上 刚 一定 那么 这么 多么",
);
/** Begin their clause. */
const OPENING = list("但是 可是 但 不过 所以 而且 然后 那");
/** Stand before what they describe; behind it they would say something about it. */
const DESCRIBING = list("这个 那个 这些 那些 有些 很多 什么 多少 新 老 小 大 红 白 黑");
/** What asks stands where the answer would. */
const ASKING = list("什么 谁 哪儿 哪里 多少 几");
/** Only people and animals do this, so the word before it says who. */
const DONE_BY_SOMEONE = list(
  "说 问 告诉 觉得 知道 喜欢 爱 想 看见 听见 听 认识 记得 忘 吃 喝 买 找 学 学习 教 送 帮 等 给 去 有",
);
const VERBS = new Set([
  ...DONE_BY_SOMEONE,
  ...list(
    "看 写 读 做 用 穿 玩 坐 走 来 回 回来 回家 出来 进 打开 准备 打电话 做饭 唱歌 唱 跑步 跑 睡觉 起床 上班 下班 工作 住 开 拿 画 " +
      "洗 卖 踢 打 休息 旅游 说话 上课",
  ),
]);

const NUMBER = /^[零一二两三四五六七八九十百千万]+$/;
const isBoundOn = (word: string) => BOUND_ON.has(word) || NUMBER.test(word);
/** A sentence can't end with them. */
const UNFINISHED = list("是 叫 姓 有 在 和 跟 与 把 被 从 给 对");

/** How often one word follows the other. */
const countPair = (words: readonly string[], one: string, other: string) =>
  words.filter((word, place) => word === one && words[place + 1] === other).length;

/** Two neighbours changed places, which makes nonsense or says something else. */
function isFixed(one: string, other: string, answer: readonly string[]): boolean {
  if (AND.has(one) || AND.has(other) || TIMES.has(other)) return false;
  if (OPENING.has(one) || DESCRIBING.has(one) || (isSubject(one) && !isSubject(other) && other !== "怎么"))
    return true;
  if (VERBS.has(other)) return DONE_BY_SOMEONE.has(other) || ASKING.has(one) || TIMES.has(one);
  if (!VERBS.has(one)) return false;
  if (isSubject(other) || ASKING.has(other)) return true;
  // What is spoken of may come first, as in 牛奶我喝, but not between the two: 我牛奶喝.
  const place = answer.findIndex((word, at) => word === other && answer[at + 1] === one);
  return isSubject(answer[place - 1] ?? "");
}

type Clause = readonly string[];

function clausesOf({ words, clauses }: Order): Clause[] {
  const starts = words.flatMap((_, place) => (clauses[place] === clauses[place - 1] ? [] : [place]));
  return starts.map((start, at) => words.slice(start, starts[at + 1]));
}

/** How many words from `start` on are of one kind. */
function countFrom(words: Clause, start: number, isOne: (word: string) => boolean) {
  const end = words.findIndex((word, place) => place >= start && !isOne(word));
  return (end < 0 ? words.length : end) - start;
}

/**
 * Time stands before who does something or right behind, at the beginning of a clause: 今天 我妈妈, 我妈妈 今天. Never
 * between 你 and what belongs to 你.
 */
function withTimeMoved(clause: Clause): Clause[] {
  const isTime = (word: string) => TIMES.has(word);
  const early = countFrom(clause, 0, isTime);
  const people = countFrom(clause, early, isSubject);
  const late = countFrom(clause, early + people, isTime);
  const rest = clause.slice(early + people + late);
  if (people === 0 || early + late === 0 || rest[0] === "的" || AND.has(rest[0] ?? "")) return [clause];
  const times = [...clause.slice(0, early), ...clause.slice(early + people, early + people + late)];
  const who = clause.slice(early, early + people);
  return [...times, ""].map((_, before) => [
    ...times.slice(0, before),
    ...who,
    ...times.slice(before),
    ...rest,
  ]);
}

/**
 * "Tea and coffee" are "coffee and tea" where they end a clause behind their verb, people where they do something
 * together. 我 跟 老师 学 is not 老师 跟 我 学.
 */
function withPairsSwapped(clause: Clause): Clause[] {
  const at = clause.findIndex((word) => AND.has(word));
  const [before = "", one, other, after] = [-2, -1, 1, 2].map((away) => clause[at + away]);
  if (at < 1 || one === undefined || other === undefined) return [clause];
  const isObject = VERBS.has(before) && after === undefined && !VERBS.has(one) && !VERBS.has(other);
  const areTogether = at === 1 && isSubject(one) && isSubject(other) && TOGETHER.has(after ?? "");
  return isObject || areTogether ? [clause, clause.with(at - 1, other).with(at + 1, one)] : [clause];
}

/** Every clause has its words in an order that is as right as the known one. */
function isSame(clauses: readonly Clause[], answer: readonly string[]): boolean {
  let at = 0;
  return clauses.every((clause) => {
    const own = answer.slice(at, (at += clause.length)).join(" ");
    return withTimeMoved(clause)
      .flatMap(withPairsSwapped)
      .some((way) => way.join(" ") === own);
  });
}

/** Someone who is called can be named first or last: 妈妈，再见！ */
function withCallMoved(clauses: readonly Clause[]): readonly Clause[] | undefined {
  const isCall = (clause: Clause = []) => clause.length === 1 && PEOPLE.has(clause[0]!);
  if (clauses.length < 2) return undefined;
  if (isCall(clauses[0])) return [...clauses.slice(1), clauses[0]!];
  return isCall(clauses.at(-1)) ? [clauses.at(-1)!, ...clauses.slice(0, -1)] : undefined;
}

/**
 * A word of another clause stands in the middle of the words of one, as in 我你好去北京. Those that come twice may be
 * either.
 */
function isInterrupted({ words, clauses }: Order, answer: readonly string[]): boolean {
  const clauseOf = (word: string | undefined) => {
    const place = words.indexOf(word ?? "");
    return place < 0 || words.lastIndexOf(word!) !== place ? undefined : clauses[place];
  };
  return answer.some((word, place) => {
    const [before, own, after] = [answer[place - 1], word, answer[place + 1]].map(clauseOf);
    return (
      own !== undefined && before !== undefined && before === after && before !== own && !TIMES.has(word)
    );
  });
}

export function judgeByWordOrder(model: Order, answer: readonly string[]): OrderJudgement {
  const { words, clauses } = model;
  const inClauses = clausesOf(model);
  const called = withCallMoved(inClauses);
  if (isSame(inClauses, answer) || (called && isSame(called, answer))) return "right";

  const [end, usualEnd] = [answer.at(-1)!, words.at(-1)!];
  if (UNFINISHED.has(end) && !UNFINISHED.has(usualEnd)) return "wrong";
  for (const [place, word] of words.entries()) {
    const next = words[place + 1];
    const endsClause = next === undefined || clauses[place] !== clauses[place + 1];
    if (endsClause) {
      if (FINAL.has(word) && next === undefined && answer.at(-1) !== word) return "wrong";
      continue;
    }
    const isBound = isBoundOn(word) || BOUND_BACK.has(next) || FINAL.has(next);
    const isApart = countPair(answer, word, next) < countPair(words, word, next);
    if (!isApart) continue;
    if (isBound && !TIMES.has(next)) return "wrong";
    const isSwapped = countPair(answer, next, word) > countPair(words, next, word);
    if (isSwapped && isFixed(word, next, answer)) return "wrong";
  }
  if (isInterrupted(model, answer)) return "wrong";
  // 我喜欢你 is not 你喜欢我.
  const people = (of: readonly string[]) => of.filter(isSubject).join(" ");
  if (!words.some((word) => AND.has(word)) && people(words) !== people(answer)) return "wrong";
  return "unsure";
}

/** No sentence that somebody learns needs a hundredth of it; a text made of 一, 一一 and 一一一 would take for ever. */
const MOST_TRIES = 1000;

/**
 * Cuts an answer into the words of the sentence, each used once. Undefined when it is made of something else, or when
 * its words are so much alike that nobody can tell.
 */
export function cutIntoWords(answer: string, words: readonly string[]): string[] | undefined {
  if (answer.length !== words.join("").length) return undefined;
  let tries = MOST_TRIES;
  /** Leads nowhere: the same words are left at the same place. */
  const failed = new Set<string>();
  function cut(rest: string, left: readonly string[]): string[] | undefined {
    if (rest === "") return [];
    const way = left.toSorted().join(" ");
    if (failed.has(way) || tries-- <= 0) return undefined;
    for (const word of new Set(left)) {
      if (!rest.startsWith(word)) continue;
      const found = cut(rest.slice(word.length), left.toSpliced(left.indexOf(word), 1));
      if (found) return [word, ...found];
    }
    failed.add(way);
    return undefined;
  }
  return cut(
    answer,
    words.filter((word) => word !== ""),
  );
}
