/**
 * Two halves of a sentence about the same person name them in either: 她 戴 上 眼镜， 看 了 一 遍 and 戴 上 眼镜， 她 看 了 一 遍.
 */

import { type Clause, partsIn, type Word } from "./clauses.ts";

/** What may stand before whoever does it, and what begins the rest. */
const [OPENING, REST] = ["k*(?:i|u|tT*)*", "(?=[aBbdgoptuvxG])"];
const [PERSON, THING] = ["s", "n"].map(
  (part) => new RegExp(`^(${OPENING})((?:(?:j|qm?|s+|n+)D?)?a?${part}+(?![sDnlqmC]))${REST}`),
) as [RegExp, RegExp];
const NOBODY = new RegExp(`^k*(?=${OPENING}(?:n|${REST}))`);

/** It is done, or goes on, while the same person does the next thing. */
const DONE = /^[dugtTaG]*(?:p[^vbB]+)?v(?:r|L|C|P)[^sbBvw]*$/;
/** With what comes of it in one word: 拿出. */
const DONE_ALREADY = /^.[出上下开完好起到进回住掉]$/;
const NEXT = /^[dugtTaG]*(?:p[^vbB]+)?(?:o|v(?![CP]))/;
/** What follows them, or does them, may be somebody or something else. But 想 了 很 久 is all about her. */
const ABOUT_OTHERS = /^(?:说|问|想|看|听|看见|听见|发现|叫|让|请|告诉|觉得|以为|掉|响|落|具有|像)$/;
const isAboutOthers = ({ text }: Word, at: number, all: readonly Word[]) =>
  ABOUT_OTHERS.test(text) && !/^[LC]$/.test(all[at + 1]?.part ?? "");

export interface OtherHalf {
  readonly clauses: readonly Clause[];
  /** That it is right is sure, whatever the sentence says. */
  readonly isSaid: boolean;
}

/** The line with the person of two halves in the other one. */
export const inOtherHalf = (clauses: readonly Clause[]): OtherHalf[] =>
  clauses.flatMap((second, at) => {
    const first = clauses[at - 1];
    if (!first || !second.isNext) return [];
    const [one, other] = [first, second].map(({ words }) => partsIn(words)) as [string, string];
    const pattern = [PERSON, THING].find((who) => who.test(one) !== who.test(other));
    const isFirst = pattern?.test(one);
    const [, opening = "", who = ""] = pattern?.exec(isFirst ? one : other) ?? [];
    const place = NOBODY.exec(isFirst ? other : one)?.[0].length;
    if (who === "" || place === undefined) return [];
    const [from, to] = isFirst ? [first, second] : [second, first];
    const doer = from.words.slice(opening.length, opening.length + who.length);
    const without = { ...from, words: from.words.toSpliced(opening.length, who.length) };
    const within = { ...to, words: to.words.toSpliced(place, 0, ...doer) };
    const halves = isFirst ? [without, within] : [within, without];
    const [done, next] = isFirst ? [without, to] : [to, without];
    const isSaid =
      pattern === PERSON &&
      // 照 了 三十 张， 你 看看: somebody else took them.
      (isFirst || !/^[你您]/.test(doer[0]!.text)) &&
      DONE.test(done.words.map(({ part, text }) => (DONE_ALREADY.test(text) ? "vr" : part)).join("")) &&
      NEXT.test(partsIn(next.words)) &&
      ![done.words, next.words].some((words) => words.some(isAboutOthers));
    return [{ clauses: clauses.toSpliced(at - 1, 2, ...halves), isSaid }];
  });
