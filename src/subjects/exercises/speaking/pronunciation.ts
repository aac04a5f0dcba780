/**
 * How well somebody said a word or a sentence, from what a recogniser heard. Sounds are compared, not characters:
 * 他 and 她 sound alike, and no recogniser can tell them apart.
 */

import { isPunctuation, withoutMarks } from "../../../rules/chinese/chineseText.ts";
import { isSameSyllable, withoutTone } from "../../../rules/chinese/pinyin.ts";
import { sum } from "../../../rules/lists.ts";
import { spokenForms } from "./spokenNumbers.ts";

/** 4 excellent, 3 good, 2 okay, 1 mispronounced, 0 incorrect. */
type Score = 0 | 1 | 2 | 3 | 4;

export interface Assessment {
  /** doubtful: neither right nor wrong can be told, so it counts as nothing. */
  readonly status: "passed" | "failed" | "doubtful";
  /** For each character that was to be said; undefined for punctuation. */
  readonly scores: readonly (Score | undefined)[];
}

interface SyllableSound {
  readonly character: string;
  readonly syllable: string;
}

/** The readings of a character; none when the dictionary can't tell. */
type ReadingsOf = (character: string) => readonly string[];

/** One for each character of the sentence, undefined for punctuation. */
function soundsOf(words: readonly string[], pinyin: readonly string[]) {
  return words.flatMap((word, index): (SyllableSound | undefined)[] => {
    const syllables = (pinyin[index] ?? "").split(/\s+/);
    const characters = Array.from(word);
    if (isPunctuation(word)) return characters.map(() => undefined);
    return characters.map((character, at) => ({
      character,
      syllable: syllables.length === characters.length ? syllables[at]! : "",
    }));
  });
}

/** Sounds that learners mix up most: zh and z, n and l, -n and -ng. */
const coarse = (syllable: string) =>
  withoutTone(syllable)
    .replace(/^([zcs])h/, "$1")
    .replace(/^l/, "n")
    .replace(/ng$/, "n");

function closeness(
  { character, syllable }: SyllableSound,
  heardCharacter: string,
  readingsOf: ReadingsOf,
): Score {
  // 两 is written with the digit of 二.
  if (heardCharacter === character || (heardCharacter === "二" && character === "两")) return 4;
  const readings = readingsOf(heardCharacter);
  // Foreign letters, or a dictionary out of reach: that says nothing about the learner.
  if (readings.length === 0 || syllable === "") return 1;
  const best = readings.map((reading): Score => {
    if (withoutTone(reading) !== withoutTone(syllable)) return coarse(reading) === coarse(syllable) ? 1 : 0;
    return isSameSyllable(reading, syllable) ? 4 : 2;
  });
  return Math.max(...best) as Score;
}

/** Lays what was heard beside what was to be said, so that the most fits. What has no partner wasn't said. */
function align(
  sounds: readonly SyllableSound[],
  heardCharacters: readonly string[],
  readingsOf: ReadingsOf,
): Score[] {
  let rows: { sum: number; scores: readonly Score[] }[] = Array.from(
    { length: heardCharacters.length + 1 },
    () => ({
      sum: 0,
      scores: [],
    }),
  );
  for (const sound of sounds) {
    const next: typeof rows = [];
    for (const [index, above] of rows.entries()) {
      let best = { sum: above.sum, scores: [...above.scores, 0 as Score] };
      const before = rows[index - 1];
      if (before) {
        const score = closeness(sound, heardCharacters[index - 1]!, readingsOf);
        const paired = { sum: before.sum + score, scores: [...before.scores, score] };
        if (paired.sum > best.sum) best = paired;
        if (next[index - 1]!.sum > best.sum) best = next[index - 1] as typeof best;
      }
      next.push(best);
    }
    rows = next;
  }
  return [...rows.at(-1)!.scores];
}

const PASSES = 3;

interface Heard {
  /** In syllables: what was said beyond the text counts as well. */
  readonly length: number;
  readonly scores: readonly Score[];
}
const meanOf = ({ scores, length }: Heard) => sum(scores) / Math.max(scores.length, length);

/** `guesses`: what the recogniser may have heard, the most likely first. */
export function assess(
  { words, pinyin }: { readonly words: readonly string[]; readonly pinyin: readonly string[] },
  guesses: readonly string[],
  readingsOf: ReadingsOf,
): Assessment {
  const soundsAsked = soundsOf(words, pinyin);
  const sounds = soundsAsked.filter((sound) => sound !== undefined);
  const scoresOf = (guess: string) =>
    spokenForms(guess)
      .map((form) => Array.from(withoutMarks(form)))
      .map((characters) => ({ length: characters.length, scores: align(sounds, characters, readingsOf) }))
      .reduce((one, other) => (meanOf(other) > meanOf(one) ? other : one));
  const [first, ...others] = guesses.map(scoresOf);
  if (!first) return { status: "doubtful", scores: [] };
  // What only a later guess has was said less clearly.
  const scores = first.scores.map((score, index) =>
    Math.max(score, ...others.map((other) => Math.min(3, other.scores[index]!))),
  ) as Score[];

  const missing = scores.filter((score) => score === 0).length;
  // One syllable may be misheard; two together are a word that wasn't said.
  const hasGap = scores.some((score, index) => score === 0 && scores[index + 1] === 0);
  const isGood = meanOf({ ...first, scores }) >= PASSES && !hasGap;
  const status = isGood ? "passed" : missing * 2 >= sounds.length ? "failed" : "doubtful";
  const remainingScores = [...scores];
  return { status, scores: soundsAsked.map((sound) => sound && remainingScores.shift()) };
}
