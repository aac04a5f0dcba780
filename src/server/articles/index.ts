import type { FastifyInstance } from "fastify";
import { type Dictionary, type WordBook, wordBookOf } from "../../rules/dictionary/index.ts";
import type { Documents } from "../documents/index.ts";
import type { Notices } from "../notices/index.ts";
import { Reactions } from "../reactions/reactions.ts";
import { finishing } from "./finishing.ts";
import { tellingReaders } from "./tellingReaders.ts";
import { finishBeside } from "./thread.ts";
import { openTranslator, type TranslationServer } from "./translator.ts";

export { work } from "./thread.ts";

interface ArticlesNeeds {
  readonly documents: Documents;
  readonly dictionary: () => Dictionary;
  readonly notices: Notices;
  readonly translationServer: TranslationServer | null;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** Finishes what people write, and tells those with whom they share it. */
export function openArticles(app: FastifyInstance, needs: ArticlesNeeds) {
  const { documents, dictionary, notices, translationServer, now, reportError } = needs;
  let book: WordBook | undefined;
  const wordBook = () => (book ??= wordBookOf(dictionary()));
  // Loading takes half a second: it is over before anybody can ask for anything.
  app.addHook("onReady", async () => void wordBook().find("我"));
  const translate = openTranslator(translationServer, now, reportError);
  const beside = finishBeside();
  // A queue of their own: nothing else waits for a long text or a slow translation server.
  const reactions = new Reactions(
    documents,
    [finishing({ finish: (text) => beside.ask(text), translate, reportError }), tellingReaders(notices)],
    reportError,
  );
  app.addHook("onClose", async () => {
    beside.close();
    await reactions.close();
  });
  return { wordBook };
}
