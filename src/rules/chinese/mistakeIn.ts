/** Finds the mistake in an order that learners made of a known sentence, and the words that show it. */

import { type Clause, partsIn, type Word } from "./clauses.ts";
import { inOtherHalf } from "./halves.ts";
import { ORDER_MISTAKES, type OrderMistake } from "./orderMistakes.ts";
import { reasonShownBy } from "./reasons.ts";
import { saysTheSame } from "./sameOrders.ts";

interface Tile extends Word {
  readonly clause: number;
  readonly index: number;
}

/** The words of the answer as those of the line. What the line has twice goes where its neighbours are. */
function place(line: readonly Tile[], answer: readonly string[]): Tile[] {
  const remaining = new Set(line);
  const tileAt = new Map<number, Tile>();
  const put = (at: number, tile: Tile | undefined) => {
    if (tile && tile.text === answer[at] && !tileAt.has(at) && remaining.delete(tile)) tileAt.set(at, tile);
  };
  const same = (text: string) => [...remaining].filter((tile) => tile.text === text);
  const indexes = [...answer.keys()];
  for (const at of indexes) if (same(answer[at]!).length === 1) put(at, same(answer[at]!)[0]);
  const behind = (tile: Tile | undefined, steps: number) => tile && line[tile.index + steps];
  for (const at of [...indexes, ...indexes.toReversed()]) {
    put(at, behind(tileAt.get(at - 1), 1));
    put(at, behind(tileAt.get(at + 1), -1));
  }
  return indexes.map((at) => {
    put(at, same(answer[at]!)[0]);
    return tileAt.get(at)!;
  });
}

/** Where there was a mark, as far as anybody can tell without: a clause is complete or another begins. */
function endsHere(line: readonly Tile[], tile: Tile, next: Tile | undefined) {
  if (!next || next.clause === tile.clause) return false;
  return line[tile.index + 1]?.clause !== tile.clause || line[next.index - 1]?.clause !== next.clause;
}

/** The reason why an order is wrong, with the words of the line that show it. */
interface Reason {
  /** Empty where no example shows it: the order is wrong all the same. */
  readonly because: string;
  readonly example: readonly string[];
  /** The place of its first word in the line. */
  readonly from: number;
  /** The place in the example of the word that the reason is about. */
  readonly about: number;
}

/** The reason as people read it. */
export const explain = ({ because, example, about }: Omit<Reason, "from">) =>
  because && `${because.replace("@", example[about]!)}: ${example.join("")}.`;

type Partners = Readonly<Record<OrderMistake["partner"], Tile | undefined>>;

/** What each word of the known sentence belongs with. */
function partnersIn(line: readonly Tile[]): readonly Partners[] {
  const partAt = (at: number) => line[at]?.part ?? "";
  /** 用 红 笔 改正: 红 is no verb. */
  const isVerb = ({ part, index: at }: Tile) =>
    /[vb]/.test(part) ? partAt(at + 1) !== "D" : part === "a" && !/[nsD]/.test(partAt(at + 1));
  return line.map((tile): Partners => {
    const later = line.slice(tile.index + 1).filter(({ clause }) => clause === tile.clause);
    const earlier = line.slice(0, tile.index).filter(({ clause }) => clause === tile.clause);
    const done = earlier.findLast(({ part }) => !/[rLC]/.test(part));
    // In 爷爷 教 我 喝 茶 and 我 给 你 介绍 they do nothing.
    const isWhom = tile.part === "s" && /[vp]/.test(earlier.at(-1)?.part ?? "");
    return {
      before: earlier.at(-1),
      after: later[0],
      verb: isWhom
        ? undefined
        : (later.find((one) => one.part !== "a" && isVerb(one)) ??
          later.find(isVerb) ??
          later.find(({ part }) => part === "v")),
      verbBefore: done?.part === "v" ? done : undefined,
      thing: later.find(({ part }) => !/[ag]/.test(part)),
    };
  });
}

/**
 * `answer`: the words of all clauses in another order. Nothing is wrong with it where that is so as soon as the person of
 * two halves stands in the other one. What no example shows is only sure within one clause.
 */
