import { shownPinyin } from "../chinese/pinyin.ts";
import type { Dictionary } from "./dictionary.ts";

/** What readings and meanings of running text are chosen from. */
export interface KnownWord {
  /** With tone digits, the most common first. */
  readonly readings: readonly string[];
  /** What each of them means: our own few words alone, where we have some. */
  readonly senses: readonly (readonly string[])[];
  /** What the open dictionary says beside our own words. */
  readonly others?: readonly (readonly string[])[];
  /** One of the words that learners are examined in. */
  readonly isListed: boolean;
  /** "noun", "verb"; missing where nobody says. */
  readonly kind?: string;
}

/** What a word means when it is read like that: 还 huán isn't "still". */
export const sensesAs = (known: KnownWord, pinyin: string): readonly string[] =>
  known.senses[readingOf(known, pinyin)] ?? [];

/** Which of its readings that is. */
export function readingOf({ readings }: KnownWord, pinyin: string) {
  if (readings.length === 1) return 0;
  const said = pinyin.toLowerCase();
  // 上 has lost its tone in 桌子上, but not its meaning.
  return Math.max(
    0,
    readings.findIndex((typed) => shownPinyin(typed).toLowerCase() === said),
  );
}

/** Words as the rules for running text look them up. */
export interface WordBook {
  find(word: string): KnownWord | undefined;
  /** The level at which a learner can read a word; 8 when no level is enough. */
  levelOf(word: string): number;
}

export function wordBookOf(dictionary: Dictionary): WordBook {
  const levels = dictionary.levels();
  const ofCharacter = new Map<string, number>();
  for (const [word, level] of levels) {
    for (const character of word) {
      ofCharacter.set(character, Math.min(level, ofCharacter.get(character) ?? 8));
    }
  }
  return {
    find(word) {
      const row = dictionary.find(word);
      if (row === undefined) return undefined;
      const readings = dictionary.readings(row);
      return {
        readings: readings.map((reading) => reading.pinyin),
        senses: readings.map(({ gloss, senses }) => (gloss ? [gloss] : senses)),
        others: readings.map(({ gloss, senses }) => (gloss ? senses : [])),
        isListed: levels.has(word),
        kind: dictionary.cell("kind", row),
      };
    },
    /** 每天 is no listed word, but anyone who knows 每 and 天 can read it. */
    levelOf: (word) =>
      levels.get(word) ?? Math.max(...Array.from(word, (character) => ofCharacter.get(character) ?? 8)),
  };
}

/** The words of one text come up again and again. */
export function remembering({ find, levelOf }: WordBook): WordBook {
  const known = new Map<string, ReturnType<typeof find>>();
  return {
    levelOf,
    find(word) {
      if (!known.has(word)) known.set(word, find(word));
      return known.get(word);
    },
  };
}
