import type { Data } from "../../../content/kinds.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { Exercise } from "../engine/session.ts";

/** Opens the form for a problem. It tells of the exercise under the short keys that support knows. */
export function reportExercise(exercise: Exercise, more: Data = {}) {
  const { type, word, prompt, choice, sentence, openQuestion } = exercise;
  journeys().openFeedbackForm({
    kind: "bug",
    details: {
      g07kh: type,
      f63s2: word.word,
      df52d: prompt.pinyin,
      "83jds": prompt.english,
      ...(choice && { g03id: choice.options }),
      ...(sentence && { f2ifs: sentence.id, "93dd5": sentence.groupId }),
      ...(openQuestion && { sf35d: openQuestion.id, g9d85: openQuestion.groupIds }),
      ...more,
    },
  });
}
