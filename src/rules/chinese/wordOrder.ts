/**
 * Judges the order of a Chinese sentence. Right is what the lesson knows, and what rules make of it; wrong only what has a
 * mistake that holds in every sentence. Of all others nobody can tell.
 */

import { withoutMarks } from "./chineseText.ts";
import { type Clause, clausesOf, type Line, textOf } from "./clauses.ts";
import { explain, mistakeIn } from "./mistakeIn.ts";
import type { KindOf } from "./partsOfSentence.ts";
import { saysTheSame } from "./sameOrders.ts";

export interface KnownLine extends Line {
  /** Other right orders. */
  readonly simplifiedAlt?: readonly string[];
}

interface OrderJudgement {
  readonly judgement: "right" | "wrong" | "unsure";
  /** Why it is wrong, with an example. */
  readonly explanation: string;
}

/** Sentences to put in order are short; longer ones would only take time. */
const MOST_WORDS = 30;

/** `answer`: the words of the line in the learner's order, in simplified characters. */
export function judgeByWordOrder(line: KnownLine, answer: readonly string[], kindOf: KindOf): OrderJudgement {
  if (answer.length > MOST_WORDS) return { judgement: "unsure", explanation: "" };
  const others = (line.simplifiedAlt ?? []).flatMap((other) => reordered(line, answer, other) ?? []);
  const rightOrders = [line, ...others].map((one) => clausesOf(one, kindOf));
  if (rightOrders.some((clauses) => saysTheSame(clauses, answer)))
    return { judgement: "right", explanation: "" };
  const reason = mistakeIn(rightOrders[0]!, answer);
  // What another right order allows is no mistake, unless that has the example too.
  const isAllowed = (clauses: readonly Clause[]) =>
    !mistakeIn(clauses, answer)?.because &&
    !clauses.some(({ words }) => textOf(words).includes(reason!.example.join(" ")));
  if (!reason || rightOrders.some(isAllowed)) return { judgement: "unsure", explanation: "" };
  return { judgement: "wrong", explanation: explain(reason) };
}

/** A line with its words and marks as they stand in another order of it. */
function reordered(line: Line, words: readonly string[], other: string): Line | undefined {
  const order = cutIntoWords(withoutMarks(other), words);
  if (!order) return undefined;
  const pieces: string[] = [];
  let rest = other;
  for (const word of order) {
    const at = rest.indexOf(word);
    pieces.push(...Array.from(rest.slice(0, at)), word);
    rest = rest.slice(at + word.length);
  }
  pieces.push(...Array.from(rest));
  const readings = new Map(line.tSimplified.map((word, index) => [word, line.tPinyin[index] ?? ""]));
  return { tSimplified: pieces, tPinyin: pieces.map((piece) => readings.get(piece) ?? "") };
}

/** No sentence that somebody learns needs a hundredth of it; a text made of 一, 一一 and 一一一 would take for ever. */
const MOST_TRIES = 1000;

/**
 * Cuts an answer into the words of the sentence, each used once. Undefined when it is made of something else, or when its
 * words are so much alike that nobody can tell.
 */
export function cutIntoWords(answer: string, words: readonly string[]): string[] | undefined {
  if (answer.length !== words.join("").length) return undefined;
  let tries = MOST_TRIES;
  /** Leads nowhere: the same words are left at the same place. */
  const failed = new Set<string>();
  function cut(rest: string, remaining: readonly string[]): string[] | undefined {
    if (rest === "") return [];
    const way = remaining.toSorted().join(" ");
    if (failed.has(way) || tries-- <= 0) return undefined;
    for (const word of new Set(remaining)) {
      if (!rest.startsWith(word)) continue;
      const others = cut(rest.slice(word.length), remaining.toSpliced(remaining.indexOf(word), 1));
      if (others) return [word, ...others];
    }
    failed.add(way);
    return undefined;
  }
  return cut(
    answer,
    words.filter((word) => word !== ""),
  );
}
