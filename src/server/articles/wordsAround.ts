import type { DialogueLine } from "../../rules/texts/texts.ts";

type Words = Pick<DialogueLine, "tSimplified" | "tPinyin">;

/** How much two texts have in common before and behind what differs. */
export function sameEnds(
  before: ArrayLike<string>,
  now: ArrayLike<string>,
): [same: number, sameBehind: number] {
  const shorter = Math.min(before.length, now.length);
  let same = 0;
  while (same < shorter && before[same] === now[same]) same++;
  let sameBehind = 0;
  while (
    sameBehind < shorter - same &&
    before[before.length - 1 - sameBehind] === now[now.length - 1 - sameBehind]
  )
    sameBehind++;
  return [same, sameBehind];
}

const BLANKS = /\p{Script=Han}\s+\p{Script=Han}/u;

/**
 * A line that says something else now, in pieces: the words before and behind the change stay as somebody has parted and
 * read them, and what stands between them has no reading yet. Words that touch the change may have become other ones.
 */
export function wordsAround(line: DialogueLine | undefined, chinese: string): Words {
  // Where the author parts the words now, all are as typed.
  const isParted = BLANKS.test(chinese) && !BLANKS.test(line?.tSimplified.join("") ?? "");
  if (!line || line.typed !== undefined || isParted) return { tSimplified: [chinese], tPinyin: [""] };
  let at = 0;
  const words = line.tSimplified.map((text, index) => ({
    text,
    reading: line.tPinyin[index] ?? "",
    begins: at,
    ends: (at += text.length),
  }));
  const before = line.tSimplified.join("");
  const [same, sameBehind] = sameEnds(before, chinese);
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
