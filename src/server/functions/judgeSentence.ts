import type { CloudFunction } from "../functionContext.ts";

/** Nobody writes longer sentences in an exercise; they would only keep the server busy. */
const LONGEST = 300;

/** Judges a sentence of the learner's own. */
export const judgeSentence: CloudFunction<"judgeSentence"> = async (asked, { workshop }) => {
  const { answer, model } = asked;
  if (Math.max(answer.length, model.length) > LONGEST) return [false, false, answer, ""];
  return workshop.judgeSentence(asked);
};
