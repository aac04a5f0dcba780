import { judgeOwnSentence } from "../../rules/chinese/ownSentences.ts";
import type { CloudFunction } from "../functionContext.ts";
import { traditionalWith } from "./traditionalWith.ts";

/** Nobody writes longer sentences in an exercise; they would only keep the server busy. */
const LONGEST = 300;

/** Judges a sentence of the learner's own by the rules that the phone has too. */
export const judgeSentence: CloudFunction<"judgeSentence"> = (
  { answer, isSimplified, model },
  { dictionary },
) => {
  if (Math.max(answer.length, model.length) > LONGEST) return [false, false, answer, ""];
  const inScript = isSimplified ? undefined : traditionalWith(dictionary());
  const { judgement, correction, explanation } = judgeOwnSentence(answer, [model], inScript);
  return [judgement !== "unsure", judgement === "right", correction, explanation];
};
