import type { ComponentProps } from "react";
import {
  closingPunctuation,
  hanOnly,
  isBlank,
  latinRuns,
  marksOnly,
  noHan,
  openingPunctuation,
  pausesIn,
} from "../../rules/chinese/chineseText.ts";
import { type ReadLine, type TraditionalOf, writtenAt } from "../../rules/words/wordHere.ts";
import type { Gap } from "./Gap.tsx";

/** A character, or a run of Latin letters, with what is written above it. */
interface SentencePiece {
  readonly text: string;
  readonly syllable: string;
  /** Place in the whole sentence, for colours by character. */
  readonly offset: number;
}

export interface SentenceWord {
  readonly word: string;
  /** Place in the list of words. */
  readonly index: number;
  readonly pieces: readonly SentencePiece[];
  /** Has Chinese characters: can be looked up. */
  readonly chinese: boolean;
}

/** A word with the punctuation that must not leave it at the end of a line. */
interface SentenceUnit {
  readonly before: string;
  readonly word?: SentenceWord;
  readonly after: string;
  /** Nothing else: blanks between words. */
  readonly gap?: ComponentProps<typeof Gap>;
}

/** Words and their pinyin, in order. Every word is shown, whether or not it has pinyin. */
export function sentenceUnits(line: ReadLine, traditionalOf?: TraditionalOf): SentenceUnit[] {
  const units: SentenceUnit[] = [];
  const pauses = pausesIn(line.tSimplified);
  let offset = 0;
  let before = "";
  line.tSimplified.forEach((word, index) => {
    const start = offset;
    offset += word.length;
    const last = units.at(-1);
    const written = writtenAt(line, index, traditionalOf);
    if (openingPunctuation(word)) before += written;
    else if (closingPunctuation(word) && last && !last.gap && before === "") {
      units[units.length - 1] = { ...last, after: last.after + written };
    } else if (isBlank(word)) {
      units.push({ before, after: "", gap: { blanks: written, isPause: pauses.has(index) } });
      before = "";
    } else if (word !== "") {
      units.push({ before, word: sentenceWord(line, index, { written, start }), after: "" });
      before = "";
    }
  });
  if (before !== "") units.push({ before, after: "" });
  return units;
}

function sentenceWord(
  { tSimplified, tPinyin }: ReadLine,
  index: number,
  { written, start }: { written: string; start: number },
): SentenceWord {
  const [word = "", pinyin = ""] = [tSimplified[index], tPinyin[index]];
  const syllables = syllablesOf(word, pinyin);
  const spelt = !marksOnly(word);
  const each = spelt && (hanOnly(word) || (syllables.length > 1 && syllables.length === word.length));
  const chinese = spelt && (each || !noHan(word));
  const pieces = each ? Array.from(word) : chinese ? mixedPieces(word) : [word];
  // A traditional form of another length can't be laid over the pieces.
  const sameLength = written.length === word.length;
  let offset = start;
  let nextSyllable = 0;
  return {
    word,
    index,
    chinese,
    pieces: pieces.map((piece) => {
      const at = offset - start;
      offset += piece.length;
      // Nobody says the dot in 马克·吐温.
      const syllable = marksOnly(piece) ? "" : syllables[nextSyllable++];
      const text = sameLength ? written.slice(at, at + piece.length) : piece;
      return { text, syllable: (chinese && syllable) || "", offset: start + at };
    }),
  };
}

/** Editors part syllables with blanks, some with hyphens: "nǐ-hǎo". */
function syllablesOf(word: string, pinyin: string): string[] {
  const spaced = word.includes("-") ? pinyin : pinyin.replace(/\s*-\s*/g, " ");
  return spaced
    .trim()
    .split(/\s+/)
    .filter((syllable) => !marksOnly(syllable));
}

/** "卡拉OK" gives 卡, 拉 and OK. */
function mixedPieces(word: string): string[] {
  const pieces: string[] = [];
  let from = 0;
  for (const { start, end } of latinRuns(word)) {
    pieces.push(...Array.from(word.slice(from, start)), word.slice(start, end));
    from = end;
  }
  return [...pieces, ...Array.from(word.slice(from))];
}
