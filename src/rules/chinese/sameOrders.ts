/** Orders that are as right as the known one, whatever the sentence says. What holds only in one stands in its lesson. */

import { type Clause, partsIn, textOf, type Word } from "./clauses.ts";
import { inOtherHalf } from "./halves.ts";

type Words = readonly Word[];
const has = (words: Words | undefined, pattern: RegExp) =>
  words?.some(({ text }) => pattern.test(text)) ?? false;
const begins = (words: Words | undefined, pattern: RegExp) => has(words?.slice(0, 1), pattern);
const ends = (words: Words | undefined, pattern: RegExp) => has(words?.slice(-1), pattern);

const POINTED = "(?:j|qm?)?";
const THING = "a?[snw]+l*";
/** Somebody or something: 小林, 那 封 信, 我 的 老师. */
const WHO = `(?:(?:n+l*(?=q))?${POINTED}(?:g?a*[snw]*l?D${POINTED})*${THING}(?:h${POINTED}${THING})?(?![snwjlhDmq]))`;
/** One that was spoken of: 那 封 信, 我 的 信. */
const WHAT = "(?:(?:j|qm|s+D|s(?=n))(?:[an]+D|s+D)*a?(?:n+(?![nD])|s(?![sD])))";
const WHEN = "(?:tT*|u)(?![TD])";
const REST = "(?:[vbBaodgxpyutke].*)";

/** 他 因为 很 忙, but not 他 的 家 因为 很 远. */
const JOINING = /^(?:因为|如果|虽然|要是|既然|尽管|假如|万一|即使|只要|若是)$/;
/** Whoever isn't known yet comes behind the time: 一天 一 个 男孩儿. */
const isNew = (who: Words | undefined) => begins(who, /^(?:[一二两三四五六七八九十几]|有的|有些)$/);
/** They begin what they are about: 然后 他 去, 您 尽管 放心. */
const STAYING = /^(?:然后|接着|尽管)$/;
/** 下班 的 时候 突然 下雨 了 and not the other way round. */
const SUDDEN = /^(?:突然|忽然|顿时|渐渐|终于|一下子)$/;
function movesRound(when: Words = [], who: Words = [], rest: Words = []) {
  const isNext = has(when, /^次$/) && !/s/.test(partsIn(who));
  const isAsked = has(when, /几/) && !has(when, /^[前后]$/);
  const isAnybody = has(who, /^谁$/) && begins(rest, /^[都也]$/);
  if (has(when, STAYING) || begins(rest, STAYING)) return false;
  return !isNew(who) && !isNext && !isAsked && !isAnybody && !(has(when, JOINING) && who.length > 1);
}

const KNOWING = /^(?:认识|认得|知道|记得|喜欢|懂|明白|听说|见过|看见|听见|收到)$/;
/** It can be spoken of first: something has come of it, or it is known and liked. */
function comesFirst(done: Words = [], what: Words = [], end: Words = []) {
  const isOld = begins(what, /^[这那]/) || /^.[Dn]/.test(partsIn(what));
  const isSettled =
    /[LC]$/.test(partsIn(done)) || has(end, /^了$/) || has(done, /^没有?$/) || ends(done, KNOWING);
  return isOld && isSettled && !has(done, /^(?:只是?|最好|就|才|都)$/);
}

const isGiven = (to: Words | undefined, what: Words | undefined) =>
  ends(to?.slice(0, 1), /^给$/) && begins(what, /^(?:打|打电话|写|写信|寄|发|回)$/);
/** What one is used to, begins or decides isn't done by that: 我 习惯 用 筷子 了. */
const BEFORE_DEEDS =
  /^(?:习惯|开始|决定|打算|同意|答应|拒绝|愿意|希望|学会|敢|懂得|知道|觉得|以为|可以|让|请|叫|准备)$/;
