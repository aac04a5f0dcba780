/** What a speech program has to say for a line: syllables with tone digits, as they sound in their company. */

import { hasHan, isAddress, pausesIn } from "../../rules/chinese/chineseText.ts";
import { pinyinMarksToNumbers } from "../../rules/chinese/pinyin.ts";

/** Marks as the program knows them; all others are silent. */
const MARKS: Readonly<Record<string, string>> = {
  "，": ",",
  "、": ",",
  "：": ",",
  "；": ",",
  "。": ".",
  "！": "!",
  "？": "?",
  "—": ",",
  "…": ",",
  // As other keyboards write them.
  ",": ",",
  ":": ",",
  ";": ",",
  ".": ".",
  "!": "!",
  "?": "?",
};

interface Syllable {
  readonly character: string;
  sound: string;
}

/** "nǚ" is said as "nv3", the r of 哪儿 as "er5", and a syllable without a tone has the fifth. */
function typed(syllable: string) {
  const letters = pinyinMarksToNumbers(syllable)
    .toLowerCase()
    .replace("u:", "v")
    .replace(/[^a-z0-9]/g, "");
  if (letters === "r" || letters === "r5") return "er5";
  return /\d$/.test(letters) || letters === "" ? letters : `${letters}5`;
}

const toneOf = (syllable: Syllable | undefined) => Number(syllable?.sound.at(-1) ?? 0);
const DIGITS = /^[零〇一二三四五六七八九十]$/;
/** 一月, 一号, 一楼: the first one, not one of them. */
const COUNTED_IN_ORDER = /^[月号楼班]$/;

/** 不 and 一 take their tone from what follows. The other changes are made by the program itself. */
function changeTones(syllables: readonly Syllable[]) {
  syllables.forEach((syllable, index) => {
    const [before, after] = [syllables[index - 1], syllables[index + 1]];
    if (!after || toneOf(after) === 0) return;
    if (syllable.character === "不" && syllable.sound === "bu4" && toneOf(after) === 4)
      syllable.sound = "bu2";
    if (syllable.character !== "一" || syllable.sound !== "yi1") return;
    const isDigit = before !== undefined && (DIGITS.test(before.character) || before.character === "第");
    if (isDigit || DIGITS.test(after.character) || COUNTED_IN_ORDER.test(after.character)) return;
    // 看一看: between two equal verbs it is hardly heard.
    if (before?.character === after.character) syllable.sound = "yi5";
    else syllable.sound = toneOf(after) === 4 || after.character === "个" ? "yi2" : "yi4";
  });
}

/** For each word or mark of a line what the program says: "ni3hao3", "," or nothing. */
export function spokenWords(words: readonly string[], readings: readonly string[]): string[] {
  const company: Syllable[] = [];
  const pauses = pausesIn(words);
  const parts = words.map((word, position): string | Syllable[] => {
    const mark = pauses.has(position) ? "," : MARKS[word.charAt(0)];
    if (mark || !hasHan(word)) {
      // A pause ends the company of what was said before.
      if (mark) company.push({ character: word, sound: "" });
      // Nobody wants to hear a web address.
      return mark ?? (isAddress(word) ? "" : word.replace(/[^a-z0-9]/gi, ""));
    }
    const characters = Array.from(word);
    const syllables = (readings[position] ?? "")
      .split(/\s+/)
      .map(typed)
      .filter((sound) => sound !== "")
      .map((sound, index) => ({ character: characters[index] ?? "", sound }));
    company.push(...syllables);
    return syllables;
  });
  changeTones(company);
  return parts.map((part) => (typeof part === "string" ? part : part.map(({ sound }) => sound).join("")));
}
