import { createContext, use } from "react";

/** How this learner reads Chinese: the chosen script and font. */
export interface ChineseWriting {
  readonly font: "kaiti" | "heiti";
  /** Only for learners of traditional characters: the traditional form of a text, better still with its reading. */
  readonly traditionalOf?: (simplified: string, pinyin?: string) => string | undefined;
  /** The table will be there in a moment: Chinese text stays out of sight until then. */
  readonly isComing?: boolean;
}

const WritingContext = createContext<ChineseWriting>({ font: "kaiti" });

export const ChineseWritingContext = WritingContext.Provider;

/** `const { toPreferredScript, lang } = useChineseWriting()` */
export function useChineseWriting() {
  const { font, traditionalOf } = use(WritingContext);
  return {
    font,
    lang: traditionalOf ? "zh-Hant" : "zh-Hans",
    traditionalOf,
    /** A word in the learner's script; as it is when the table lacks it. */
    toPreferredScript: (simplified: string) => traditionalOf?.(simplified) ?? simplified,
    /** The same where the reading is known: 只 zhī is 隻, 只 zhǐ isn't. */
    writtenAsRead: (simplified: string, pinyin?: string) => traditionalOf?.(simplified, pinyin) ?? simplified,
  };
}