/** 了 may stand behind the verb or at the end. */
const hasHappened = (done: Words | undefined, what: Words | undefined) =>
  !isNew(what) &&
  // 吃 了 饭， 我 再 睡: without anybody it may only lead to what comes next.
  /[snw]/.test(partsIn(done ?? [])) &&
  !has(done, /^(?:就|才|只|还|也|不但|没|没有|别|在|死)$/) &&
  !has(done, BEFORE_DEEDS) &&
  !ends(done, /^(?:是|要|想|会|有)$/);
const MINE = "(?:sD|s(?=n)|j|qm)?[sn]+l?";

/** A clause in pieces, the order in which they say the same, and when they do. */
type Move = readonly [pieces: RegExp, order: readonly number[], holds?: (...pieces: Words[]) => boolean];

const MOVES: readonly Move[] = [
  // 明天 我 去, 我 明天 去.
  [
    new RegExp(`^([ki]*(?:${WHEN})*)(${WHEN})(${WHO})(${REST})$`),
    [0, 2, 1, 3],
    (_, when, who, rest) => movesRound(when, who, rest),
  ],
  [
    new RegExp(`^([ki]*(?:${WHEN})*)(${WHO})(${WHEN})(${REST})$`),
    [0, 2, 1, 3],
    (_, who, when, rest) => movesRound(when, who, rest),
  ],
  // 中午 我 和 同事 一起 吃饭, 我 中午 和 同事 一起 吃饭.
  [/^([ki]*)(tT*)(s)(h.+)$/, [0, 2, 1, 3], (_, _when, _who, rest) => has(rest, /^一(?:起|块儿)$/)],
  // 他 今年 四十五 岁.
  [new RegExp(`^([ki]*)(s)(${WHEN})([nq].*)$`), [0, 2, 1, 3]],
  [new RegExp(`^([ki]*)(${WHEN})(s)(q.*)$`), [0, 2, 1, 3]],
  // 如果 明天 下雨, 明天 如果 下雨.
  [/^([ki]*)(u)(tT*(?![TD])|u)(.+)$/, [0, 2, 1, 3], (_, said) => !has(said, /^怎么$/)],
  [/^([ki]*)(tT*)(u)(.+)$/, [0, 2, 1, 3], (_, _when, said) => !has(said, SUDDEN) && !has(said, STAYING)],
  // 我 认识 这 位 太太, 这 位 太太 我 认识.
  [
    new RegExp(`^([ki]*(?:${WHEN})*)(s+(?:${WHEN})*)([doxX]*v[rLC]*)(${WHAT})([LF]*)$`),
    [0, 3, 1, 2, 4],
    (_, _who, done, what, end) => comesFirst(done, what, end),
  ],
  [
    new RegExp(`^([ki]*)(${WHAT})(s+)((?:${WHEN})*[doxX]*v[rLC]*)([LF]*)$`),
    [0, 2, 3, 1, 4],
    (_, what, _who, done, end) => comesFirst(done, what, end),
  ],
  // 给 家里 打 个 电话, 打 个 电话 给 家里.
  [/^(.*)(p[sn]+)(v(?:q?m)?n?)(F?)$/, [0, 2, 1, 3], (_, to, what) => isGiven(to, what)],
  [
    /^(.*)(v(?:q?m)?n|v)([pP][sn]+)(F?)$/,
    [0, 2, 1, 3],
    (_, what = [], to) => isGiven(to, what) && textOf(what).length > 1,
  ],
  // 住 在 那里, 在 那里 住.
  [/^(.*)(v)(P[snwl]+)(F?)$/, [0, 2, 1, 3], (_, live, where) => has(live, /^住$/) && begins(where, /^在$/)],
  // 收到 了 信, 收到 信 了.
  [
    new RegExp(`^([^xgopB]*(?:[vb]r*|P))(L)(${MINE})$`),
    [0, 2, 1],
    (done, _, what) => hasHappened(done, what),
  ],
  [new RegExp(`^([^xgopB]*(?:[vb]r*|P))(${MINE})(L)$`), [0, 2, 1], hasHappened],
  // 茶 和 咖啡, 咖啡 和 茶.
  [/^(.*[vbBpoC])([snvi])(h)([snvi])([LF]*)$/, [0, 3, 2, 1, 4]],
  [/^(.*[vbBpoCs])(qma?n)(h)(qma?n)([LF]*)$/, [0, 3, 2, 1, 4]],
  [/^(.*D)(n)(h)(n)([LF]*|d.*)$/, [0, 3, 2, 1, 4]],
  [/^()([snv])(h)([snv])([dB].*|)$/, [0, 3, 2, 1, 4]],
];

