import type { WordRepository } from "../../../learner/words/wordRepository.ts";
import { judgeByWordOrder } from "../../../rules/chinese/wordOrder.ts";
import type { DialogueLine } from "../../../rules/texts/texts.ts";
import { within } from "../../../rules/time.ts";
import { type LanguageModel, LINE_TIMEOUT } from "../languageModel.ts";
import { recordAnswer, type Recorder } from "../sentenceAnswers.ts";
import { answerOf, type Arranging, knownVerdict, wordsOf } from "./arranging.ts";

interface Judges {
  readonly model: Pick<LanguageModel, "judge">;
  readonly words: Pick<WordRepository, "kindsOf">;
}

/** By what the lesson knows and by rules. Only what they can't tell a language model is asked. */
export async function judgeOrder(
  arranging: Arranging,
  line: DialogueLine,
  { model, words }: Judges,
): Promise<Arranging> {
  const verdict = knownVerdict(arranging, line);
  if (verdict) return { ...arranging, verdict };
  const answer = wordsOf(arranging);
  const judged = (await judgeByRules(answer, line, words)) ?? (await judgeByModel(answer, line, model));
  return { ...arranging, ...(judged ?? { verdict: "notJudged" }) };
}

/** Undefined: nobody can tell. */
type Judged = Pick<Arranging, "verdict" | "explanation"> | undefined;

async function judgeByRules(
  answer: readonly string[],
  line: DialogueLine,
  words: Judges["words"],
): Promise<Judged> {
  const kindOf = await within(words.kindsOf(answer), LINE_TIMEOUT).catch(() => undefined);
  // Until the dictionary is on this phone the server tells, and doesn't answer now.
  if (!kindOf) return { verdict: "notJudged" };
  const { judgement, explanation } = judgeByWordOrder(line, answer, kindOf);
  if (judgement === "unsure") return undefined;
  return judgement === "right" ? { verdict: "otherRight" } : { verdict: "wrong", explanation };
}

async function judgeByModel(
  answer: readonly string[],
  line: DialogueLine,
  model: Judges["model"],
): Promise<Judged> {
  const reply = await model.judge((cloud) =>
    cloud.call("judgeWordOrder", {
      answer: answer.join(""),
      sentenceId: line.id,
      sentence: line.tSimplified.join(""),
      isSimplified: true,
    }),
  );
  if (!reply) return undefined;
  const [, explanation, isAccepted] = reply;
  return isAccepted ? { verdict: "otherRight" } : { verdict: "wrong", explanation };
}

/** Keeps a judged order: those marked wrong show authors what they didn't think of. */
export function recordOrder(arranging: Arranging, line: DialogueLine, recorder: Recorder) {
  const { verdict } = arranging;
  if (verdict === undefined || verdict === "notJudged") return;
  const isCorrect = verdict !== "wrong";
  recordAnswer({ id: line.id, type: "se", answer: answerOf(arranging), isCorrect }, recorder);
}
