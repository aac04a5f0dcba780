/** What a correction changes, in pieces. */
interface Piece {
  readonly text: string;
  readonly kind: "same" | "removed" | "added";
}

/** The longest text that both have, with its places in each. */
function common(one: string, other: string) {
  let best = { length: 0, at: 0, otherAt: 0 };
  for (let at = 0; at < one.length; at++) {
    for (let otherAt = 0; otherAt < other.length; otherAt++) {
      let length = 0;
      while (at + length < one.length && one[at + length] === other[otherAt + length]) length++;
      if (length > best.length) best = { length, at, otherAt };
    }
  }
  return best;
}

/** Whole pieces change, not single characters between two changes: that reads as people correct. */
export function differences(before: string, after: string): Piece[] {
  const { length, at, otherAt } = common(before, after);
  const begins = at === 0 && otherAt === 0;
  const ends = at + length === before.length && otherAt + length === after.length;
  const isWorthKeeping = length > 1 || begins || ends;
  if (length === 0 || !isWorthKeeping) {
    const pieces: Piece[] = [
      { text: before, kind: "removed" },
      { text: after, kind: "added" },
    ];
    return pieces.filter(({ text }) => text !== "");
  }
  return [
    ...differences(before.slice(0, at), after.slice(0, otherAt)),
    { text: before.slice(at, at + length), kind: "same" },
    ...differences(before.slice(at + length), after.slice(otherAt + length)),
  ];
}
