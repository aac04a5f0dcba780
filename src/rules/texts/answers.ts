/** What a learner answered to one question or sentence, and how often: nothing reads it yet. */

import { flag, mapFrom, moment, text, textUpTo, upTo, whole } from "../records/kinds.ts";
import { field, optional, record, recordAt } from "../records/record.ts";

const counts = {
  timestamp: optional("timestamp", moment),
};

const answer = record("Answer", {
  ...counts,
  isCorrect: optional("isCorrect", flag),
  timesAnswered: field("timesAnswered", whole, 0),
  correction: optional("correction", textUpTo(1000)),
});

export const answersTo = recordAt("cn_articles_user_answers/{uid} | {question}", "AnswersTo", {
  ...counts,
  id: optional("id", text),
  /** "se" for a sentence, "openQuestion" for a question. */
  type: optional("type", text),
  timesCorrect: field("timesCorrect", whole, 0),
  timesIncorrect: field("timesIncorrect", whole, 0),
  /** By what was typed. */
  answers: field("userAnswers", upTo(100_000, mapFrom(textUpTo(300), answer, 1000)), {}),
});
