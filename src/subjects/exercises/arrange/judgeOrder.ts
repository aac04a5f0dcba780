import type { DialogueLine } from "../../../rules/texts/texts.ts";
import { judgeByWordOrder } from "../../../rules/chinese/wordOrder.ts";
import type { CloudFunctionsClient } from "../../../cloud/functions.ts";
import type { Cloud } from "../../../learner/cloud/cloud.ts";
import type { WordRepository } from "../../../learner/words/wordRepository.ts";
import { askSoon, recordAnswer, type Recorder } from "../sentenceAnswers.ts";
import { answerOf, type Arranging, knownVerdict } from "./arranging.ts";

interface Judges {
  readonly cloud: CloudFunctionsClient & Pick<Cloud, "online">;
  readonly words: Pick<WordRepository, "kindsOf">;
}
interface Writing {
  readonly lang: string;
  toPreferredScript(word: string): string;
}

/** Asks the server only about orders that the phone doesn't know. Without an answer the phone goes by the same rules. */
export async function judgeOrder(
  arranging: Arranging,
  line: DialogueLine,
  writing: Writing,
  judges: Judges,
): Promise<Arranging> {
  const verdict = knownVerdict(arranging, line, writing.toPreferredScript);
  if (verdict) return { ...arranging, verdict };
  const judged =
    (await askSoon(judges.cloud, () => askServer(arranging, line, writing, judges.cloud))) ??
    (await judgeByRules(arranging, line, writing, judges.words));
  return { ...arranging, ...judged };
}

type Judged = Pick<Arranging, "verdict" | "explanation">;

async function askServer(
  arranging: Arranging,
  line: DialogueLine,
  { lang }: Writing,
  cloud: CloudFunctionsClient,
): Promise<Judged> {
  const [, explanation, isAccepted, isJudged] = await cloud.call("judgeWordOrder", {
    answer: answerOf(arranging),
    sentenceId: line.id,
    sentence: line.tSimplified.join(""),
    isSimplified: lang === "zh-Hans",
  });
  if (!isJudged) return { verdict: "notJudged" };
  return isAccepted ? { verdict: "otherRight" } : { verdict: "wrong", explanation };
}

async function judgeByRules(
  { tiles, placed }: Arranging,
  line: DialogueLine,
  { toPreferredScript }: Writing,
  words: Judges["words"],
): Promise<Judged> {
  const answer = placed.map((tile) => tiles[tile]!.word);
  const kindOf = await words.kindsOf(answer).catch(() => undefined);
  if (!kindOf) return { verdict: "notJudged" };
  const { judgement, explanation } = judgeByWordOrder(line, answer, kindOf, toPreferredScript);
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
