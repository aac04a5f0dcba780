import { isData } from "../../rules/records/kinds.ts";
import { MINUTE } from "../../rules/time.ts";
import { type WorkerEvents, WorkBeside } from "../limits/index.ts";
import { readJson } from "../readJson.ts";

export interface TranslationServer {
  readonly address: string;
  readonly key: string | undefined;
}

/** So long one text may take. */
const TRANSLATOR_TIMEOUT = 10_000;
/** A server that didn't answer is left alone for a while: other texts needn't wait for it. */
const REST = MINUTE;
/** It refuses this text, as one that is too long for it. Others it may take. */
const isRefusal = (status: number) => status >= 400 && status < 500 && status !== 429;

/** In characters. The longest texts need a tenth of it. */
const LONGEST_ANSWER = 1_000_000;

type TranslatedLines = readonly (string | undefined)[];
export type Translate = (sentences: readonly string[]) => Promise<TranslatedLines>;

const askServer = ({ address, key }: TranslationServer, sentences: readonly string[]) =>
  fetch(`${address}/translate`, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify({
      q: sentences,
      source: "zh",
      target: "en",
      format: "text",
      ...(key && { api_key: key }),
    }),
    signal: AbortSignal.timeout(TRANSLATOR_TIMEOUT),
  });

async function translationsIn(response: Response): Promise<TranslatedLines> {
  const answer = await readJson(response, LONGEST_ANSWER);
  const found = isData(answer) ? answer.translatedText : undefined;
  if (!Array.isArray(found)) throw new Error(`The translation server answered ${response.status}`);
  return found.map((text) => (typeof text === "string" && text.trim() ? text.trim() : undefined));
}

/**
 * Asks the translation server that the settings name; without one nothing leaves this machine. It gets one text after the
 * other: fifty of somebody would keep it busy until nobody else is answered in time.
 */
export function openTranslator(
  server: TranslationServer | null,
  now: () => number,
  reportError: (tag: string, error: unknown) => void,
): { readonly translate: Translate; close(): void } {
  let restsUntil = 0;
  const translated = async (sentences: readonly string[]) => {
    if (!server || now() < restsUntil) return [];
    try {
      const response = await askServer(server, sentences);
      if (!isRefusal(response.status)) return await translationsIn(response);
      reportError("translate", new Error(`The translation server refused a text: ${response.status}`));
      return [];
    } catch (error) {
      restsUntil = now() + REST;
      reportError("translate", error);
      return [];
    }
  };
  const start = ({ answered }: WorkerEvents<TranslatedLines>) => ({
    ask: (sentences: readonly string[]) => void translated(sentences).then(answered),
    stop: () => {},
  });
  const beside = new WorkBeside<readonly string[], TranslatedLines>(start, {
    patience: 2 * TRANSLATOR_TIMEOUT,
  });
  return {
    translate: async (sentences) => (server && sentences.length > 0 ? beside.ask(sentences) : []),
    close: () => beside.close(),
  };
}
