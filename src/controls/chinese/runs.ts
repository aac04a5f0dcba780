import { HAN } from "../../content/chineseText.ts";

interface TextRun {
  readonly text: string;
  /** Belongs in the Chinese font. */
  readonly chinese: boolean;
}

const CHINESE = new RegExp(`[${HAN}]+`, "g");
/** All but plain Latin words, digits, blanks and emoji: takes Chinese punctuation along. */
const NOT_LATIN = /[^\w\s\u{10000}-\u{10FFFF}]+/gu;

function split(text: string, chinese: RegExp): TextRun[] {
  const runs: TextRun[] = [];
  let from = 0;
  for (const { index, 0: run } of text.matchAll(chinese)) {
    if (index > from) runs.push({ text: text.slice(from, index), chinese: false });
    runs.push({ text: run, chinese: true });
    from = index + run.length;
  }
  if (from < text.length) runs.push({ text: text.slice(from), chinese: false });
  return runs;
}

/** "Hello 你好!" gives "Hello ", 你好 and "!". */
export const splitHanRuns = (text: string) => split(text, CHINESE);

/** "看，Mila！" gives 看，, "Mila" and ！. */
export const splitLatinRuns = (text: string) => split(text, NOT_LATIN);
