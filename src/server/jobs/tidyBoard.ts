import { lastSegment } from "../../cloud/documents.ts";
import { feedbackThread, isDueForArchive, threadFrom } from "../../rules/support/feedback.ts";
import type { Documents } from "../documents/index.ts";
import type { Files } from "../files/index.ts";
import { eachAlone, takingPauses } from "../limits/index.ts";

/** What tells whether a thread is settled and quiet. How much is said in it doesn't matter. */
const DATES = (
  ["type", "status", "created", "adminLastUpdated", "userLastUpdated", "tabLastUpdated", "tabState"] as const
).map(feedbackThread.nameOf);

/** Moves settled threads that have been quiet for a week out of the way. For their authors nothing is new. */
export const archiveFeedback = (documents: Documents, now: number) =>
  eachAlone(
    documents.findPaths({ collection: feedbackThread.collection(), where: [["tabState", "==", "active"]] }),
    async (path) => {
      const thread = threadFrom(lastSegment(path), documents.readFields(path, DATES) ?? {}, now);
      if (isDueForArchive(thread, now))
        await documents.put({ do: "update", path, data: { tabState: "archive" } });
    },
  );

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
  const removeUnsent = (kind: "user_feedback" | "chat_images") =>
    files.removeUnsent(kind, (uid) => picturesOf(documents, uid));
  await eachAlone(
    [
      () => archiveFeedback(documents, documents.now),
      () => removeUnsent("user_feedback"),
      () => removeUnsent("chat_images"),
    ],
    (job) => job(),
  );
}
