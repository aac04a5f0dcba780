import type { DialogueLine } from "../../content/texts.ts";
import type { CloudFunctionsClient } from "../../cloud/functions.ts";
import type { Cloud } from "../../data/cloud/cloud.ts";
import { answerOf, knownVerdict, type Arranging, type Verdict } from "./arranging.ts";

interface Writing {
  readonly lang: string;
  toPreferredScript(word: string): string;
}

/** Nobody looks at a busy button for longer. */
const PATIENCE = 5_000;

/** Asks the server only about orders that the phone doesn't know. No answer is no mistake. */
export async function judgeOrder(
  arranging: Arranging,
  line: DialogueLine,
  writing: Writing,
  cloud: CloudFunctionsClient & Pick<Cloud, "online">,
): Promise<Verdict> {
  const known = knownVerdict(arranging, line, writing.toPreferredScript);
  if (known) return known;
  if (!cloud.online) return "notJudged";
  const late = new Promise<Verdict>((resolve) => setTimeout(resolve, PATIENCE, "notJudged"));
  return Promise.race([askServer(arranging, line, writing, cloud), late]);
}

async function askServer(
  arranging: Arranging,
  line: DialogueLine,
  { lang }: Writing,
  cloud: CloudFunctionsClient,
): Promise<Verdict> {
  try {
    const sentence = line.tSimplified.join("");
    const argument = [answerOf(arranging), line.id, sentence, lang === "zh-Hans"] as const;
    const [, , isAccepted, isJudged] = await cloud.call("forseti_v4", argument);
    if (!isJudged) return "notJudged";
    return isAccepted ? "otherRight" : "wrong";
  } catch {
    return "notJudged";
  }
}
