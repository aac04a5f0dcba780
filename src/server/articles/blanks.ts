import { hasHan, isPunctuation } from "../../rules/chinese/chineseText.ts";
import { type Dictionary, piecesOf } from "../../rules/dictionary/index.ts";

/**
 * Blanks are kept between foreign words, "MacBook Pro", and where they stand for a comma: 在吗 晚上有空吗. Those that
 * only part words have done their work: between all words of a line, or where it would be cut in another way without
 * them, as 乒乓球拍 卖完了.
 */
export function withBlanks(sentence: string, words: readonly string[], dictionary: Dictionary): string[] {
  const runs = sentence.match(/\p{Script=Han}+/gu) ?? [];
  const arePartingAll = words.filter(hasHan).length <= runs.length;
  const usual = endsOf(piecesOf(dictionary, sentence.replace(/\s/g, "")));
  const ends = [...endsOf(words)];
  let at = 0;
  return words.flatMap((word, index) => {
    const [blank] = /^\s*/.exec(sentence.slice(at))!;
    at += blank.length + word.length;
    const around = [words[index - 1] ?? "", word];
    if (blank === "" || around.some(isPunctuation)) return [word];
    if (!around.some(hasHan)) return [" ", word];
    const isPause = !arePartingAll && around.every(hasHan) && usual.has(ends[index - 1]!);
    return isPause ? ["\u3000", word] : [word];
  });
}

/** After how many signs each word ends. */
function endsOf(words: readonly string[]): ReadonlySet<number> {
  let end = 0;
  return new Set(words.map((word) => (end += word.length)));
}