export function mistakeIn(clauses: readonly Clause[], answer: readonly string[]): Reason | undefined {
  const reason = mistakeBeside(clauses, answer);
  if (!reason?.because && clauses.length > 1) return mistakeWithinOne(clauses, answer);
  if (!reason?.because) return isOnlyDoerMoved(clauses, answer) ? undefined : reason;
  return inOtherHalf(clauses).some((way) => !mistakeBeside(way.clauses, answer)) ? undefined : reason;
}

/**
 * 今天 是 星期天， 我们 都 家 在: the words of each clause stayed together. Nobody sees its marks, so a word at its edge may
 * belong to the clause beside it, and 是 我， 司机 begins otherwise than 我 是 司机.
 */
function mistakeWithinOne(clauses: readonly Clause[], answer: readonly string[]): Reason | undefined {
  let from = 0;
  const parts = clauses.map((clause, at) => {
    const known = clause.words.map(({ text }) => text);
    const own = answer.slice(from, (from += known.length));
    const isWhole = isSame(own.toSorted(), known.toSorted());
    const keepsEdges =
      (own[0] === known[0] || (at === 0 && own[0] !== "是")) &&
      (own.at(-1) === known.at(-1) || at === clauses.length - 1);
    return { clause, own, isWhole, keepsEdges, start: from - known.length };
  });
  if (!parts.every(({ isWhole }) => isWhole)) return undefined;
  for (const { clause, own, keepsEdges, start } of parts) {
    const reason = keepsEdges && !saysTheSame([clause], own) && mistakeIn([clause], own);
    if (reason) return { ...reason, from: reason.from + start };
  }
  return undefined;
}

/** 他 一 进门 就 坐下 is also 一 进门 他 就 坐下: whoever does it may stand in several places, only not at the end. */
const isOnlyDoerMoved = (clauses: readonly Clause[], answer: readonly string[]) =>
  clauses.some(({ words }, at) => {
    const doer = words[partsIn(words).search(/[sBbvoa]/)];
    if (doer?.part !== "s" || doer.text === answer.at(-1)) return false;
    const all = clauses.flatMap((clause, index) =>
      clause.words.filter((word) => index !== at || word !== doer).map(({ text }) => text),
    );
    return answer.some((word, index) => word === doer.text && isSame(answer.toSpliced(index, 1), all));
  });

const isSame = (one: readonly string[], other: readonly string[]) => one.join(" ") === other.join(" ");

