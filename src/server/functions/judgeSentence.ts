import { judgeOwnSentence } from "../../rules/chinese/ownSentences.ts";
import { kindsIn } from "../../rules/dictionary/index.ts";
import type { CloudFunction } from "../functionContext.ts";
import { traditionalWith } from "./traditionalWith.ts";

/** Nobody writes longer sentences in an exercise; they would only keep the server busy. */
const LONGEST = 300;

/** Judges a sentence of the learner's own by rules, as far as they need no more than the one model. */
export const judgeSentence: CloudFunction<"judgeSentence"> = async (
  { answer, isSimplified, model },
  { dictionary, wordBook, inSimplified },
) => {
  if (Math.max(answer.length, model.length) > LONGEST) return [false, false, answer, ""];
  const simplify = isSimplified ? async (text: string) => text : inSimplified;
  const known = { tSimplified: [await simplify(model)], tPinyin: [""] };
  const judged = judgeOwnSentence(await simplify(answer), [known], kindsIn(wordBook().find));
  const inScript = isSimplified ? (text: string) => text : traditionalWith(dictionary());
  const explanation = judged.explanation.replace(/\p{Script=Han}+/gu, inScript);
  const isWrong = judged.judgement === "wrong";
  return [
    judged.judgement !== "unsure",
    judged.judgement === "right",
    isWrong ? inScript(judged.correction) : answer,
    explanation,
  ];
};
