import { hasTone } from "../../../rules/chinese/pinyin.ts";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import { involves, tellsSound } from "../../../rules/words/exercises.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { areNear, askedEntry, canMean, isSaidAs, meaningOf, soundsLike } from "../engine/answerMeanings.ts";
import { optionKind } from "../engine/answerOptions.ts";
import type { Exercise } from "../engine/trainingSession.ts";

/** For each place to fill the option that lies there. */
type Filling = readonly (number | undefined)[];

export const emptyFilling = (blanks: number): Filling => Array.from({ length: blanks }, () => undefined);

export const isFull = (filling: Filling) => filling.every((option) => option !== undefined);

/** A chosen option is taken back, another one fills the first empty place. A single place takes the new one. */
export function tapOption(filling: Filling, option: number): Filling {
  const index = filling.indexOf(option);
  if (index >= 0) return filling.with(index, undefined);
  if (filling.length === 1) return [option];
  return isFull(filling) ? filling : filling.with(filling.indexOf(undefined), option);
}

export interface Judgement {
  readonly isCorrect: boolean;
  /** For each place whether it is right. */
  readonly blanks: readonly boolean[];
  /** Another word, which is right as well. */
  readonly alternative?: WordDetails;
}

/** The options are characters or words. */
export const isChinese = (type: ExerciseType) => optionKind(type) === "characters" || involves(type, "word");

type Asked = Pick<Exercise, "type" | "word" | "prompt" | "choice">;

/** How a tile sounds in the asked word: 行 is háng in 银行. Nobody says a light syllable alone. */
export function syllableIn({ type, word, prompt }: Asked, option: WordDetails) {
  const index = optionKind(type) === "characters" ? Array.from(word.word).indexOf(option.word) : -1;
  const syllable = prompt.pinyin.split(" ")[index];
  return syllable && hasTone(syllable) && soundsLike(option, syllable) ? syllable : undefined;
}

/** 情感 is "feeling", and 感情, of the same characters, "feelings". */
const isTurnedRound = (built: WordDetails, { word }: WordDetails, english: string) =>
  Array.from(built.word).toSorted().join("") === Array.from(word).toSorted().join("") &&
  areNear(english, meaningOf(askedEntry(built)));

/** `find` looks up a word that the learner has built, as it is read where only its sound was asked. */
export async function judgeFilling(
  { type, word, prompt, choice }: Asked,
  filling: Filling,
  find: (here: WordHere) => Promise<WordDetails | undefined>,
): Promise<Judgement> {
  const options = choice?.options ?? [];
  const correct = choice?.correct ?? [];
  const chosen = filling.map((option) => options[option ?? -1] ?? "");
  const blanks = chosen.map((text, index) => text === options[correct[index] ?? -1]);
  const allRight = { isCorrect: true, blanks: blanks.map(() => true) };
  if (blanks.every(Boolean)) return allRight;
  const kind = optionKind(type);
  if (isChinese(type)) {
    const pinyin = tellsSound(type) ? prompt.pinyin : "";
    const built = await find({ word: chosen.join(""), pinyin, form: "" });
    const fits =
      built &&
      (tellsSound(type)
        ? soundsLike(built, prompt.pinyin)
        : isSaidAs(prompt.english, built) || isTurnedRound(built, word, prompt.english));
    if (fits) return { ...allRight, alternative: built };
  }
  if (kind === "english" && canMean(word, chosen[0]!.replace(/^\[[^\]]*\]/, ""))) return allRight;
  return { isCorrect: false, blanks };
}