function mistakeBeside(clauses: readonly Clause[], answer: readonly string[]): Reason | undefined {
  const line = clauses
    .flatMap(({ words }, clause) => words.map((word) => ({ ...word, clause })))
    .map((word, at): Tile => ({ ...word, index: at }));
  const placed = place(line, answer);

  const partners = partnersIn(line);
  const partnerOf = (tile: Tile, which: OrderMistake["partner"]) => partners[tile.index]![which];
  const lettersOf = (order: readonly Tile[], word: Tile, partner: Tile) =>
    order
      .map((tile, at) => {
        // 没有 人 来 is right: nobody comes.
        if (tile.text === "人" && /^没有?$/.test(order[at - 1]?.text ?? "")) return "o";
        const letter = tile === word ? `<${tile.part}>` : tile === partner ? `{${tile.part}}` : tile.part;
        return endsHere(line, tile, order[at + 1]) ? `${letter}|` : letter;
      })
      .join("");

  /** The neighbours in the answer are neighbours in the line, there or where it has the same word again. */
  function isBeside(tile: Tile, which: OrderMistake["partner"]) {
    const at = placed.indexOf(tile);
    const beside = { before: at - 1, after: at + 1, verb: undefined, verbBefore: at - 1, thing: at + 1 }[
      which
    ];
    const text = placed[beside ?? -1]?.text;
    return line.some(
      (other) => other.text === tile.text && text !== undefined && partnerOf(other, which)?.text === text,
    );
  }

  const isAbout = ({ part, words, butNot }: OrderMistake, tile: Tile) =>
    part.test(tile.part) && (words?.test(tile.text) ?? true) && !butNot?.test(tile.text);
  function isMistaken(mistake: OrderMistake, tile: Tile, partner: Tile) {
    const { partnerPart, partnerNot, wrong } = mistake;
    if (partnerPart && !partnerPart.test(partner.part)) return false;
    if (partnerNot?.test(partner.text) || isBeside(tile, mistake.partner)) return false;
    // Behind 的 a verb is a thing, and the place may follow: 妈妈 的 工作 在 医院.
    const isThing = partner.part === "v" && placed[placed.indexOf(partner) - 1]?.part === "D";
    if (tile.part === "p" && isThing) return false;
    // A pattern that finds something in the known sentence has misread it.
    const isIn = (order: readonly Tile[]) => wrong?.test(lettersOf(order, tile, partner)) ?? order === placed;
    return isIn(placed) && !isIn(line);
  }
  let unexplained: Reason | undefined;
  for (const mistake of ORDER_MISTAKES) {
    for (const tile of placed.filter((one) => isAbout(mistake, one))) {
      const partner = partnerOf(tile, mistake.partner);
      if (!partner || !isMistaken(mistake, tile, partner)) continue;
      const [from, to] = exampleIn(line, tile, partner);
      const example = line.slice(from, to + 1).map(({ text }) => text);
      // The answer has done what it asks for: a word that is there twice was taken for the other.
      if (answer.join("").includes(example.join(""))) continue;
      const letters = line.slice(from, to + 1).map((one) => (one === tile ? `<${one.part}>` : one.part));
      const because = reasonShownBy(mistake.because, letters.join(""), example.join(" "));
      const about = tile.index - from;
      if (because) return { because, example, from, about };
      // 也, 都, 吧 and 早上 may be said of something else, and so may 很 before 想.
      const next = placed[placed.indexOf(tile) + 1]?.part ?? "";
      const isElsewhere = /[dt]/.test(tile.part) || (tile.part === "g" && /[aov]/.test(next));
      // 我 坐 后面 and 我 后面 坐.
      if (/.[面边]$/.test(tile.text)) continue;
      if (isElsewhere || partner.part === "F" || tile.text === "不是") continue;
      unexplained ??= { because: "", example, from, about };
    }
  }
  return unexplained;
}

const MOST_SHOWN = 8;

/** The part of the line in which both words stand, as far as it can stand alone: 一件新衣服, 墙上的螺丝. */
function exampleIn(line: readonly Tile[], tile: Tile, partner: Tile): readonly [from: number, to: number] {
  const is = (at: number, parts: RegExp) =>
    line[at]?.clause === tile.clause && parts.test(line[at]?.part ?? "");
  let [from, to] = [tile.index, partner.index].toSorted((one, other) => one - other) as [number, number];
  if (tile.part === "D") {
    if (from === tile.index) from--;
    while (to - from < MOST_SHOWN && is(from - 1, /[^vbBpPoLkFudXCr]/)) from--;
  }
  // 胶带 和 纸, not 和 纸.
  if (/[hG]/.test(tile.part) && from === tile.index && is(from - 1, /./)) from--;
  while (is(from, /[TmXlLrCE]/) && is(from - 1, /./)) from--;
  // 原谅 他 了, not 他 了.
  if (/[LF]/.test(tile.part)) while (!is(from, /[vbBa]/) && is(from - 1, /./)) from--;
  // 经常 和 朋友 踢, not 经常 和 朋友.
  if (tile.part === "d" && is(to, /p/)) while (!is(to, /[vba]/) && is(to + 1, /./)) to++;
  while (to - from < MOST_SHOWN) {
    const isUnfinished = is(to, /[qgxXpPD]/) && is(to + 1, /./);
    const isFollowed = is(to + 1, /[mrTLl]/) && tile.part !== "C";
    // 会员 卡 is one thing.
    const isThing = is(to, /n/) ? is(to + 1, /n/) : is(to, /[ma]/) && is(to + 1, /[an]/);
    const isCounted =
      /[mq]/.test(tile.part) &&
      (isThing || (is(to, /D/) ? is(to + 1, /[an]/) : is(to, /[an]/) && is(to + 1, /D/)));
    // 在 我们 家, not 在 我们.
    const isLed = /p/i.test(tile.part) && is(to, /[sDajqm]/) && is(to + 1, /[nsDajqm]/);
    if (!isUnfinished && !isFollowed && !isCounted && !isLed) break;
    to++;
  }
  return [from, to];
}
