import {
  closingPunctuation,
  hanOnly,
  latinRuns,
  marksOnly,
  noHan,
  openingPunctuation,
} from "../../rules/chinese/chineseText.ts";
import type { PlaceInLine } from "../../rules/dictionary/index.ts";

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
}

type TraditionalOf = (simplified: string, pinyin: string, line: PlaceInLine) => string | undefined;

/** Words and their pinyin, in order. Every word is shown, whether or not it has pinyin. */
export function sentenceUnits(
  words: readonly string[],
  pinyin: readonly string[],
  traditionalOf?: TraditionalOf,
): SentenceUnit[] {
  const units: SentenceUnit[] = [];
  let offset = 0;
  let before = "";
  words.forEach((word, index) => {
    const start = offset;
    offset += word.length;
    const last = units.at(-1);
    if (openingPunctuation(word)) before += word;
    else if (closingPunctuation(word) && last && before === "") {
      units[units.length - 1] = { ...last, after: last.after + word };
    } else if (word !== "") {
      units.push({
        before,
        word: sentenceWord(pinyin[index] ?? "", { words, index }, start, traditionalOf),
        after: "",
      });
      before = "";
    }
  });
  if (before !== "") units.push({ before, after: "" });
  return units;
}

function sentenceWord(
  pinyin: string,
  line: PlaceInLine,
  start: number,
  traditionalOf?: TraditionalOf,
): SentenceWord {
  const index = line.index;
  const word = line.words[index]!;
  const syllables = syllablesOf(word, pinyin);
  const spelt = !marksOnly(word);
  const each = spelt && (hanOnly(word) || (syllables.length > 1 && syllables.length === word.length));
  const chinese = spelt && (each || !noHan(word));
  const written = (chinese && traditionalOf?.(word, pinyin, line)) || word;
  const pieces = each ? Array.from(word) : chinese ? mixedPieces(word) : [word];
  // A traditional form of another length can't be laid over the pieces.
  const sameLength = written.length === word.length;
  let offset = start;
  let said = 0;
  return {
    word,
    index,
    chinese,
    pieces: pieces.map((piece) => {
      const at = offset - start;
      offset += piece.length;
      // Nobody says the dot in 马克·吐温.
      const syllable = marksOnly(piece) ? "" : syllables[said++];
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
