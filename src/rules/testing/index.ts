/** Content for tests, filled in by itself: a test names only what it shows. */

import type { DialogueLine, LearningText } from "../texts/texts.ts";
import type { WordDetails } from "../words/words.ts";

export const aWord = (
  word: string,
  pinyin: string,
  english: string,
  more: Partial<WordDetails> = {},
): WordDetails => ({
  word,
  traditional: word,
  primary: { word, pinyin, english },
  readings: {},
  rank: 1,
  hskLevel: 1,
  isComplete: true,
  ...more,
});

/** The words stand with blanks between them, their pinyin too. */
export const aLine = (id: string, words: string, more: Partial<DialogueLine> = {}): DialogueLine => ({
  id,
  groupId: id,
  tSimplified: words.split(" "),
  tPinyin: words.split(" "),
  pinyin: "",
  translation: `Translation of ${id}`,
  literal: [],
  words: {},
  failed: false,
  positions: {},
  ...more,
});

export const aText = (
  sentences: readonly DialogueLine[],
  more: Partial<LearningText> = {},
): LearningText => ({
  textId: "8031",
  learningTextType: "lesson",
  title: "A text",
  simplified: "",
  date: "2027-01-31",
  creationDate: 0,
  creator: "",
  category: "food",
  words: [],
  hskLevel: 1,
  imageId: 2060,
  features: "basic",
  sentences,
  users: [],
  toLanguage: "en",
  ...more,
});

/** The same seed gives the same chance. Good enough for tests, not for secrets. */
export function seededChance(seed: number) {
  let state = seed >>> 0;
  return () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

export { wander, type Ways } from "./wander.ts";
