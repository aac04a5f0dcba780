import type { DialogueLine } from "../../content/texts.ts";
import type { Cloud } from "../../data/cloud/cloud.ts";
import { answerOf, knownVerdict, type Arranging, type Verdict } from "./arranging.ts";

interface Writing {
  readonly lang: string;
  toPreferredScript(word: string): string;
}

/** Asks the server only about orders that the phone doesn't know. No answer is no mistake. */
export async function judgeOrder(
  arranging: Arranging,
  line: DialogueLine,
  { lang, toPreferredScript }: Writing,
  cloud: Pick<Cloud, "call">,
): Promise<Verdict> {
  const known = knownVerdict(arranging, line, toPreferredScript);
  if (known) return known;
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
