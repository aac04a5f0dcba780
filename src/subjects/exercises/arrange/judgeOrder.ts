import type { DialogueLine } from "../../../rules/texts/texts.ts";
import { judgeByWordOrder, orderOf } from "../../../rules/chinese/wordOrder.ts";
import type { CloudFunctionsClient } from "../../../cloud/functions.ts";
import type { Cloud } from "../../../learner/cloud/cloud.ts";
import { askSoon, recordAnswer, type Recorder } from "../recordAnswer.ts";
import { answerOf, knownVerdict, type Arranging, type Verdict } from "./arranging.ts";

interface Writing {
  readonly lang: string;
  toPreferredScript(word: string): string;
}

/**
 * Asks the server only about orders that the phone doesn't know. Without an answer the phone goes by the rules of
 * word order; what they can't tell is no mistake.
 */
export async function judgeOrder(
  arranging: Arranging,
  line: DialogueLine,
  writing: Writing,
  cloud: CloudFunctionsClient & Pick<Cloud, "online">,
): Promise<Verdict> {
  const verdict = knownVerdict(arranging, line, writing.toPreferredScript);
  if (verdict) return verdict;
  const judged = await askSoon(cloud, () => askServer(arranging, line, writing, cloud));
  return judged ?? judgeByRules(arranging, line);
}

async function askServer(
  arranging: Arranging,
  line: DialogueLine,
  { lang }: Writing,
  cloud: CloudFunctionsClient,
): Promise<Verdict> {
  const [, , isAccepted, isJudged] = await cloud.call("judgeWordOrder", {
    answer: answerOf(arranging),
    sentenceId: line.id,
    sentence: line.tSimplified.join(""),
    isSimplified: lang === "zh-Hans",
  });
  if (!isJudged) return "notJudged";
  return isAccepted ? "otherRight" : "wrong";
}

function judgeByRules({ tiles, placed }: Arranging, { tSimplified }: DialogueLine): Verdict {
  const answer = placed.map((tile) => tiles[tile]!.word);
  const judgement = judgeByWordOrder(orderOf(tSimplified), answer);
  if (judgement === "unsure") return "notJudged";
  return judgement === "right" ? "otherRight" : "wrong";
}

/** Keeps a judged order: those marked wrong show authors what they didn't think of. */
export function recordOrder(arranging: Arranging, verdict: Verdict, line: DialogueLine, recorder: Recorder) {
  if (verdict === "notJudged") return;
  const isCorrect = verdict !== "wrong";
  recordAnswer({ id: line.id, type: "se", answer: answerOf(arranging), isCorrect }, recorder);
}
