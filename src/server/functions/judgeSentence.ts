import { userSettings } from "../../rules/people/settings.ts";
import type { CloudFunction } from "../functionContext.ts";

/** Judges a sentence of the learner's own. */
export const judgeSentence: CloudFunction<"judgeSentence"> = async (
  { answer, words, model },
  { judge, documents, person },
) => {
  const judged = await judge?.({
    sentence: answer,
    words: words.toSorted(),
    example: model,
    level: userSettings.in(documents, person.uid).hsk,
  });
  return judged
    ? [true, judged.isCorrect, judged.correction, judged.explanation]
    : [false, false, answer, ""];
};
