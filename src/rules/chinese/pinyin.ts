/**
 * Pinyin in its two notations: with tone marks, as it is shown (hǎo), and with digits, as it is typed
 * (hao3; lu:4 or lv4 for lǜ). Blanks stand between syllables. An apostrophe parts syllables too (xi1'an1).
 *
 * Texts come with composed letters (ǎ) or separate marks (a, then U+030C): both mean the same everywhere here.
 */
const MARKS = ["", "\u0304", "\u0301", "\u030C", "\u0300", ""];
export const TONE_MARKS = MARKS.join("");
export const EACH_TONE_MARK = new RegExp(`[${TONE_MARKS}]`, "g");
const APOSTROPHES = /(['‘’])/;
const PUNCTUATION = /[(),.:;"!?=~+@#$€`{}[\]<>/\\¥&*-]/g;

const eachSyllable = (text: string, convert: (syllable: string) => string) =>
  text
    .split(" ")
    .map((part) => part.split(APOSTROPHES).map(convert).join(""))
    .join(" ");

const oneBlankApart = (text: string) => text.replace(/\s{2,}/g, " ").trim();

/** The tone, 0 for none, and the letters without it. Two tones in one piece mean a missing blank: null. */
function readTone(syllable: string): { tone: number; letters: string } | null {
  const separate = syllable.normalize("NFD");
  const marks = separate.match(EACH_TONE_MARK) ?? [];
  if (marks.length > 1) return null;
  return {
    tone: MARKS.indexOf(marks[0] ?? ""),
    letters: separate.replace(EACH_TONE_MARK, "").normalize("NFC"),
  };
}

/** Puts the digit behind the last letter, before what follows it: "hao," gives "hao3,". */
const withDigit = (letters: string, tone: number) =>
  letters.replace(/(?<=[\p{L}\d])(?![\p{L}\d])|$/u, String(tone));

/** "nǐ hǎo" gives "ni3 hao3". A neutral tone gets no digit. */
export const pinyinMarksToNumbers = (pinyin: string) =>
  eachSyllable(pinyin, (syllable) => {
    const read = readTone(syllable);
    if (!read) return syllable;
    const typed = read.tone === 0 ? read.letters : withDigit(read.letters, read.tone);
    return typed.replaceAll("ü", "u:").replaceAll("Ü", "U:");
  });

function markTone(letters: string, tone: number) {
  // Learners type "nv" for 女 (nǚ): keyboards have no ü.
  const spelt = letters.replaceAll("v", "ü").replaceAll("V", "Ü");
  // a and e carry the mark, so does the o of ou; otherwise the last vowel. "ng" has none: its first letter.
  const carrier = /[ae]|o(?=u)/i.exec(spelt) ?? /[iouü](?=[^aeiouü]*$)/i.exec(spelt);
  const end = (carrier?.index ?? 0) + 1;
  return spelt.slice(0, end) + MARKS[tone] + spelt.slice(end);
}

/** "ni3 hao3" gives "nǐ hǎo", with separate marks. "ni3hao3" stays: the blank is missing. */
export const pinyinNumbersToMarks = (typed: string) => {
  const spaced = typed.replace(/(?<!\d)([.,;?!])(?=[^\s.,;?!\d])/g, "$1 ");
  return eachSyllable(oneBlankApart(spaced), (syllable) => {
    const letters = syllable.normalize("NFC").replaceAll("u:", "ü").replaceAll("U:", "Ü");
    if ((letters.match(/\d/g) ?? []).length !== 1) return letters;
    // A4 and B5 are sizes of paper. A1 is 阿, as in 阿杰.
    if (/^(?:[B-DF-NP-Z]|A(?=[345]))\d/.test(letters)) return letters;
    return letters.replace(/([a-zü]+)([1-5])(?![a-zü])/i, (_, sound: string, tone: string) =>
      markTone(sound, Number(tone)),
    );
  });
};

/** "ni3 hao3" as it is shown. In composed letters: fonts draw a letter with a separate mark like a stranger. */
export function shownPinyin(typed: string) {
  const cached = shown.get(typed);
  if (cached !== undefined) return cached;
  const marked = pinyinNumbersToMarks(typed).normalize("NFC");
  if (shown.size > 5_000) shown.clear();
  if (typed.length < 30) shown.set(typed, marked);
  return marked;
}
/** Texts repeat their words, and converting takes longer than all else that is done with them. */
const shown = new Map<string, string>();

const syllablesOf = (text: string) =>
  text
    .replace(PUNCTUATION, " ")
    .replace(/['‘’]/g, "")
    .split(/\s+/)
    .filter((syllable) => syllable !== "");

/**
 * Gives the syllables of an edited sentence back to its words, in order. A word that holds punctuation, such as "3.5"
 * or "Wi-Fi", keeps its own text, and so do the last words when the sentence has too few syllables.
 */
export function realignWordPinyin(sentence: string, words: readonly string[]): string[] {
  const syllables = syllablesOf(sentence);
  let next = 0;
  const realign = (part: string) => {
    const own = syllablesOf(part);
    const index = next;
    next += own.length;
    return own.length === 1 && own[0] === part ? (syllables[index] ?? part) : part;
  };
  return words.map((word) => word.split(" ").map(realign).join(" "));
}

/** Names a word's sound files: "nǐ hǎo" gives "ni3 hao3", "ma" gives "ma5", "huār" written "huā r" gives "hua r1". */
export function pinyinAudioKey(pinyin: string) {
  const syllables = oneBlankApart(pinyin.replaceAll("·", "").replace(/['‘’]/g, " "))
    .split(" ")
    .map((syllable) => {
      if (syllable === ",") return syllable;
      const { tone, letters } = readTone(syllable) ?? { tone: 0, letters: syllable };
      return withDigit(foldAllButÜ(letters), tone || 5);
    });
  if (syllables.at(-1) === "r5") {
    const before = syllables.at(-2) ?? "";
    syllables.splice(-2, 2, ...(before ? [before.slice(0, -1), `r${before.slice(-1)}`] : ["r"]));
  }
  return syllables.join(" ");
}

const foldAllButÜ = (text: string) =>
  text
    .split(/(ü)/i)
    .map((part) => (/^ü$/i.test(part) ? part : foldDiacritics(part)))
    .join("");

/** Letters that Unicode does not take apart. */
const FOLDED: Readonly<Record<string, string>> = {
  Æ: "AE",
  æ: "ae",
  Œ: "OE",
  œ: "oe",
  Ĳ: "IJ",
  ĳ: "ij",
  ß: "ss",
  ﬀ: "ff",
  ﬁ: "fi",
  ﬂ: "fl",
  Ø: "O",
  ø: "o",
  Đ: "D",
  đ: "d",
  Ł: "L",
  ł: "l",
  Ħ: "H",
  ħ: "h",
  Ŧ: "T",
  ŧ: "t",
  ı: "i",
};

const plain = (syllable: string) => syllable.toLowerCase().normalize("NFD");
export const withoutTone = (syllable: string) => plain(syllable).replace(EACH_TONE_MARK, "");
export const hasTone = (syllable: string) => plain(syllable) !== withoutTone(syllable);

/** The same syllable; also where one of them has no tone: dictionaries write huí qù or huí qu. */
export const isSameSyllable = (one: string, other: string) =>
  plain(one) === plain(other) || plain(one) === withoutTone(other) || plain(other) === withoutTone(one);

/** Latin letters without their marks: "lǜ" gives "lu". Everything else stays. */
export const foldDiacritics = (text: string) =>
  text
    .normalize("NFD")
    .replace(/[\u0300-\u036F]/g, "")
    .normalize("NFC")
    .replace(/[ÆæŒœĲĳßﬀﬁﬂØøĐđŁłĦħŦŧı]/g, (letter) => FOLDED[letter] ?? letter);
