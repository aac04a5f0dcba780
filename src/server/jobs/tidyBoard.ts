import { lastSegment } from "../../cloud/documents.ts";
import { feedbackThread, isDueForArchive, threadFrom } from "../../rules/support/feedback.ts";
import type { Documents } from "../documents/index.ts";
import type { Files } from "../files/index.ts";
import { takingPauses } from "../limits/index.ts";

/** What tells whether a thread is settled and quiet. How much is said in it doesn't matter. */
const DATES = (
  ["type", "status", "created", "adminLastUpdated", "userLastUpdated", "tabLastUpdated", "tabState"] as const
).map(feedbackThread.nameOf);

/** Moves settled threads that have been quiet for a week out of the way. For their authors nothing is new. */
export async function archiveFeedback(documents: Documents, now: number) {
  const pause = takingPauses();
  for (const path of documents.findPaths({
    collection: feedbackThread.collection(),
    where: [["tabState", "==", "active"]],
  })) {
    await pause();
    const thread = threadFrom(lastSegment(path), documents.readFields(path, DATES) ?? {}, now);
    if (isDueForArchive(thread, now))
      await documents.put({ do: "update", path, data: { tabState: "archive" } });
  }
}

const PICTURES = (["imageUrl", "messages"] as const).map(feedbackThread.nameOf);

/** The pictures that a person's threads show. */
async function picturesOf(documents: Documents, uid: string): Promise<readonly string[]> {
  const pause = takingPauses();
  const pictures: string[] = [];
  for (const path of documents.findPaths({
    collection: feedbackThread.collection(),
    where: [["userId", "==", uid]],
  })) {
    await pause();
    const { imageUrl, messages } = threadFrom(
      lastSegment(path),
      documents.readFields(path, PICTURES) ?? {},
      0,
    );
    pictures.push(imageUrl, ...messages.flatMap((message) => message.imageUrl ?? []));
  }
  return pictures;
}

/** Settled threads go to the archive, and pictures whose message never came are removed. */
export async function tidyBoard(documents: Documents, files: Pick<Files, "removeUnsent">) {
  await archiveFeedback(documents, documents.now);
  for (const kind of ["user_feedback", "chat_images"] as const) {
    await files.removeUnsent(kind, (uid) => picturesOf(documents, uid));
  }
}
