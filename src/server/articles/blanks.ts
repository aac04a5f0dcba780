import { WEB_ADDRESS, hasHan, isBlank, pausesIn } from "../../rules/chinese/chineseText.ts";
import { pinyinMarksToNumbers } from "../../rules/chinese/pinyin.ts";
import {
  type Dictionary,
  type KnownWord,
  mayBeName,
  piecesOf,
  readLine,
  runsOf,
  wordByWord,
  type WordBook,
} from "../../rules/dictionary/index.ts";
import { EMOJI } from "../../rules/texts/sentences.ts";

/** But 好 谢谢 再见 are three answers. */
const SMALL = /^[^好对嗯哦喔行啊哈喂嘿唉]$/u;
/** Stand in phrases, and hardly in names. */
const GRAMMAR =
  /^(?:[我你您他她它这那哪谁是有在到得要去来吃说做给把被不没很太也都就还和跟的地了着过吗呢吧啊呀嘛啦一二两三四五六七八九十几]|[我你他她它咱]们)$/u;

/**
 * Authors can set the words of a line with blanks between all of them: 我 叫 娜娜。 In 好的 谢谢 and 我到了 你呢 they only
 * write a blank for a comma: there these part nothing that would be cut in another way, or whole phrases.
 */
export function arePartingWords(line: string, dictionary: Dictionary): boolean {
  if (!/\p{Script=Han}\s+\p{Script=Han}/u.test(line)) return false;
  const parts = line.match(/\p{Script=Han}+/gu) ?? [];
  // In a timetable marks and numbers part more.
  if (2 * line.match(/\p{Script=Han}\s+(?=\p{Script=Han})/gu)!.length < parts.length - 1) return false;
  const wordsOf = (text: string) => piecesOf(dictionary, text).filter(hasHan);
  const others = parts.filter((part) => wordsOf(part).length > 1);
  if (
    others.some((part) => wordsOf(part).some((word) => GRAMMAR.test(word))) ||
    2 * others.length >= parts.length
  )
    return false;
  const hasSmall = parts.length > 2 && parts.some((part) => SMALL.test(part));
  // 吃饭 睡觉 打豆豆 names nobody.
  if (others.length > 0 && !hasSmall && !/[。！？]$/.test(line)) return false;
  return hasSmall || wordsOf(line.replace(/\s/g, "")).join(" ") !== parts.join(" ");
}

/** A heading: 公 告, 停 水 通 知. The blanks stand inside its words. */
export const isSpacedOut = (line: string, dictionary: Dictionary) =>
  /^\p{Script=Han}(?:\s+\p{Script=Han})+$/u.test(line) &&
  piecesOf(dictionary, line.replace(/\s/g, "")).every(
    (word) => word.length > 1 && dictionary.find(word) !== undefined,
  );

/** The characters on both sides of each blank. */
const besideBlanks = (text: string) =>
  [...text.matchAll(/(?<=(\S))\s+(?=(\S))/gu)].map(([, before = "", after = ""]) => before + after);

/** Somebody does something in it, or it has many words: 老地方 见, 记得 带 伞. */
function isPhrase(run: string, dictionary: Dictionary) {
  const words = run.length > 3 ? piecesOf(dictionary, run) : [];
  const isDone = (word: string) => {
    const row = word.length === 1 ? dictionary.find(word) : undefined;
    return row !== undefined && dictionary.cell("kind", row) === "verb";
  };
  return words.length > 2 || (words.length > 1 && words.some(isDone));
}

/**
 * Whether the blanks of a corrected line set its words: they do where they part what stood side by side. `before` is the
 * text as it was; its own blanks stay. Beside new words a blank may be a comma, and between whole phrases it is one: 老地方见
 * 记得带伞.
 */
export function haveSetWords(line: string, before: string, dictionary: Dictionary): boolean {
  const oldBlanks = besideBlanks(before);
  const added = besideBlanks(line).filter(
    (pair) => /^\p{Script=Han}+$/u.test(pair) && !oldBlanks.includes(pair),
  );
  const arePhrases = runsOf(dictionary, line).every((run) => !hasHan(run) || isPhrase(run, dictionary));
  if (arePhrases) return false;
  if (added.some((pair) => before.includes(pair))) return true;
  return added.length > 0 && oldBlanks.length === 0 && arePartingWords(line, dictionary);
}

/** So long is a word at most that somebody sets, unless most others are short: 新北市立图书馆. */
const LONGEST_SET = 5;
const SHORT = 3.5;

const WHOLE = new RegExp(`(${WEB_ADDRESS}|${EMOJI})`, "u");

/**
 * The words of a line as its author has set them, whatever words they are. Who parts only one word of a long line leaves
 * the rest to us. Of the blanks only those stay that are part of the text.
 */
export function wordsSet(line: string, text: string, dictionary: Dictionary): string[] {
  const oldBlanks = besideBlanks(text);
  const runs = runsOf(dictionary, line).filter(hasHan);
  const areShort = runs.every((run) => run.length <= LONGEST_SET);
  const areMostlyShort = runs.join("").length <= SHORT * runs.length;
  const wordsOf = (run: string) => {
    if (!hasHan(run) || areShort) return [run];
    const words = piecesOf(dictionary, run);
    const isWord = (run.length <= LONGEST_SET || areMostlyShort) && !words.some((word) => GRAMMAR.test(word));
    return isWord ? [run] : words;
  };
  const parts = line.trim().split(/(\s+)/);
  return parts.flatMap((part, index) => {
    if (!isBlank(part))
      return part
        .split(WHOLE)
        .flatMap((one, at) => (at % 2 === 1 ? [one] : runsOf(dictionary, one).flatMap(wordsOf)));
    const [pair = ""] = besideBlanks(parts.slice(index - 1, index + 2).join(""));
    return oldBlanks.includes(pair) || /^[\p{L}\p{N}]+$/u.test(pair.replace(/\p{Script=Han}/gu, "。"))
      ? [part]
      : [];
  });
}

/**
 * What somebody has joined means what its parts do: 二楼 is "two floor", and only 花小茶, in whom no two characters belong
 * together, a name.
 */
export function bookWithSet(
  words: readonly string[],
  { dictionary, book }: { dictionary: Dictionary; book: WordBook },
) {
  const joined = new Map<string, KnownWord>();
  for (const word of words) {
    if (!hasHan(word) || mayBeName(word) || book.find(word)) continue;
    const parts = piecesOf(dictionary, word);
    if (parts.every((part) => part.length === 1 && !GRAMMAR.test(part))) continue;
    const tokens = parts.map((text) => ({ text }));
    const readings = readLine(tokens, new Map(), book).map((reading) => reading ?? "");
    const meaning = wordByWord(parts, readings, book).replaceAll(" · ", " ");
    if (!meaning || readings.includes("")) continue;
    const pinyin = pinyinMarksToNumbers(readings.join(" "));
    joined.set(word, { readings: [pinyin], senses: [[meaning]], isListed: false });
  }
  return { ...book, find: (word: string) => joined.get(word) ?? book.find(word) };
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
