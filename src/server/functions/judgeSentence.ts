import { judgeOwnSentence } from "../../content/ownSentences.ts";
import type { CloudFunction } from "../functionContext.ts";
import { traditionalWith } from "./traditional.ts";

/** Nobody writes longer sentences in an exercise; they would only keep the server busy. */
const LONGEST = 300;

/** Judges a sentence of the learner's own by the rules that the phone has too. */
export const judgeSentence: CloudFunction<"judgeSentence"> = (argument, { dictionary }) => {
  const [answer, isSimplified, , model] = Array.isArray(argument) ? argument : [];
  if (typeof answer !== "string" || typeof model !== "string") return [false, false, "", ""];
  if (Math.max(answer.length, model.length) > LONGEST) return [false, false, answer, ""];
  const inScript = isSimplified === false ? traditionalWith(dictionary()) : undefined;
  const { judgement, correction, explanation } = judgeOwnSentence(answer, [model], inScript);
  return [judgement !== "unsure", judgement === "right", correction, explanation];
};
