import { lineSoundPath } from "../../learner/sound/soundFiles.ts";
import type { Sound } from "../../learner/sound/soundPlayer.ts";
import type { DialogueLine, LearningText } from "../../rules/texts/texts.ts";

/** Of a word in a text. */
export interface WordPosition {
  readonly line: number;
  readonly word: number;
}

/** In place of a word: nobody has timed the words of the line, so none of them is lit up. */
export const UNTIMED = -1;

/** Where listening begins: behind the title. */
export const START: WordPosition = { line: 1, word: 0 };
export const isStart = ({ line, word }: WordPosition) => line === START.line && word <= START.word;

/** One line, read aloud. */
export const lineSound = ({ id, tSimplified, positions }: DialogueLine): Sound => ({
  path: lineSoundPath(id),
  words: tSimplified,
  ...fitting(startsOf(positions, 2), tSimplified.length),
});

/** An article read aloud in one piece, and the place of each of its words on the page. */
export interface WholeArticle {
  readonly sound: Sound;
  readonly positions: readonly WordPosition[];
}

/** The recording may begin with the title or after it; the number of its timing entries tells. */
export function wholeArticle({ textId, sentences, positions = {} }: LearningText): WholeArticle {
  const starts = startsOf(positions, 1);
  const all = sentences.flatMap(({ tSimplified }, line) => tSimplified.map((_, word) => ({ line, word })));
  const afterTitle = all.filter(({ line }) => line > 0);
  const timed = afterTitle.length === starts.length ? afterTitle : all;
  return {
    sound: {
      path: `cn_audio_articles/${textId}.mp3`,
      words: timed.map(({ line, word }) => sentences[line]!.tSimplified[word]!),
      ...fitting(starts, timed.length),
    },
    positions: timed,
  };
}

/** When each word begins: `element` of its timing entry. */
const startsOf = (positions: Readonly<Record<string, readonly unknown[]>>, element: number) =>
  Object.entries(positions)
    .sort(([one], [other]) => Number(one) - Number(other))
    .map(([, entry]) => Number(entry[element]));

/** Entries that don't fit the words light up nothing. */
const fitting = (wordStarts: readonly number[], words: number) =>
  wordStarts.length === words && wordStarts.every(Number.isFinite) ? { wordStarts } : {};

/** Lines whose recording has been timed, but for other words: nothing can be lit up in them. */
export const badlyTimed = ({ sentences }: Pick<LearningText, "sentences">) =>
  sentences.filter(({ positions, tSimplified }) => {
    const timed = Object.keys(positions).length;
    return timed > 0 && timed !== tSimplified.length;
  });
