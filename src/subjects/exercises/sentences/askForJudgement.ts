import type { WordRepository } from "../../../learner/words/wordRepository.ts";
import type { Line } from "../../../rules/chinese/clauses.ts";
import {
  isSameSentence,
  judgeOwnSentence,
  type SentenceJudgement,
} from "../../../rules/chinese/ownSentences.ts";
import type { OpenQuestion } from "../../../rules/texts/texts.ts";
import { within } from "../../../rules/time.ts";
import { type LanguageModel, LINE_TIMEOUT } from "../languageModel.ts";
import { differences } from "./differences.ts";

interface Judges {
  readonly model: Pick<LanguageModel, "judge">;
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
 * Judges a sentence in either script by the answers that the lesson knows and by rules; what they can't tell a language
 * model is asked. The judgement comes in the script of the learner.
 */
export async function judgeSentence(
  typedAnswer: string,
  question: OpenQuestion,
  writing: Writing,
  { model, words }: Judges,
): Promise<JudgedSentence> {
  // Until the dictionary is on this phone the server tells.
  const simplified = await within(words.inSimplified(typedAnswer), LINE_TIMEOUT);
  const isDead = simplified === undefined;
  const answer = simplified ?? typedAnswer;
  const models = modelsOf(question);
  const modelWords = [...new Set(models.flatMap(({ tSimplified }) => tSimplified))];
  const judge = async (sentence: string) =>
    judgeOwnSentence(sentence, models, isDead ? undefined : await words.vocabularyOf(sentence, modelWords));
  const byRules = await judge(answer);
  const byModel =
    byRules.judgement === "unsure" && !isDead
      ? await judgeByModel(answer, question, model, judge)
      : undefined;
  const judged = byModel ?? byRules;
  const isRight =
    byModel !== undefined ||
    judged.judgement === "right" ||
    (await judge(judged.correction)).judgement === "right";
  const { toPreferredScript } = writing;
  return {
    ...judged,
    isRight,
    isExample: isSameSentence(judged.correction, models[0]!.tSimplified.join("")),
    correction: correctedAsTyped(typedAnswer, answer, judged.correction, writing),
    explanation: judged.explanation.replace(/\p{Script=Han}+/gu, toPreferredScript),
  };
}

/** Undefined: nobody can tell. */
async function judgeByModel(
  answer: string,
  { answer: example, words }: OpenQuestion,
  model: Judges["model"],
  judge: (sentence: string) => Promise<SentenceJudgement>,
): Promise<SentenceJudgement | undefined> {
  const request = { answer, isSimplified: true, words, model: example.tSimplified.join("") };
  const [isJudged, isCorrect, correction = "", explanation = ""] =
    (await model.judge((cloud) => cloud.call("judgeSentence", request))) ?? [];
  if (!isJudged) return undefined;
  if (isCorrect) return { judgement: "right", correction: answer, explanation };
  // Models err, too: what is never right in Chinese is no correction.
  const isMistaken = (await judge(correction)).judgement === "wrong";
  return isMistaken ? undefined : { judgement: "wrong", correction, explanation };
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
