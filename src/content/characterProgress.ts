/** How well a learner writes one character, and when it comes back. */
import { type Data, flag, isData, list, moment, type Of, real, type Report, text, whole } from "./kinds.ts";
import { field, record, required, sparse } from "./record.ts";

export const characterProgress = record("CharacterProgress", {
  character: required(["character", "0"], text),
  nextTraining: field(["nextTraining", "1"], moment, 0),
  learningStart: field(["learningStart", "2"], moment, 0),
  timesCorrect: field(["timesCorrect", "3"], whole, 0),
  timesIncorrect: field(["timesIncorrect", "4"], whole, 0),
  /** Right answers for each wrong one. */
  strength: field(["strength", "5"], real, 0),
  /** Words in which the learner wrote it. */
  inWords: sparse(["inWords", "6"], list(text), []),
  review: sparse(["review", "7"], flag, false),
  saved: sparse(["saved", "8"], flag, false),
});
export interface CharacterProgress extends Of<typeof characterProgress> {}

/** Reads a document of "learning_chars". Dates that it lacks are the moment of reading. */
export const characterProgressFromDocument = (
  document: Data | null | undefined,
  now: number,
  report: Report,
) =>
  isData(document)
    ? characterProgress.fromCloud(
        // Older documents name the character like a word.
        { nextTraining: now, learningStart: now, character: document.simplified ?? null, ...document },
        report,
      )
    : undefined;

/** With one decimal. Anyone who made no mistake yet counts as having made one: the figure stays finite. */
export const strengthOf = (timesCorrect: number, timesIncorrect: number) =>
  Math.round((timesCorrect / Math.max(timesIncorrect, 1)) * 10) / 10;
