import type { FastifyInstance } from "fastify";
import { lastSegment } from "../cloud/documents.ts";
import { isDueForArchive, threadFrom } from "../content/feedback.ts";
import type { Documents } from "./documents/index.ts";

const LOOK_EVERY = 60 * 60_000;

/** Moves settled threads that have been quiet for a week out of the way. For their authors nothing is new. */
export async function archiveFeedback(documents: Documents, now: number) {
  const active = documents.find({ collection: "feedback", where: [["tabState", "==", "active"]] });
  const due = active.filter(({ path, data }) => {
    const thread = threadFrom(lastSegment(path), data, now, () => {});
    return isDueForArchive(thread, now);
  });
  await documents.put(
    ...due.map(({ path }) => ({ do: "update", path, data: { tabState: "archive" } }) as const),
  );
}

interface TidyNeeds {
  readonly documents: Documents;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** At each start and then every hour. */
export function keepBoardTidy(app: FastifyInstance, { documents, now, reportError }: TidyNeeds) {
  const tidy = () =>
    void archiveFeedback(documents, now()).catch((error: unknown) => reportError("archive", error));
  tidy();
  const timer = setInterval(tidy, LOOK_EVERY);
  timer.unref();
  app.addHook("onClose", async () => clearInterval(timer));
}
