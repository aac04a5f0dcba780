import { createContext, use, useMemo } from "react";
import { titleFrom } from "../../rules/chinese/chineseText.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";
import {
  asAuthorWrites,
  type ReadLine,
  type TraditionalOf,
  wordAt,
  type WordHere,
  wordIn,
} from "../../rules/words/wordHere.ts";

/** How this learner reads Chinese: the chosen script and font. */
export interface ChineseWriting {
  readonly font: "kaiti" | "heiti";
  /** Only for learners of traditional characters. */
  readonly traditionalOf?: TraditionalOf;
  /** The table will be there in a moment: Chinese text stays out of sight until then. */
  readonly isComing?: boolean;
}

const WritingContext = createContext<ChineseWriting>({ font: "kaiti" });

export const ChineseWritingContext = WritingContext.Provider;

/** For a text whose author wrote some words in another way: who reads traditional characters gets those. */
export function useAuthorsWriting(ownForms: Readonly<Record<string, string>> | undefined): ChineseWriting {
  const { font, traditionalOf } = use(WritingContext);
  return useMemo(
    () => ({
      font,
      ...(traditionalOf && { traditionalOf: asAuthorWrites(ownForms, traditionalOf) }),
    }),
    [font, traditionalOf, ownForms],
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
  const writtenLine = (tSimplified: readonly string[], tPinyin: readonly string[]) =>
    tSimplified.map((_, index) => writtenHere(wordAtIndex({ tSimplified, tPinyin }, index)));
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
    writtenTitle: (words: readonly string[]) => titleFrom(writtenLine(words, [])),
  };
}
