import type { CloudFunctionsClient } from "../../../cloud/functions.ts";
import type { Cloud } from "../../../learner/cloud/cloud.ts";
import type { WordRepository } from "../../../learner/words/wordRepository.ts";
import { judgeByWordOrder } from "../../../rules/chinese/wordOrder.ts";
import type { DialogueLine } from "../../../rules/texts/texts.ts";
import { askSoon, recordAnswer, type Recorder } from "../sentenceAnswers.ts";
import { answerOf, type Arranging, knownVerdict, wordsOf } from "./arranging.ts";

interface Judges {
  readonly cloud: CloudFunctionsClient & Pick<Cloud, "online">;
  readonly words: Pick<WordRepository, "kindsOf">;
}

/** Asks the server only about orders that the phone doesn't know. Without an answer the phone goes by the same rules. */
export async function judgeOrder(
  arranging: Arranging,
  line: DialogueLine,
  { cloud, words }: Judges,
): Promise<Arranging> {
  const verdict = knownVerdict(arranging, line);
  if (verdict) return { ...arranging, verdict };
  const answer = wordsOf(arranging);
  const judged =
    (await askSoon(cloud, () => askServer(answer, line, cloud))) ?? (await judgeByRules(answer, line, words));
  return { ...arranging, ...judged };
}

type Judged = Pick<Arranging, "verdict" | "explanation">;

async function askServer(
  answer: readonly string[],
  line: DialogueLine,
  cloud: CloudFunctionsClient,
): Promise<Judged> {
  const [, explanation, isAccepted, isJudged] = await cloud.call("judgeWordOrder", {
    answer: answer.join(""),
    sentenceId: line.id,
    sentence: line.tSimplified.join(""),
    isSimplified: true,
  });
  if (!isJudged) return { verdict: "notJudged" };
  return isAccepted ? { verdict: "otherRight" } : { verdict: "wrong", explanation };
}

async function judgeByRules(
  answer: readonly string[],
  line: DialogueLine,
  words: Judges["words"],
): Promise<Judged> {
  const kindOf = await words.kindsOf(answer).catch(() => undefined);
  if (!kindOf) return { verdict: "notJudged" };
  const { judgement, explanation } = judgeByWordOrder(line, answer, kindOf);
  if (judgement === "unsure") return { verdict: "notJudged" };
  return judgement === "right" ? { verdict: "otherRight" } : { verdict: "wrong", explanation };
}

/** Keeps a judged order: those marked wrong show authors what they didn't think of. */
export function recordOrder(arranging: Arranging, line: DialogueLine, recorder: Recorder) {
  const { verdict } = arranging;
  if (verdict === undefined || verdict === "notJudged") return;
  const isCorrect = verdict !== "wrong";
  recordAnswer({ id: line.id, type: "se", answer: answerOf(arranging), isCorrect }, recorder);
}
