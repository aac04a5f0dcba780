import { createContext, use, useMemo } from "react";
import type { TextListEntry } from "../../rules/texts/textListEntry.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";
import {
  type ReadLine,
  type TraditionalOf,
  wordAt,
  type WordHere,
  wordIn,
  writtenAt,
} from "../../rules/words/wordHere.ts";

/** How this learner reads Chinese: the chosen script and font. */
export interface ChineseWriting {
  readonly font: "kaiti" | "heiti";
  /** Only for learners of traditional characters. */
  readonly traditionalOf?: TraditionalOf;
  /** The table will be there in a moment: Chinese text stays out of sight until then. */
  readonly isComing?: boolean;
}

export type ListedTitle = Pick<TextListEntry, "titleWords" | "traditionalTitle">;

const WritingContext = createContext<ChineseWriting>({ font: "kaiti" });

export const ChineseWritingContext = WritingContext.Provider;

/** For a word that is asked alone, and by its characters: 面 may be 麵. */
export function useWritingOf(word: string | undefined, form: string | undefined): ChineseWriting {
  const { font, traditionalOf } = use(WritingContext);
  return useMemo(
    () => ({
      font,
      ...(traditionalOf && {
        traditionalOf: (text, ...where) => (text === word && form) || traditionalOf(text, ...where),
      }),
    }),
    [font, traditionalOf, word, form],
  );
}

/** `const { toPreferredScript, lang } = useChineseWriting()` */
export function useChineseWriting() {
  const { font, traditionalOf } = use(WritingContext);
  /** A word as it stands in a line. */
  const wordAtIndex = (line: ReadLine, index: number) => wordAt(line, index, traditionalOf);
  const writtenHere = ({ word, pinyin, form }: WordHere) =>
    traditionalOf ? form || (traditionalOf(word, pinyin) ?? word) : word;
  /** A whole line, word by word. */
  const writtenLine = (line: ReadLine) =>
    line.tSimplified.map((_, index) => writtenAt(line, index, traditionalOf));
  return {
    font,
    lang: traditionalOf ? "zh-Hant" : "zh-Hans",
    traditionalOf,
    /** A text that nobody has cut into words, in the learner's script. */
    toPreferredScript: (simplified: string) => traditionalOf?.(simplified) ?? simplified,
    /** A word in the learner's script: 只 zhī is 隻, 只 zhǐ isn't. */
    writtenHere,
    wordAt: wordAtIndex,
    /** A word as a text teaches it. */
    wordIn: (lines: readonly DialogueLine[], word: string) => wordIn(lines, word, traditionalOf),
    writtenLine,
    /** A title in a list, which has its words and no readings. */
    writtenTitle: ({ titleWords, traditionalTitle }: ListedTitle) =>
      (traditionalOf && traditionalTitle) || writtenLine({ tSimplified: titleWords, tPinyin: [] }).join(""),
  };
}
