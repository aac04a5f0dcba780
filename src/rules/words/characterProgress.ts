/** How well a learner writes one character, and when it comes back. */

import {
  type Data,
  flag,
  isData,
  list,
  moment,
  type Of,
  real,
  type ReportFault,
  text,
  whole,
  upTo,
} from "../records/kinds.ts";
import { field, recordAt, required } from "../records/record.ts";
import { DAY, MINUTE } from "../time.ts";

export const characterProgress = recordAt("learning_chars/{uid} | {character}", "CharacterProgress", {
  character: required("character", text),
  nextTraining: field("nextTraining", moment, 0),
  learningStart: field("learningStart", moment, 0),
  timesCorrect: field("timesCorrect", whole, 0),
  timesIncorrect: field("timesIncorrect", whole, 0),
  /** Right answers for each wrong one. */
  strength: field("strength", real, 0),
  /** Words in which the learner wrote it. */
  inWords: field("inWords", upTo(20_000, list(text, 1000)), []),
  review: field("review", flag, false),
  saved: field("saved", flag, false),
});
export interface CharacterProgress extends Of<typeof characterProgress> {}

/** Reads a document of "learning_chars". Dates that it lacks are the moment of reading. */
export const characterProgressFromDocument = (
  document: Data | null | undefined,
  now: number,
  report: ReportFault,
) =>
  isData(document)
    ? characterProgress.fromCloud(
        // Older documents name the character like a word.
        { nextTraining: now, learningStart: now, character: document.simplified ?? null, ...document },
        report,
      )
    : undefined;

/** When a character comes back after it was written. */
export const nextWriting = (now: number, isCorrect: boolean) => now + (isCorrect ? DAY : 10 * MINUTE);

/** With one decimal. Anyone who made no mistake yet counts as having made one: the figure stays finite. */
export const strengthOf = (timesCorrect: number, timesIncorrect: number) =>
  Math.round((timesCorrect / Math.max(timesIncorrect, 1)) * 10) / 10;
