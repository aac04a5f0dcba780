import { JUDGING_TIMEOUT } from "../../cloud/functions.ts";
import { isData } from "../../rules/records/kinds.ts";
import { MINUTE } from "../../rules/time.ts";
import { readJson } from "../readJson.ts";

export interface LanguageModel {
  /** Before "/chat/completions". */
  readonly address: string;
  readonly name: string;
  readonly key: string | undefined;
}

/**
 * Some servers load the model only when they are asked, which may take a minute, and stop at once when nobody waits any more.
 * They put it away again after some minutes.
 */
const LOADING_TIMEOUT = 2 * MINUTE;
const STAYS_LOADED = 4 * MINUTE;
/** In characters. Some think aloud first. */
const LONGEST_ANSWER = 200_000;

const text = { type: "string" };
const FORM = {
  type: "json_schema",
  json_schema: {
    name: "judgement",
    strict: true,
    schema: {
      type: "object",
      properties: { correct: { type: "boolean" }, corrected: text, explanation: text },
      required: ["correct", "corrected", "explanation"],
      additionalProperties: false,
    },
  },
};

/** Not every server keeps to the form: thoughts may stand before it, and a code fence around it. */
function judgementIn(content: string): unknown {
  const [said = ""] = /\{.*\}/s.exec(content.split("</think>").at(-1)!) ?? [];
  try {
    return JSON.parse(said);
  } catch {
    return undefined;
  }
}

function contentOf(answer: unknown): string {
  const [choice]: readonly unknown[] = isData(answer) && Array.isArray(answer.choices) ? answer.choices : [];
  const content = isData(choice) && isData(choice.message) ? choice.message.content : undefined;
  return typeof content === "string" ? content : "";
}

/** Not its own words: they may hold the key. */
function reasonOf(error: unknown): string {
  const { name, cause } = error instanceof Error ? error : new Error();
  return cause instanceof Error && "code" in cause ? String(cause.code) : name;
}

/** Rejects where the model doesn't answer. What it says may be anything. */
export type AskModel = (instructions: string, question: string) => Promise<unknown>;

export function openLanguageModel(
  { address, name, key }: LanguageModel,
  now: () => number,
  reportError: (tag: string, error: unknown) => void,
): AskModel {
  let answeredAt = -Infinity;
  const ask = async (instructions: string, question: string) => {
    const isLoaded = now() - answeredAt < STAYS_LOADED;
    const response = await fetch(`${address}/chat/completions`, {
      method: "POST",
      headers: { "content-type": "application/json", ...(key && { authorization: `Bearer ${key}` }) },
      body: JSON.stringify({
        model: name,
        messages: [
          { role: "system", content: instructions },
          { role: "user", content: question },
        ],
        response_format: FORM,
      }),
      signal: AbortSignal.timeout(isLoaded ? JUDGING_TIMEOUT : LOADING_TIMEOUT),
    });
    if (!response.ok) throw Object.assign(new Error(), { name: `status ${response.status}` });
    const answer = judgementIn(contentOf(await readJson(response, LONGEST_ANSWER)));
    answeredAt = now();
    return answer;
  };
  return (instructions, question) =>
    ask(instructions, question).catch((error: unknown) => {
      const failure = new Error(`The language model didn't answer: ${reasonOf(error)}`);
      reportError("language model", failure);
      throw failure;
    });
}
