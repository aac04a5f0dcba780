import { hasHan, isBlank, pausesIn } from "../../rules/chinese/chineseText.ts";
import { type Dictionary, piecesOf } from "../../rules/dictionary/index.ts";

/** But 好 谢谢 再见 are three answers. */
const SMALL = /^[^好对嗯哦喔行啊哈喂嘿唉]$/u;
/** Stand in phrases, and hardly in names. */
const GRAMMAR =
  /[我你您他她它们这那哪谁是有在到得要去来吃说做给把被不没很太也都就还和跟的地了着过吗呢吧啊呀嘛啦一两三五]/u;

/**
 * Authors can set the words of a line with blanks between all of them: 我 叫 娜娜。 In 好的 谢谢 and 我到了 你呢 they only
 * write a blank for a comma: there these part nothing that would be cut in another way, or whole phrases.
 */
export function arePartingWords(line: string, dictionary: Dictionary): boolean {
  if (!/\p{Script=Han}\s+\p{Script=Han}/u.test(line)) return false;
  const parts = line.match(/\p{Script=Han}+/gu) ?? [];
  const wordsOf = (text: string) => piecesOf(dictionary, text).filter(hasHan);
  const others = parts.filter((part) => wordsOf(part).length > 1);
  if (others.some((part) => GRAMMAR.test(part)) || 2 * others.length >= parts.length) return false;
  const hasSmall = parts.length > 2 && parts.some((part) => SMALL.test(part));
  // 吃饭 睡觉 打豆豆 names nobody.
  if (others.length > 0 && !hasSmall && !/[。！？]$/.test(line)) return false;
  return hasSmall || wordsOf(line.replace(/\s/g, "")).join(" ") !== parts.join(" ");
}

/** Words that were cut without their blanks, with them. */
export function withBlanks(text: string, words: readonly string[]): string[] {
  const blanks = /\s*/y;
  const next = (length: number) => {
    blanks.lastIndex += length;
    return blanks.exec(text)?.[0] ?? "";
  };
  return [next(0), ...words.flatMap((word) => [word, next(word.length)])].filter(Boolean);
}

/** Takes the blanks that say nothing out of the words of a line, and puts them back, each with what `ofBlank` gives. */
export function withoutGaps(words: readonly string[]) {
  const pauses = pausesIn(words);
  const isLeft = words.map((word, index) => !isBlank(word) || pauses.has(index));
  const only = <T>(list: readonly T[]) => list.filter((_, index) => isLeft[index]);
  return {
    only,
    restore<T>(list: readonly T[], ofBlank: (blank: string) => T): T[] {
      let at = 0;
      return words.map((word, index) => (isLeft[index] ? list[at++]! : ofBlank(word)));
    },
  };
}
