import { EACH_TONE_MARK, pinyinNumbersToMarks, TONE_MARKS } from "../chinese/pinyin.ts";

/** What a typed text asks for, when it can be pinyin. */
export interface TypedSound {
  /** Without tones and blanks: "nǐ hǎo", "ni3hao3" and "Ni Hao" all sound like "nihao". */
  readonly spellings: readonly string[];
  /** What stands between blanks or behind tones: "kan" and "dianying". */
  readonly parts: readonly string[];
  /** Says more than the letters do, so each reading has to be looked at. */
  readonly isPrecise: boolean;
  /** Does a reading, "ni3 hao3", begin like that? */
  readonly fits: (pinyin: string) => boolean;
  /** Also where a typed tone is only heard, or no longer: "búcuò" is 不错, bù cuò, and "wǎnshàng" 晚上, wǎn shang. */
  readonly nearlyFits: (pinyin: string) => boolean;
  /** Has such a reading no more letters? */
  readonly isWhole: (pinyin: string) => boolean;
}

/** "lu:4 se4" as it is compared with typed tones: "lv̀sè" without composed letters. */
const spoken = (pinyin: string) =>
  pinyinNumbersToMarks(pinyin).toLowerCase().normalize("NFD").replaceAll(" ", "").replaceAll("u\u0308", "v");

/** Before another syllable 不 and 一 sound otherwise than alone, and textbooks write what is heard: "búcuò", "yìqǐ". */
const asAlone = (marked: string) =>
  marked
    .replace(/(?<=bu)\u0301(?=[a-z])/g, "\u0300")
    .replace(/(?<=yi)[\u0300\u0301](?=[a-z])(?!ng?(?![aeiouv]))/g, "\u0304");

/** Where syllables end, counted in letters. */
function endsOf(syllables: readonly string[]) {
  let at = 0;
  return syllables.map((syllable) => (at += syllable.length));
}

export function typedSound(typed: string): TypedSound | undefined {
  const syllables = pinyinNumbersToMarks(typed.toLowerCase().replace(/(?<=\p{L}:?)([1-5])/gu, "$1 "))
    .normalize("NFD")
    .replaceAll("u\u0308", "v")
    .split(/[\s'’]+/);
  const marked = syllables.join("");
  if (!new RegExp(`^[a-z${TONE_MARKS}]+$`).test(marked)) return undefined;
  const plain = marked.replace(EACH_TONE_MARK, "");
  // What people type for it as well: "nuer" for 女儿, "yidianer" for 一点儿.
  const spellings = [plain, plain.replace(/(?<=[nl])u(?=[^aino]|$)/g, "v"), plain.replace(/er$/, "r")];
  const withAnyTones = (typed: string) =>
    new RegExp(`^${typed.replace(new RegExp(`[a-z](?![${TONE_MARKS}])`, "g"), `$&[${TONE_MARKS}]?`)}`);
  const hasTones = plain !== marked;
  const tones = withAnyTones(marked);
  // Never in the first syllable: "mǎ" isn't 吗.
  const laterTones = new RegExp(`(?<=[${TONE_MARKS}].*)[${TONE_MARKS}]`, "g");
  const heardTones = [marked, asAlone(marked)].map((spelling) =>
    withAnyTones(spelling.replace(laterTones, `$&?(?![${TONE_MARKS}])`)),
  );
  /** "xi an" and "Xi'an" have two syllables, 先 only one. */
  const parts = syllables.map((syllable) => syllable.replace(EACH_TONE_MARK, "")).filter(Boolean);
  const borders = endsOf(parts).slice(0, -1);
  const fitsTones = (pinyin: string, tones: RegExp) => {
    const letters = withoutTones(pinyin);
    if (hasTones ? !tones.test(spoken(pinyin)) : !spellings.some((spelling) => letters.startsWith(spelling)))
      return false;
    const ends = borders.length > 0 ? endsOf(pinyin.split(" ").map(withoutTones)) : [];
    return borders.every((border) => ends.includes(border));
  };
  return {
    spellings: [...new Set(spellings)],
    parts,
    isPrecise: hasTones || borders.length > 0,
    fits: (pinyin) => fitsTones(pinyin, tones),
    nearlyFits: (pinyin) => heardTones.some((pattern) => fitsTones(pinyin, pattern)),
    isWhole: (pinyin) => spellings.includes(withoutTones(pinyin).replaceAll(",", "")),
  };
}

/** "lu:4 se4" as people type it: "lvse". By bytes, since a pattern takes ten times as long for the whole column. */
export function withoutTones(pinyin: string) {
  const [blank, one, five, colon, a, z] = Array.from(" 15:AZ", (character) => character.charCodeAt(0)) as [
    number,
    number,
    number,
    number,
    number,
    number,
  ];
  const bytes = new TextEncoder().encode(pinyin);
  let length = 0;
  for (const byte of bytes) {
    if (byte === blank || (byte >= one && byte <= five)) continue;
    if (byte === colon) bytes[length - 1] = "v".charCodeAt(0);
    else bytes[length++] = byte >= a && byte <= z ? byte + 32 : byte;
  }
  return new TextDecoder().decode(bytes.subarray(0, length));
}
