/** What a learner knows of one word, and when it comes back. The rules that change it are in wordSchedule.ts. */

import { exerciseType } from "../records/codes.ts";
import {
  type Data,
  flag,
  isData,
  type Kind,
  list,
  mapFrom,
  moment,
  type Of,
  orNull,
  type ReportFault,
  text,
  whole,
} from "../records/kinds.ts";
import { field, optional, recordAt, required } from "../records/record.ts";

/** Older documents hold a single value where a list belongs. */
const oneOrMore = <T>(kind: Kind<T>): Kind<readonly T[]> => ({
  ...list(kind),
  read: (stored, form, report) => list(kind).read(Array.isArray(stored) ? stored : [stored], form, report),
});

export const wordProgress = recordAt("learning_words/{uid} | {word}", "WordProgress", {
  simplified: required("simplified", text),
  nextTraining: field("nextTraining", moment, 0),
  learningStart: field("learningStart", moment, 0),
  /** Right answers at each word level, from 0 up. */
  correctAtLevel: field("correctAtLevel", list(whole), []),
  currentLearningStart: field("currentLearningStart", moment, 0),
  exercisesCorrect: field("exercisesCorrect", mapFrom(exerciseType, whole), {}),
  exercisesIncorrect: field("exercisesIncorrect", mapFrom(exerciseType, whole), {}),
  inCorrectAtLevel: field("inCorrectAtLevel", list(whole), []),
  /** 0 and above: studied. -1: met in a text. -2: never practised. */
  userWordLevel: field("userWordLevel", whole, -1),
  /** Right answers that count towards the next word level. */
  qualifyingCorrect: field("qualifyingCorrect", whole, 0),
  /** HSK level of the word: 0 for none, 7 for the band 7-9. */
  hskLevel: field("level", whole, 0),
  levelReachedDate: field("levelReachedDate", list(orNull(moment)), []),
  lastExercise: field("lastExercise", oneOrMore(exerciseType), []),
  lastExerciseIsCorrect: field("lastExerciseIsCorrect", oneOrMore(flag), []),
  wordKnown: field("wordKnown", flag, false),
  review: field("review", flag, false),
  /** On the learner's own word list. */
  saved: field("saved", flag, false),
  studyFulfilled: field("studyFulfilled", flag, false),
  /** The word level on which the last answer was given. */
  answeredFrom: optional("answeredFrom", whole),
  /** When that was: the server notes it. */
  answeredAt: optional("answeredAt", moment),
});
export interface WordProgress extends Of<typeof wordProgress> {}

const DEFAULTS = wordProgress.fromCloud({ simplified: "" })!;

/** A word before its first exercise. It begins on the lowest level, so it has a place there for answers. */
export const newWordProgress = (
  simplified: string,
  hskLevel: number,
  now: number,
  userWordLevel = -2,
): WordProgress => ({
  ...DEFAULTS,
  simplified,
  hskLevel,
  userWordLevel,
  nextTraining: now,
  learningStart: now,
  currentLearningStart: now,
  correctAtLevel: [0],
  inCorrectAtLevel: [0],
});

/** Some documents only count right and wrong answers. */
function withLevels(document: Data, now: number): Data {
  const { timesCorrect, timesIncorrect } = document;
  const isNew = ["correctAtLevel", "inCorrectAtLevel", "userWordLevel", "levelReachedDate"].some(
    (key) => key in document,
  );
  if (isNew || typeof timesCorrect !== "number" || typeof timesIncorrect !== "number") return document;
  const isKnown = timesCorrect > 0 && timesCorrect / (timesCorrect + timesIncorrect) >= 0.7;
  const userWordLevel = isKnown ? Math.min(4, Math.floor(timesCorrect / 3)) : 0;
  const levels = Array.from({ length: userWordLevel + 1 }, (_, level) => level);
  return {
    ...document,
    userWordLevel,
    correctAtLevel: isKnown
      ? levels.map((level) => Math.max(0, Math.min(3, timesCorrect - 3 * level)))
      : [timesCorrect],
    inCorrectAtLevel: isKnown
      ? levels.map((level) => (timesIncorrect - 2 * level > 2 ? 2 : 0))
      : [timesIncorrect],
    levelReachedDate: levels.map(() => now),
  };
}

/** Reads a document of "learning_words". Dates that it lacks are the moment of reading. */
export const wordProgressFromDocument = (
  document: Data | null | undefined,
  now: number,
  report: ReportFault,
) =>
  isData(document)
    ? wordProgress.fromCloud(
        { nextTraining: now, learningStart: now, currentLearningStart: now, ...withLevels(document, now) },
        report,
      )
    : undefined;

export const isStudied = ({ userWordLevel }: WordProgress) => userWordLevel >= 0;

/** A word only met while reading is new, not due. One without an HSK level counts only while it is saved. */
export const isDue = (word: WordProgress, now: number) =>
  word.nextTraining < now && (word.saved || (isStudied(word) && word.hskLevel > 0));
