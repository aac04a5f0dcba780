import type { CloudFunctionsClient } from "../../../cloud/functions.ts";
import { withoutMarks } from "../../../rules/chinese/chineseText.ts";
import {
  isSameSentence,
  judgeOwnSentence,
  type SentenceJudgement,
} from "../../../rules/chinese/ownSentences.ts";
import type { OpenQuestion } from "../../../rules/texts/texts.ts";
import { cutIntoWords, judgeByWordOrder, orderOf } from "../../../rules/chinese/wordOrder.ts";
import type { Cloud } from "../../../learner/cloud/cloud.ts";
import { askSoon } from "../recordAnswer.ts";

interface Writing {
  readonly lang: string;
  toPreferredScript(word: string): string;
}

/** The model answer and the others that are right, each cut into words. */
const modelsOf = ({ answer }: OpenQuestion) => [
  answer.tSimplified,
  ...(answer.tSimplifiedAlt ?? []).map((other) => other.split(" ")),
];

export interface JudgedSentence extends SentenceJudgement {
  /** The correction is known to be right. Otherwise it only lacks the mistakes that a rule has found. */
  readonly isRight: boolean;
}

/**
 * Looks at the answers that the lesson knows, also in their other right orders, before it asks the server. Without an
 * answer the phone goes by the same rules.
 */
export async function judgeSentence(
  answer: string,
  question: OpenQuestion,
  words: readonly string[],
  { lang, toPreferredScript }: Writing,
  cloud: CloudFunctionsClient & Pick<Cloud, "online">,
): Promise<JudgedSentence> {
  const models = modelsOf(question).map((model) => orderOf(model, toPreferredScript));
  const answers = models.map((model) => model.words.join(""));
  const isRight = (sentence: string) =>
    answers.some((model) => isSameSentence(model, sentence)) ||
    models.some((model) => {
      const cut = cutIntoWords(withoutMarks(sentence), model.words);
      return cut !== undefined && judgeByWordOrder(model, cut) === "right";
    });
  if (isRight(answer)) return { judgement: "right", correction: answer, explanation: "", isRight: true };
  const reply = await askSoon(cloud, () =>
    cloud.call("judgeSentence", { answer, isSimplified: lang === "zh-Hans", words, model: answers[0] ?? "" }),
  );
  if (!reply) {
    const byRules = judgeOwnSentence(answer, answers, toPreferredScript);
    return { ...byRules, isRight: isRight(byRules.correction) };
  }
  const [isJudged, isCorrect, corrected, explanation] = reply;
  const correction = corrected.trim() || answer;
  return {
    judgement: isJudged ? (isCorrect ? "right" : "wrong") : "unsure",
    correction,
    explanation,
    isRight: isCorrect || isRight(correction),
  };
}
