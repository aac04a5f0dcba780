/** What stands around the right answer: wrong characters, syllables and meanings. */

import { haveSamePicture } from "../../../learner/words/wordPictures.ts";
import { type Chance, shuffled } from "../../../rules/chance.ts";
import { isSameSyllable } from "../../../rules/chinese/pinyin.ts";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import { EXERCISES } from "../../../rules/words/exercises.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import {
  answerMeaning,
  areNear,
  askedEntry,
  canMean,
  isShort,
  meaningOf,
  meaningOnTile,
  samePinyin,
} from "./answerMeanings.ts";

/** How many words to load as a source of wrong answers: fifteen give enough of everything, ten are in reserve. */
const POOL = 25;

export const poolWords = (
  candidates: readonly string[],
  levelWords: readonly string[],
  chance: Chance,
): string[] =>
  [...new Set([...candidates.slice(0, 15), ...shuffled(levelWords.filter(isShort), chance)])].slice(0, POOL);

const OPTION_KINDS = ["characters", "pinyin", "english"] as const;
type OptionKind = (typeof OPTION_KINDS)[number];

/** What the tiles of a word choice show. Undefined: the exercise has no such tiles. */
export const optionKind = (exercise: ExerciseType) =>
  OPTION_KINDS.find((kind) => kind === EXERCISES[exercise].asksFor);

export interface AnswerOptions {
  readonly options: readonly string[];
  /** The place of the right option for each character of the word, or for its meaning. */
  readonly correct: readonly number[];
}

const TILES = 9;
const MEANINGS = 6;

/** Mixes the right options with wrong ones, none of which looks like a right one. */
function mix(
  right: readonly string[],
  wrong: Iterable<string>,
  count: number,
  chance: Chance,
): AnswerOptions {
  const others = [...new Set(wrong)].filter((option) => option.trim() !== "" && !right.includes(option));
  const all = [...right, ...shuffled(others, chance).slice(0, Math.max(0, count - right.length))];
  const order = shuffled(all.keys(), chance);
  return {
    options: order.map((index) => all[index] ?? ""),
    correct: right.map((_, index) => order.indexOf(index)),
  };
}

/** Written in one way, so that equal syllables are equal: 中国 has a capital, 中 has none. */
const syllablesOf = (pinyin = "") =>
  samePinyin(pinyin)
    .split(" ")
    .filter((syllable) => syllable !== "");

/** Characters with their sound in the words of the pool. */
const soundsOf = (pool: readonly WordDetails[]) =>
  pool.flatMap((word) => {
    const syllables = syllablesOf(word.primary.pinyin);
    return Array.from(word.word, (character, index) => ({ character, sound: syllables[index] }));
  });

/** Words of the same length that nobody could tell from this one by what it means: 照相 and 拍照. */
function wordsNear({ word, similar = [] }: WordDetails, english: string, pool: readonly WordDetails[]) {
  const near = pool.filter(({ primary }) => areNear(english, meaningOf(primary)));
  return [...near, ...similar].flatMap(({ word: other = "" }) =>
    other !== word && other.length === word.length ? [other] : [],
  );
}

/** Who reads traditional characters would see the same tile twice: 着急 and 著名 both have 著, 想象 is 想像. */
const SAME_IN_TRADITIONAL: Readonly<Record<string, string>> = { 着: "著", 著: "着", 象: "像", 复: "覆" };

/** Many textbooks write 一起 as people say it, yì qǐ; here it is yī qǐ. */
const SPOKEN: Readonly<Record<string, string>> = { 一: "yí yì", 不: "bú" };
const spokenIn = ({ word }: WordDetails) => Array.from(word, (character) => SPOKEN[character] ?? "");

const tagged = (meaning: string, tag = "") => (tag === "" ? meaning : `[${tag}]${meaning}`);

/** The tiles of a word choice, in simplified characters. `pinyin` and `english` are those the exercise shows. */
export function wordOptions(
  kind: OptionKind,
  word: WordDetails,
  prompt: { readonly pinyin: string; readonly english: string; readonly tag: string },
  pool: readonly WordDetails[],
  chance: Chance,
): AnswerOptions {
  const own = syllablesOf(prompt.pinyin);
  switch (kind) {
    case "characters": {
      // A character of the same sound would be a right answer to what the learner hears or reads.
      const near = new Set(wordsNear(word, prompt.english, pool).flatMap((other) => Array.from(other)));
      for (const character of word.word) near.add(SAME_IN_TRADITIONAL[character] ?? "");
      const others = soundsOf(pool).filter(
        ({ character, sound }) => !near.has(character) && (sound === undefined || !own.includes(sound)),
      );
      return mix(
        Array.from(word.word),
        others.map(({ character }) => character),
        TILES,
        chance,
      );
    }
    case "pinyin": {
      // 长 is also read zhǎng, and the r of 面条儿 can't be said alone.
      const unfit = new Set([
        "r",
        ...[...Object.keys(word.readings), ...spokenIn(word)].flatMap(syllablesOf),
      ]);
      const others = pool.flatMap((other) => syllablesOf(other.primary.pinyin));
      return mix(
        own,
        others.filter(
          (syllable) => !unfit.has(syllable) && !own.some((right) => isSameSyllable(right, syllable)),
        ),
        TILES,
        chance,
      );
    }
    case "english": {
      const others = pool
        .map((other) => ({ other, meaning: answerMeaning(meaningOf(other.primary)) }))
        .filter(
          ({ other, meaning }) =>
            !canMean(word, meaning) && !canMean(other, prompt.english) && !areNear(meaning, prompt.english),
        );
      const right = tagged(meaningOnTile(answerMeaning(prompt.english)), prompt.tag);
      return mix(
        [right],
        others.map(({ other, meaning }) => tagged(meaningOnTile(meaning), other.primary.tag)),
        MEANINGS,
        chance,
      );
    }
  }
}

const WORDS = 6;

/** Words to choose from beside a picture, none of which it shows as well. */
export function pictureOptions(
  word: WordDetails,
  pool: readonly WordDetails[],
  chance: Chance,
): AnswerOptions {
  const english = meaningOf(askedEntry(word));
  const others = pool.filter(
    (other) => !areNear(english, meaningOf(other.primary)) && !haveSamePicture(word.word, other.word),
  );
  return mix(
    [word.word],
    others.map((other) => other.word),
    WORDS,
    chance,
  );
}
