import type { CloudFunctionsClient } from "../../../cloud/functions.ts";
import type { Cloud } from "../../../learner/cloud/cloud.ts";
import type { WordRepository } from "../../../learner/words/wordRepository.ts";
import type { Line } from "../../../rules/chinese/clauses.ts";
import {
  isSameSentence,
  judgeOwnSentence,
  type SentenceJudgement,
} from "../../../rules/chinese/ownSentences.ts";
import type { OpenQuestion } from "../../../rules/texts/texts.ts";
import { askSoon } from "../sentenceAnswers.ts";
import { differences } from "./differences.ts";

interface Judges {
  readonly cloud: CloudFunctionsClient & Pick<Cloud, "online">;
  readonly words: Pick<WordRepository, "inSimplified" | "vocabularyOf">;
}
interface Writing {
  readonly lang: string;
  toPreferredScript(text: string): string;
}

/** The model answer and the others that are right. */
function modelsOf({ answer }: OpenQuestion): Line[] {
  const { tSimplified, tPinyin, tSimplifiedAlt = [] } = answer;
  const readings = new Map(tSimplified.map((word, index) => [word, tPinyin[index] ?? ""]));
  const others = tSimplifiedAlt.map((other) => other.split(" "));
  return [tSimplified, ...others].map((words) => ({
    tSimplified: words,
    tPinyin: words.map((word) => readings.get(word) ?? ""),
  }));
}

export interface JudgedSentence extends SentenceJudgement {
  /** The correction is known to be right. Otherwise it only lacks the mistakes that a rule has found. */
  readonly isRight: boolean;
  /** The correction is the lesson's own answer, whichever script it is written in. */
  readonly isExample: boolean;
}

/**
 * Judges a sentence in either script by the answers that the lesson knows and by rules; what they can't tell the server
 * is asked. The judgement comes in the script of the learner.
 */
export async function judgeSentence(
  typedAnswer: string,
  question: OpenQuestion,
  writing: Writing,
  { cloud, words }: Judges,
): Promise<JudgedSentence> {
  const answer = await words.inSimplified(typedAnswer);
  const models = modelsOf(question);
  const modelWords = [...new Set(models.flatMap(({ tSimplified }) => tSimplified))];
  const judge = async (sentence: string) =>
    judgeOwnSentence(sentence, models, await words.vocabularyOf(sentence, modelWords));
  let judged = await judge(answer);
  if (judged.judgement === "unsure") {
    const model = models[0]!.tSimplified.join("");
    const request = { answer, isSimplified: true, words: question.words, model };
    const reply = await askSoon(cloud, () => cloud.call("judgeSentence", request));
    const [isJudged, isCorrect, correction = "", explanation = ""] = reply ?? [];
    if (isJudged)
      judged = {
        judgement: isCorrect ? "right" : "wrong",
        correction: correction.trim() || answer,
        explanation,
      };
  }
  const isRight = judged.judgement === "right" || (await judge(judged.correction)).judgement === "right";
  const { toPreferredScript } = writing;
  return {
    ...judged,
    isRight,
    isExample: isSameSentence(judged.correction, models[0]!.tSimplified.join("")),
    correction: correctedAsTyped(typedAnswer, answer, judged.correction, writing),
    explanation: judged.explanation.replace(/\p{Script=Han}+/gu, toPreferredScript),
  };
}

/** What stays of the sentence stays as it was typed: 裏 doesn't become 裡. What is new is in the same script. */
function correctedAsTyped(
  typed: string,
  simplified: string,
  correction: string,
  { lang, toPreferredScript }: Writing,
) {
  const isTraditional = typed !== simplified || (lang === "zh-Hant" && toPreferredScript(typed) === typed);
  // As a whole, since 只 is 隻 behind a number.
  const written = isTraditional ? toPreferredScript(correction) : correction;
  let at = 0;
  let end = 0;
  return differences(simplified, correction)
    .map(({ text, kind }) => {
      const own = kind === "added" ? "" : typed.slice(at, (at += text.length));
      if (kind === "removed") return "";
      end += text.length;
      return kind === "same" ? own : written.slice(end - text.length, end);
    })
    .join("");
}
