import type { Known } from "../../../learner/knowledge.ts";
import { shuffled, type Chance } from "../../../rules/chance.ts";

const MOST_WORDS = 4;
const ENOUGH = 3;

/**
 * Which of its words a question asks for: those of the learner's level first, then easier ones, then harder ones. A
 * fourth word only joins when it is easier than the level.
 */
export function wordsToInclude(
  words: readonly string[],
  levels: Known<ReadonlyMap<string, number>>,
  level: number,
  chance: Chance,
): string[] {
  const levelOf = (word: string) => levels && (levels.get(word) ?? 0);
  const chosen = shuffled(
    words.filter((word) => levelOf(word) === level),
    chance,
  );
  const others = words.filter((word) => levelOf(word) !== level);
  const isEasy = (word: string) => (levelOf(word) ?? Infinity) < level;
  const byLevel = (one: string, other: string) => (levelOf(one) ?? Infinity) - (levelOf(other) ?? Infinity);
  const easy = others.filter(isEasy).toSorted((one, other) => byLevel(other, one));
  const hard = others.filter((word) => !isEasy(word)).toSorted(byLevel);
  for (const word of [...easy, ...hard]) {
    if (chosen.length < ENOUGH || (chosen.length === ENOUGH && isEasy(word))) chosen.push(word);
  }
  return chosen.slice(0, MOST_WORDS);
}
