import type { CloudFunctionsClient } from "../../../cloud/functions.ts";
import { withoutMarks } from "../../../content/chineseText.ts";
import { judgeOwnSentence, type SentenceJudgement } from "../../../content/ownSentences.ts";
import type { OpenQuestion } from "../../../content/texts.ts";
import { cutIntoWords, judgeByWordOrder, orderOf } from "../../../content/wordOrder.ts";
import type { Cloud } from "../../../data/cloud/cloud.ts";
import { askSoon } from "../answers.ts";

interface Writing {
  readonly lang: string;
  toPreferredScript(word: string): string;
}

/** The model answer and the others that are right, each cut into words. */
const modelsOf = ({ answer }: OpenQuestion) => [
  answer.tSimplified,
  ...(answer.tSimplifiedAlt ?? []).map((other) => other.split(" ")),
];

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
): Promise<SentenceJudgement> {
  const models = modelsOf(question).map((model) => orderOf(model, toPreferredScript));
  const plain = withoutMarks(answer);
  const isFree = models.some((model) => {
    const cut = cutIntoWords(plain, model.words);
    return cut !== undefined && judgeByWordOrder(model, cut) === "right";
  });
  const answers = models.map((model) => model.words.join(""));
  const byRules = judgeOwnSentence(answer, isFree ? [answer] : answers, toPreferredScript);
  if (byRules.judgement === "right") return byRules;
  const reply = await askSoon(cloud, () =>
    cloud.call("judgeSentence", { answer, isSimplified: lang === "zh-Hans", words, model: answers[0] ?? "" }),
  );
  if (!reply) return byRules;
  const [isJudged, isCorrect, correction, explanation] = reply;
  return {
    judgement: isJudged ? (isCorrect ? "right" : "wrong") : "unsure",
    correction: correction.trim() || answer,
    explanation,
  };
}
