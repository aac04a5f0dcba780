import { HAN } from "../../rules/chinese/chineseText.ts";

interface TextRun {
  readonly text: string;
  /** Belongs in the Chinese font. */
  readonly chinese: boolean;
}

const CHINESE = new RegExp(`[${HAN}]+`, "g");

/** "Hello 你好!" gives "Hello ", 你好 and "!". */
export function splitHanRuns(text: string): TextRun[] {
  const runs: TextRun[] = [];
  let from = 0;
  for (const { index, 0: run } of text.matchAll(CHINESE)) {
    if (index > from) runs.push({ text: text.slice(from, index), chinese: false });
    runs.push({ text: run, chinese: true });
    from = index + run.length;
  }
  if (from < text.length) runs.push({ text: text.slice(from), chinese: false });
  return runs;
}
