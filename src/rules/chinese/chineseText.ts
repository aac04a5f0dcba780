/**
 * What a piece of a sentence is made of. The sentence on screen keeps punctuation with its neighbour and
 * sets Latin letters apart. Characters beyond U+FFFF count as no Han: fonts rarely have them.
 */
export const HAN = "\u2E80-\u2FD5\u3190-\u319F\u3400-\u4DBF\u4E00-\u9FFF\uF900-\uFAAD";

/** True when the whole text, which isn't empty, belongs to the class. */
const whole = (members: string) => {
  const pattern = new RegExp(`^[${members}]+$`);
  return (text: string) => pattern.test(text);
};

export const hanOnly = whole(HAN);
export const noHan = whole(`^${HAN}`);

/** Emoji also hold signs that join and colour them. */
const MARKS = /[\p{P}\p{S}\s]|\u200D|\uFE0F/gu;
export const withoutMarks = (text: string) => text.replace(MARKS, "");
export const marksOnly = (text: string) => withoutMarks(text) === "";
/** A text in the characters of another one. Its own blanks and marks stay. */
export function inCharactersOf(other: string, text: string): string {
  const characters = Array.from(withoutMarks(other));
  let at = 0;
  return Array.from(text, (sign) => (marksOnly(sign) ? sign : characters[at++])).join("");
}

export const hasHan = (text: string) => /\p{Script=Han}/u.test(text);

export const isBlank = (text: string) => /^\s+$/.test(text);
/**
 * The places of blanks that stand for a comma: 在吗 晚上有空吗. Beside foreign words and between all words, as in schoolbooks,
 * they say nothing.
 */
export function pausesIn(words: readonly string[]): ReadonlySet<number> {
  const isChinese = words.map(hasHan);
  const isSpaced =
    isChinese.filter(Boolean).length > 2 && !isChinese.some((one, index) => one && isChinese[index + 1]);
  const pauses = words.flatMap((word, index) =>
    !isSpaced && isBlank(word) && isChinese[index - 1] && isChinese[index + 1] ? [index] : [],
  );
  return new Set(pauses);
}
/**
 * A piece of a sentence that is no word to be learned, put in order or judged: marks like "……" and "%", but also
 * a word that a Chinese mark sticks to. "50%" and "T-shirt" are words.
 */
export const isPunctuation = (piece: string) =>
  marksOnly(piece) || /[。，：；？！、”“《》【】「」（）]/.test(piece);

/** Of foreign words and numbers, such as José and Наталья. Some keyboards send accents alone. */
export const FOREIGN_LETTER = String.raw`(?:(?!\p{Script=Han})[\p{L}\p{M}\d_])`;

/** Web and mail addresses are full of marks that end nothing. */
export const WEB_ADDRESS = String.raw`(?:https?:\/\/|www\.)[!-~]*[\w\/]|[\w.+-]{1,64}@[\w-]+(?:\.[\w-]+)+`;
const ADDRESS_ALONE = new RegExp(`^(?:${WEB_ADDRESS})$`);
export const isAddress = (piece: string) => ADDRESS_ALONE.test(piece);

/** Stays with the word before it. */
export const closingPunctuation = whole("！？；：，、。…》〉）’】」』﹂”!?;:,.)");
/** Stays with the word after it. */
export const openingPunctuation = whole("《〈（‘【「『﹁“～—·(");

interface Run {
  readonly start: number;
  readonly end: number;
}

/** The Latin runs of a text: "T恤" has one, "T". Letters with tone marks are none. */
export const latinRuns = (text: string): Run[] =>
  [...text.matchAll(/[\w\s.,;!?<>()[\]\-~"]+/g)].map(({ index, 0: run }) => ({
    start: index,
    end: index + run.length,
  }));
