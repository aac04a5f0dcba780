import { type Chance, shuffled } from "../../../rules/chance.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import {
  areNear,
  askedEntry,
  canMean,
  meaningOf,
  meaningOnTile,
  shortMeaning,
  soundsLike,
} from "./answerMeanings.ts";

export interface MatchingPair {
  readonly word: WordDetails;
  readonly partner: string;
}

const PAIRS = 5;
/** The other pairs come from words of earlier days. */
const FROM_SESSION = 3;

/**
 * Five words of the same length with their pinyin or meaning, the asked word among them. No two partners are
 * alike and no word fits another's: 教 is also read jiào, as 叫 is. Undefined when there are too few such words.
 */
export function matchingPairs(
  partners: "pinyin" | "english",
  askedWord: WordDetails,
  session: readonly WordDetails[],
  others: readonly WordDetails[],
  chance: Chance,
): MatchingPair[] | undefined {
  const byMeaning = partners === "english";
  const partnerOf = (word: WordDetails) => {
    const entry = askedEntry(word);
    return (byMeaning ? meaningOnTile(shortMeaning(meaningOf(entry))) : (entry.pinyin ?? "")).trim();
  };
  const fits = byMeaning ? canMean : soundsLike;
  const pairs: MatchingPair[] = [];
  const tryToAdd = (word: WordDetails) => {
    const partner = partnerOf(word);
    const isTaken = pairs.some(
      (pair) =>
        pair.word.word === word.word ||
        pair.partner === partner ||
        fits(pair.word, partner) ||
        fits(word, pair.partner) ||
        (byMeaning && areNear(pair.partner, partner)),
    );
    if (partner !== "" && word.word.length === askedWord.word.length && !isTaken)
      pairs.push({ word, partner });
  };
  const fill = (words: Iterable<WordDetails>, count: number) => {
    for (const word of words) if (pairs.length < count) tryToAdd(word);
  };
  fill([askedWord, ...shuffled(session, chance)], FROM_SESSION);
  fill([...others, ...session], PAIRS);
  return pairs.length === PAIRS && pairs[0]?.word === askedWord ? pairs : undefined;
}
