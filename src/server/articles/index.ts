import type { FastifyInstance } from "fastify";
import type { Dictionary } from "../../rules/dictionary/index.ts";
import type { Documents, Seed } from "../documents/index.ts";
import { healTexts } from "../migrations/healTexts.ts";
import { lostSpeakers } from "../migrations/lostSpeakers.ts";
import type { Notices } from "../notices/index.ts";
import { Reactions } from "../reactions/reactions.ts";
import { finishing } from "./finishing.ts";
import { tellingReaders } from "./tellingReaders.ts";
import { openTranslator, type TranslationServer } from "./translator.ts";
import { workshopBeside } from "./workshopBeside.ts";

export type { Workshop } from "./workshop.ts";

interface ArticlesNeeds {
  readonly documents: Documents;
  readonly dictionary: () => Dictionary;
  readonly notices: Notices;
  /** As they come with the server. */
  readonly lessons: Seed;
  readonly translationServer: TranslationServer | null;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** Finishes what people write, and tells those with whom they share it. */
export function openArticles(app: FastifyInstance, needs: ArticlesNeeds) {
  const { documents, dictionary, notices, lessons, translationServer, now, reportError } = needs;
  const translator = openTranslator(translationServer, now, reportError);
  const workshop = workshopBeside();
  // A queue of their own: nothing else waits for a long text or a slow translation server.
  const reactions = new Reactions(
    documents,
    [
      finishing({ finish: workshop.finish, translate: translator.translate, reportError }),
      healTexts(workshop),
      tellingReaders(notices, dictionary),
      lostSpeakers(lessons),
    ],
    reportError,
  );
  app.addHook("onClose", async () => {
    workshop.close();
    translator.close();
    await reactions.close();
  });
  return { workshop };
}