/** Nobody learns a clause that is longer or can be said in more ways; they would only take time. */
const [LONGEST_CLAUSE, MOST_ORDERS] = [30, 30];

/** All orders of a clause to which the moves lead, itself first. */
export function ordersOf(clause: Words): readonly Words[] {
  const found = new Map([[textOf(clause), clause]]);
  for (const way of clause.length > LONGEST_CLAUSE ? [] : found.values()) {
    if (found.size > MOST_ORDERS) break;
    for (const [pattern, order, holds] of MOVES) {
      let at = 0;
      const pieces = pattern
        .exec(partsIn(way))
        ?.slice(1)
        .map(({ length }) => way.slice(at, (at += length)));
      if (!pieces || (holds && !holds(...pieces))) continue;
      const moved = order.flatMap((piece) => pieces[piece]!);
      if (!found.has(textOf(moved))) found.set(textOf(moved), moved);
    }
  }
  return [...found.values()];
}

/** Belong to no clause and may stand beside each. */
const ASIDE =
  /^(?:对不起|不好意思|谢谢[你您]?|请问|[你您]看|[你您]听|瞧瞧|没关系|没错|说实话|太好了|太棒了|很抱歉|放心吧?)$/;
const PRONOUNS = /^(?:[我你您他她它](?: 们)?|我们|你们|他们|她们|它们|大家|各位)$/;
export function isFree({ words, isTelling, isBound }: Clause) {
  if (isBound) return false;
  const text = textOf(words);
  const isCalled = /^(?:s[sn]?|[sa]s|s?n?Ds)$/.test(partsIn(words)) && !PRONOUNS.test(text);
  return isTelling || isCalled || ASIDE.test(text.replaceAll(" ", ""));
}
const [MOST_CLAUSES, MOST_FREE] = [8, 3];

/** Whoever is called or speaks, and what is said beside it, may stand before, behind or between: 妈妈，再见！ */
function waysToSay(clauses: readonly Clause[]): (readonly Clause[])[] {
  if (clauses.length < 2 || clauses.length > MOST_CLAUSES) return [clauses];
  let ways = [clauses, ...inOtherHalf(clauses).flatMap((way) => (way.isSaid ? [way.clauses] : []))];
  for (const clause of clauses.filter(isFree).slice(0, MOST_FREE)) {
    ways = ways.flatMap((way) => {
      const others = way.filter((other) => other !== clause);
      return [...others, clause].flatMap((_, index) =>
        others[index]?.isBound ? [] : [others.toSpliced(index, 0, clause)],
      );
    });
  }
  return ways;
}

/** The answer has the clauses of the line in a right order, and each of them has its words in one. */
export function saysTheSame(clauses: readonly Clause[], answer: readonly string[]): boolean {
  if (answer.length !== clauses.flatMap(({ words }) => words).length) return false;
  const ordersByClause = new Map<Clause, ReadonlySet<string>>();
  const orders = (clause: Clause) => {
    const found = ordersByClause.get(clause) ?? new Set(ordersOf(clause.words).map(textOf));
    ordersByClause.set(clause, found);
    return found;
  };
  return waysToSay(clauses).some((way) => {
    let at = 0;
    return way.every((clause) => orders(clause).has(answer.slice(at, (at += clause.words.length)).join(" ")));
  });
}
