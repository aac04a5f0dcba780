import type { ChoiceQuestion } from "../../../content/texts.ts";

/** A question in the editor, beside what is stored. */
export interface QuestionEdit {
  readonly stored: ChoiceQuestion;
  readonly edited: ChoiceQuestion;
  readonly isOpen: boolean;
  /** Somebody else has changed the same question; `stored` is theirs. The author chooses. */
  readonly clashes?: boolean;
}

export const loadedQuestion = (stored: ChoiceQuestion): QuestionEdit => ({
  stored,
  edited: stored,
  isOpen: false,
});

export const isQuestionChanged = ({ stored, edited }: QuestionEdit) =>
  stored.question !== edited.question ||
  stored.correct !== edited.correct ||
  stored.incorrect.some((answer, place) => answer !== edited.incorrect[place]);

/** The first thing that is missing; empty when nothing is. */
export function questionFault({ edited: { question, correct, incorrect } }: QuestionEdit): string {
  if (question.trim() === "") return "Question cannot be empty";
  if (correct.trim() === "") return "Correct answer cannot be empty";
  return incorrect.some((answer) => answer.trim() === "") ? "Incorrect answers cannot be empty" : "";
}

export const savedQuestion = ({ edited }: QuestionEdit): ChoiceQuestion => ({
  ...edited,
  question: edited.question.trim(),
  correct: edited.correct.trim(),
  incorrect: edited.incorrect.map((answer) => answer.trim()),
});
