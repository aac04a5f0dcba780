import { shuffled, type Chance } from "../../../rules/chance.ts";

export type MatchingColumn = "words" | "partners";

/** Two columns of tiles. Tiles go by the number of their pair, so two that read the same never mix. */
export interface Matching {
  readonly order: Readonly<Record<MatchingColumn, readonly number[]>>;
  readonly chosen: Readonly<Partial<Record<MatchingColumn, number>>>;
  readonly matched: ReadonlySet<number>;
  /** Two tiles that don't belong together, shown for a moment. */
  readonly mistake?: Readonly<Record<MatchingColumn, number>> | undefined;
  /** Words that were tried: only the first try of each counts. */
  readonly tried: ReadonlySet<number>;
}

export interface Attempt {
  readonly pair: number;
  readonly isCorrect: boolean;
}

export const beginMatching = (pairs: number, chance: Chance): Matching => ({
  order: {
    words: shuffled(Array(pairs).keys(), chance),
    partners: shuffled(Array(pairs).keys(), chance),
  },
  chosen: {},
  matched: new Set(),
  tried: new Set(),
});

export const isMatched = ({ order, matched }: Matching) => matched.size === order.words.length;

/** Once all are found, each partner stands beside its word. */
export const partnersInOrder = (matching: Matching) =>
  matching.order[isMatched(matching) ? "words" : "partners"];

export const forgetMistake = (matching: Matching): Matching => ({ ...matching, mistake: undefined });

/** Chooses a tile or leaves it again. With one in each column the pair is judged; `attempt` if that counts. */
export function tapTile(
  matching: Matching,
  column: MatchingColumn,
  pair: number,
): { matching: Matching; attempt?: Attempt } {
  const { chosen, matched, mistake, tried } = matching;
  if (matched.has(pair) || mistake?.[column] === pair) return { matching };
  if (chosen[column] === pair)
    return { matching: { ...matching, chosen: { ...chosen, [column]: undefined } } };
  const { words, partners }: Matching["chosen"] = { ...chosen, [column]: pair };
  if (words === undefined || partners === undefined) {
    return { matching: { ...matching, chosen: { words, partners } } };
  }
  const isCorrect = words === partners;
  const judged: Matching = {
    ...matching,
    chosen: {},
    tried: new Set([...tried, words]),
    ...(isCorrect ? { matched: new Set([...matched, words]) } : { mistake: { words, partners } }),
  };
  return tried.has(words) ? { matching: judged } : { matching: judged, attempt: { pair: words, isCorrect } };
}
