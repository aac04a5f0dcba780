import type { Dictionary } from "./dictionary.ts";

/** People write these in both scripts, though the dictionary has them only as other forms of 你 and 它. */
const IN_BOTH = new Set("妳牠");
/** 沈 is Miss Shen, and "to sink" only in words like 沈重. */
const NAMES = new Set("沈宁昇");

/**
 * Taiwan's own characters, which the dictionary gives lines of their own: there 閒 is a "variant of 間", and 表姊 no word at
 * all, though everybody knows 表姐.
 */
const ELSEWHERE = new Map(Object.entries({ 姊: "姐", 閒: "闲", 菸: "烟", 痠: "酸", 蔘: "参", 帳: "账" }));
/** The same of whole words, as characters alone would lead to none: 部份 falls apart. */
const WORDS_ELSEWHERE = "部份部分 甚麼什么 精采精彩 打拚打拼 拉鍊拉链 鐵鍊铁链 計畫计划 彷彿仿佛".split(" ");

/** In characters. */
const LONGEST_SPELT = 4;

export interface Simplifier {
  /** Character by character: the result is as long as the text. */
  simplify(text: string): string;
  /** Undefined where all characters are the same in both scripts. */
  isTraditional(text: string): boolean | undefined;
}

/** Texts in traditional characters as the dictionary has them. */
export function openSimplifier(dictionary: Pick<Dictionary, "size" | "cell" | "find">): Simplifier {
  const simplified = new Map<string, string>();
  /** Nobody writes these in traditional texts. */
  const others = new Set<string>();
  for (let row = 0; row < dictionary.size; row++) {
    const character = dictionary.cell("word", row);
    if (Array.from(character).length > 1) continue;
    const forms = dictionary.cell("traditional", row).split(/[ \t]/).filter(Boolean);
    if (forms.length > 0 && !forms.includes(character)) others.add(character);
    for (const form of forms) {
      // The best known character comes first.
      if (form !== character && !simplified.has(form)) simplified.set(form, character);
    }
  }
  const isWord = (word: string) => dictionary.find(word) !== undefined;
  const isOnlyTraditional = (one: string) => simplified.has(one) && !isWord(one) && !IN_BOTH.has(one);

  const mostly = (one: string) => ELSEWHERE.get(one) ?? (isWord(one) ? one : (simplified.get(one) ?? one));
  /** Words that their characters spell wrongly: 項鍊 is 项链, 噁心 恶心, and 轉帳 转账. */
  const spelt = new Map(WORDS_ELSEWHERE.map((both) => [both.slice(0, 2), both.slice(2)]));
  for (let row = 0; row < dictionary.size; row++) {
    const written = dictionary.cell("traditional", row);
    if (written === "") continue;
    const word = dictionary.cell("word", row);
    if (word.length < 2 || word.length > LONGEST_SPELT) continue;
    for (const form of written.split(/[ \t]/)) {
      const built = Array.from(form, mostly).join("");
      if (form.length === word.length && built !== word && !isWord(built)) spelt.set(form, word);
    }
  }

  return {
    isTraditional(text) {
      const characters = Array.from(text);
      const more =
        characters.filter(isOnlyTraditional).length - characters.filter((one) => others.has(one)).length;
      return more === 0 ? undefined : more > 0;
    },
    simplify(text) {
      const characters = Array.from(text);
      const isTraditional = characters.some(isOnlyTraditional);
      const result = characters.map(mostly);
      // Some belong to both scripts: 著 stands for 着, but not in 著名, and 乾 for 干, but not in 乾坤. The words with
      // their neighbours decide.
      characters.forEach((one, index) => {
        const other = simplified.get(one);
        if (!other || !isWord(one)) return;
        const [before, after] = [result[index - 1], result[index + 1]];
        const fits = (character: string) =>
          (before !== undefined && isWord(before + character)) ||
          (after !== undefined && isWord(character + after) && !(character + after === "著书" && before));
        const isUsual = (isTraditional && !NAMES.has(one)) || /[著乾]/.test(one);
        if (!fits(one) && (isUsual || fits(other))) result[index] = other;
      });
      for (let at = 0; at < characters.length; at++) {
        for (let length = LONGEST_SPELT; length > 1; length--) {
          const word = spelt.get(characters.slice(at, at + length).join(""));
          if (word) result.splice(at, length, ...Array.from(word));
        }
      }
      return result.join("");
    },
  };
}
