import { journeys } from "../../../journeys/journeys.ts";
import type { FeedbackDetails } from "../../../rules/support/feedbackDetails.ts";
import type { Exercise } from "../engine/trainingSession.ts";

/** Opens the form for a problem. It tells of the exercise. */
export function reportExercise(exercise: Exercise, more: FeedbackDetails = {}) {
  const { type, word, prompt, choice, sentence, openQuestion } = exercise;
  journeys().openFeedbackForm({
    kind: "bug",
    details: {
      exerciseType: type,
      practisedWord: word.word,
      pinyin: prompt.pinyin,
      meaning: prompt.english,
      choices: choice?.options,
      sentenceId: sentence?.id,
      sentenceGroupId: sentence?.groupId,
      openQuestionId: openQuestion?.id,
      questionGroupIds: openQuestion?.groupIds,
      ...more,
    },
  });
}
