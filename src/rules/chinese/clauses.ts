import { isPersonsName } from "../dictionary/names.ts";
import { isPunctuation, withoutMarks } from "./chineseText.ts";
import { type KindOf, partsOf } from "./partsOfSentence.ts";

export interface Word {
  readonly text: string;
  /** What it does in its clause: a letter of partsOfSentence.ts. */
  readonly part: string;
}

export interface Clause {
  readonly words: readonly Word[];
  /** Says who speaks: 他说 before or behind what he says. */
  readonly isTelling: boolean;
  /** Stands behind a colon and belongs to what stands before it: 记录：王明. */
  readonly isBound?: boolean;
  /** Only a comma parts it from the clause before. */
  readonly isNext?: boolean;
}

export interface Line {
  readonly tSimplified: readonly string[];
  readonly tPinyin: readonly string[];
}

export const partsIn = (words: readonly Word[]) => words.map(({ part }) => part).join("");
export const textOf = (words: readonly Word[]) => words.map(({ text }) => text).join(" ");

/** In 今年，图书馆要装修 and 那封信，你没打开吧 the comma parts nothing. 现在十一点 is a clause of its own. */
const OPENS = /^(?:[ktTu]+|(?:qm|j)n|[^sbBF]{1,3}T)$/;
const isWhole = (text: string) => /^(?:现在|今天)./.test(text);

/** 汉语, 法国 and 北京 have a capital too. */
const isName = (word: string, pinyin = "") =>
  /^\p{Lu}/u.test(pinyin) && (!/[语文国京]$|^上海$/.test(word) || isPersonsName(word));

/** The clauses of a line with its words, which have no marks. */
export function clausesOf({ tSimplified: pieces, tPinyin }: Line, kindOf: KindOf): Clause[] {
  const names = new Set(pieces.filter((word, index) => isName(word, tPinyin[index])));
  const clauses: Clause[] = [];
  let opening: Word[] = [];
  let words: string[] = [];
  let [before, marks] = ["", ""];
  /** The mark before `opening`. */
  let opened = "";
  /** Words in quotation marks without any others, such as “爱”: names, or words that are spoken of. */
  let quoted = new Set<number>();
  let isQuoted = false;

  const add = (found: readonly Word[], isTelling = false, isBound = false, isNext = false) =>
    found.length > 0 && clauses.push({ words: found, isTelling, isBound, isNext });
  function end() {
    if (words.length > 0) {
      const parts = partsOf(words, kindOf, (word) => names.has(word));
      const found = words.map((text, index): Word => ({
        text,
        part: quoted.has(index) && parts[index] !== "T" ? "n" : parts[index]!,
      }));
      const isTelling =
        (/[：:][“"]/.test(marks) || /[”"]/.test(before)) && (clauses.length === 0 || /[sn]/.test(parts));
      if (opening.length === 0) opened = before;
      if (marks === "，" && !isTelling && OPENS.test(parts) && !isWhole(words.join("")))
        opening.push(...found);
      else {
        // 晚上九点，今天很忙: the first was an answer.
        if (/t/.test(partsIn(opening)) && parts.startsWith("t")) add(opening.splice(0));
        add([...opening, ...found], isTelling, /[：:]$/.test(before), opened === "，");
        opening = [];
      }
    }
    words = [];
    quoted = new Set();
    [before, marks] = [marks, ""];
  }

  for (const [at, piece] of pieces.entries()) {
    if (/^[《》·]$/.test(piece)) continue;
    if (/[“”]/.test(piece))
      isQuoted = piece.endsWith("“") && /^[^，。！？；：…]*”/.test(pieces.slice(at + 1).join(""));
    if (isPunctuation(piece)) marks += piece;
    else {
      // In “爱”字怎么写 they part nothing.
      if (/^[“”"]+$/.test(marks)) marks = "";
      if (marks) end();
      if (isQuoted) quoted.add(words.length);
      words.push(withoutMarks(piece));
    }
  }
  end();
  add(opening);
  return clauses;
}
