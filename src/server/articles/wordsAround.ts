import type { DialogueLine } from "../../rules/texts/texts.ts";

type Words = Pick<DialogueLine, "tSimplified" | "tPinyin">;

/**
 * A line that says something else now, in pieces: the words before and behind the change stay as somebody has parted and
 * read them, and what stands between them has no reading yet. Words that touch the change may have become other ones.
 */
export function wordsAround(line: DialogueLine | undefined, chinese: string): Words {
  // Where the author has parted the words, all are as typed.
  const isParted = /\p{Script=Han} +\p{Script=Han}/u.test(chinese);
  if (!line || line.typed !== undefined || isParted) return { tSimplified: [chinese], tPinyin: [""] };
  let at = 0;
  const words = line.tSimplified.map((text, index) => ({
    text,
    reading: line.tPinyin[index] ?? "",
    begins: at,
    ends: (at += text.length),
  }));
  const before = line.tSimplified.join("");
  const shorter = Math.min(before.length, chinese.length);
  let same = 0;
  while (same < shorter && before[same] === chinese[same]) same++;
  let sameBehind = 0;
  while (sameBehind < shorter - same && before.at(-1 - sameBehind) === chinese.at(-1 - sameBehind))
    sameBehind++;
  const first = words.filter(({ ends }) => ends < same);
  const last = words.filter(({ begins }) => begins > before.length - sameBehind);
  const behind = last[0] ? before.length - last[0].begins : 0;
  const changed = { text: chinese.slice(first.at(-1)?.ends ?? 0, chinese.length - behind), reading: "" };
  const pieces = [...first, changed, ...last];
  return { tSimplified: pieces.map(({ text }) => text), tPinyin: pieces.map(({ reading }) => reading) };
}

/** The same as `describeLine` takes it. */
export const piecesIn = ({ tSimplified, tPinyin, typed }: DialogueLine) =>
  typed === undefined && tSimplified.length === tPinyin.length
    ? tSimplified.map((text, index) => ({ text, reading: tPinyin[index]! }))
    : undefined;
