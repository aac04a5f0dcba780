import { sameValue } from "../../../cloud/apply.ts";
import type { ChoiceQuestion } from "../../../rules/texts/texts.ts";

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

const trimmed = (question: ChoiceQuestion) => ({
  ...question,
  question: question.question.trim(),
  correct: question.correct.trim(),
  incorrect: question.incorrect.map((answer) => answer.trim()),
});

export const savedQuestion = ({ edited }: QuestionEdit): ChoiceQuestion => trimmed(edited);

export const isQuestionChanged = ({ stored, edited }: QuestionEdit) =>
  !sameValue(trimmed(stored), trimmed(edited));

/** The first thing that is missing; empty when nothing is. */
export function questionFault({ edited: { question, correct, incorrect } }: QuestionEdit): string {
  if (question.trim() === "") return "Question cannot be empty";
  if (correct.trim() === "") return "Correct answer cannot be empty";
  return incorrect.some((answer) => answer.trim() === "") ? "Incorrect answers cannot be empty" : "";
}
