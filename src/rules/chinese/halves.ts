/**
 * Two halves of a sentence about the same person name them in either: 她 戴 上 眼镜， 看 了 一 遍 and 戴 上 眼镜， 她 看 了 一 遍.
 */

import { type Clause, partsIn, type Word } from "./clauses.ts";
import { isWordThat } from "./lexicon.ts";

/** What may stand before whoever does it, and what begins the rest. */
const [OPENING, REST] = ["k*(?:i|u|tT*)*", "(?=[aBbdgoptuvxG]|qv)"];
const [PERSON, THING] = ["s", "n"].map(
  (part) => new RegExp(`^(${OPENING})((?:(?:j|qm?|s+|n+)D?)?a?${part}+(?![sDnlqmC]))${REST}`),
) as [RegExp, RegExp];
const NOBODY = new RegExp(`^k*(?=${OPENING}(?:n|${REST}))`);

/** It is done, or goes on, while the same person does the next thing. */
const DONE = /^(?:vG|[dugtTaG])*(?:(?:p[^vbB]+)?v(?:r|L|C|P)[^sbBvw]*(?:[emD]s)?|qv[^sbBvw]*)$/;
/** With what comes of it in one word: 拿出. */
const DONE_ALREADY = /^.[出上下开完好起到进回住掉]$/;
const NEXT = /^[dugtTaG]*x?d*(?:(?:p[^vbB]+)?(?:o|v(?!P))|H[LF]*$)/;
/** 坐 在 门口， 她 手里 拿 着 信: it is still hers. */
const HERS = /^(?:手里|手上|心里|脸上|嘴里|眼里|身上)$/;
/** What follows them, or does them, may be somebody or something else. But 想 了 很 久 is all about her. */
const ABOUT_OTHERS = /^(?:说|问|想|看|听|看见|听见|发现|叫|让|请|告诉|觉得|以为|具有|像)$/;
const HAPPENS = /^(?:掉|响|落|出现|发生)$/;
const isAboutOthers = ({ text }: Word, at: number, all: readonly Word[]) =>
  HAPPENS.test(text) ||
  (ABOUT_OTHERS.test(text) && !/^[LC]$/.test(all[at + 1]?.part ?? "") && all[at - 2]?.text !== text);

/** 然后 他 笑 了, not 他 然后 笑 了. */
const THEN = /^(?:然后|接着)$/;

const whatIsDone = (words: readonly Word[]) =>
  words.map(({ part, text }) => (/[vb]/.test(part) && DONE_ALREADY.test(text) ? "vr" : part)).join("");
/** Work is 累, too, but whoever stands at a door feels so. */
const isFelt = (text: string) => text === "累" || isWordThat(text, "personal");
/** H is how somebody feels; how things are may be said of others. */
const whatIsNext = (words: readonly Word[]) =>
  words
    .slice(HERS.test(words[0]?.text ?? "") ? 1 : 0)
    .map(({ part, text }) => (part === "a" && isFelt(text) ? "H" : part))
    .join("");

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
    const [from, to] = isFirst ? [first, second] : [second, first];
    const joined = NOBODY.exec(isFirst ? other : one)?.[0].length;
    if (who === "" || joined === undefined) return [];
    const place = THEN.test(to.words[joined]?.text ?? "") ? joined + 1 : joined;
    const doer = from.words.slice(opening.length, opening.length + who.length);
    const without = { ...from, words: from.words.toSpliced(opening.length, who.length) };
    const within = { ...to, words: to.words.toSpliced(place, 0, ...doer) };
    const halves = isFirst ? [without, within] : [within, without];
    const [done, next] = isFirst ? [without, to] : [to, without];
    const isSaid =
      pattern === PERSON &&
      // 照 了 三十 张， 你 看看: somebody else took them.
      (isFirst || !/^[你您]/.test(doer[0]!.text)) &&
      DONE.test(whatIsDone(done.words)) &&
      NEXT.test(whatIsNext(next.words)) &&
      ![done.words, next.words].some((words) => words.some(isAboutOthers));
    return [{ clauses: clauses.toSpliced(at - 1, 2, ...halves), isSaid }];
  });
