import type { DialogueLine } from "../../content/texts.ts";
import { judgeByWordOrder, orderOf } from "../../content/wordOrder.ts";
import type { CloudFunctionsClient } from "../../cloud/functions.ts";
import type { Cloud } from "../../data/cloud/cloud.ts";
import type { Surroundings } from "../../data/surroundings.ts";
import { answerOf, knownVerdict, type Arranging, type Verdict } from "./arranging.ts";

interface Writing {
  readonly lang: string;
  toPreferredScript(word: string): string;
}

type Recorder = Pick<Surroundings, "cloud" | "uid">;

/** Nobody looks at a busy button for longer. */
const PATIENCE = 5_000;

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
  const known = knownVerdict(arranging, line, writing.toPreferredScript);
  if (known) return known;
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE));
  const judged = cloud.online
    ? await Promise.race([askServer(arranging, line, writing, cloud), late])
    : undefined;
  return judged ?? judgeByRules(arranging, line);
}

async function askServer(
  arranging: Arranging,
  line: DialogueLine,
  { lang }: Writing,
  cloud: CloudFunctionsClient,
): Promise<Verdict | undefined> {
  try {
    const sentence = line.tSimplified.join("");
    const argument = [answerOf(arranging), line.id, sentence, lang === "zh-Hans"] as const;
    const [, , isAccepted, isJudged] = await cloud.call("judgeWordOrder", argument);
    if (!isJudged) return "notJudged";
    return isAccepted ? "otherRight" : "wrong";
  } catch {
    return undefined;
  }
}

function judgeByRules({ tiles, placed }: Arranging, { tSimplified }: DialogueLine): Verdict {
  const answer = placed.map((tile) => tiles[tile]!.word);
  const judgement = judgeByWordOrder(orderOf(tSimplified), answer);
  if (judgement === "unsure") return "notJudged";
  return judgement === "right" ? "otherRight" : "wrong";
}

/** Keeps a judged order and how often it was given: those marked wrong show authors what they didn't think of. */
export function recordOrder(
  arranging: Arranging,
  verdict: Verdict,
  line: DialogueLine,
  { cloud, uid }: Recorder,
) {
  if (verdict === "notJudged") return;
  const isCorrect = verdict !== "wrong";
  const answer = ["userAnswers", answerOf(arranging)];
  cloud.write({
    do: "merge",
    path: `cn_articles_user_answers/${uid} | ${line.id}`,
    data: { id: line.id, type: "se" },
    changes: [
      [["timestamp"], "now"],
      [[isCorrect ? "timesCorrect" : "timesIncorrect"], "inc", 1],
      [[...answer, "timestamp"], "now"],
      [[...answer, "isCorrect"], "set", isCorrect],
      [[...answer, "timesAnswered"], "inc", 1],
    ],
  });
}
