import { createContext, use, useMemo } from "react";
import type { PlaceInLine } from "../../rules/dictionary/index.ts";

/** How this learner reads Chinese: the chosen script and font. */
export interface ChineseWriting {
  readonly font: "kaiti" | "heiti";
  /**
   * Only for learners of traditional characters: the traditional form of a text, better still with its reading and the
   * line in which it stands.
   */
  readonly traditionalOf?: (simplified: string, pinyin?: string, line?: PlaceInLine) => string | undefined;
  /** The table will be there in a moment: Chinese text stays out of sight until then. */
  readonly isComing?: boolean;
}

interface ReadLine {
  readonly tSimplified: readonly string[];
  readonly tPinyin: readonly string[];
}

const WritingContext = createContext<ChineseWriting>({ font: "kaiti" });

export const ChineseWritingContext = WritingContext.Provider;

/** For a text whose author wrote some words in another way: who reads traditional characters gets those. */
export function useAuthorsWriting(ownForms: Readonly<Record<string, string>> | undefined): ChineseWriting {
  const { font, traditionalOf } = use(WritingContext);
  return useMemo(
    () => ({
      font,
      ...(traditionalOf && {
        traditionalOf: (word, pinyin, line) => ownForms?.[word] ?? traditionalOf(word, pinyin, line),
      }),
    }),
    [font, traditionalOf, ownForms],
  );
}

/** `const { toPreferredScript, lang } = useChineseWriting()` */
export function useChineseWriting() {
  const { font, traditionalOf } = use(WritingContext);
  const written = (simplified: string, pinyin?: string, line?: PlaceInLine) =>
    traditionalOf?.(simplified, pinyin, line) ?? simplified;
  /** A whole line, word by word. */
  const writtenLine = (words: readonly string[], pinyin: readonly string[]) =>
    words.map((word, place) => written(word, pinyin[place], { words, place }));
  const writtenIn = ({ tSimplified, tPinyin }: ReadLine, word: string) =>
    writtenLine(tSimplified, tPinyin)[tSimplified.indexOf(word)] ?? written(word);
  return {
    font,
    lang: traditionalOf ? "zh-Hant" : "zh-Hans",
    traditionalOf,
    /** A word in the learner's script; as it is when the table lacks it. */
    toPreferredScript: (simplified: string) => traditionalOf?.(simplified) ?? simplified,
    /** The same where the reading is known: 只 zhī is 隻, 只 zhǐ isn't. */
    writtenAsRead: written,
    writtenLine,
    /** A word as it stands in a line. */
    writtenIn,
    /** The same, wherever in the text it stands. */
    writtenInText: (lines: readonly ReadLine[], word: string) => {
      const line = lines.find(({ tSimplified }) => tSimplified.includes(word));
      return line ? writtenIn(line, word) : written(word);
    },
    /** A title in a list, which has its words and no readings. */
    writtenTitle: (words: readonly string[]) => writtenLine(words, []).join(""),
  };
}
