import { expect, test } from "vitest";
import { seededChance } from "../../../rules/testing/index.ts";
import {
  beginMatching,
  forgetMistake,
  isMatched,
  partnersInOrder,
  tapTile,
  type Attempt,
  type MatchingColumn,
} from "./matching.ts";

test("only the first try of a word counts, and a pair found late is matched all the same", () => {
  let matching = beginMatching(3, seededChance(1));
  const attempts: Attempt[] = [];
  const tap = (column: MatchingColumn, pair: number) => {
    const after = tapTile(matching, column, pair);
    matching = after.matching;
    if (after.attempt) attempts.push(after.attempt);
  };
  tap("words", 0);
  tap("words", 1);
  expect(matching.chosen.words).toBe(1);
  tap("words", 1);
  expect(matching.chosen.words).toBeUndefined();
  tap("partners", 2);
  tap("words", 1);
  expect(matching.mistake).toEqual({ words: 1, partners: 2 });
  tap("words", 1); // shows its mistake still
  expect(matching.chosen).toEqual({});
  matching = forgetMistake(matching);
  for (const pair of [1, 0, 2]) {
    expect(isMatched(matching)).toBe(false);
    expect(partnersInOrder(matching)).not.toEqual(matching.order.words);
    tap("words", pair);
    tap("partners", pair);
  }
  expect(isMatched(matching)).toBe(true);
  expect(partnersInOrder(matching)).toEqual(matching.order.words);
  expect(attempts).toEqual([
    { pair: 1, isCorrect: false },
    { pair: 0, isCorrect: true },
    { pair: 2, isCorrect: true },
  ]);
});
