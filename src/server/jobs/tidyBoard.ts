import { lastSegment } from "../../cloud/documents.ts";
import { isDueForArchive, threadFrom } from "../../content/feedback.ts";
import type { Documents } from "../documents/index.ts";
import type { Files } from "../files/index.ts";

/** Moves settled threads that have been quiet for a week out of the way. For their authors nothing is new. */
export async function archiveFeedback(documents: Documents, now: number) {
  const active = documents.find({ collection: "feedback", where: [["tabState", "==", "active"]] });
  const due = active.filter(({ path, data }) => {
    const thread = threadFrom(lastSegment(path), data, now);
    return isDueForArchive(thread, now);
  });
  await documents.put(
    ...due.map(({ path }) => ({ do: "update", path, data: { tabState: "archive" } }) as const),
  );
}

/** The pictures that a person's threads show. */
function picturesOf(documents: Documents, uid: string): readonly string[] {
  const threads = documents.find({ collection: "feedback", where: [["userId", "==", uid]] });
  return threads.flatMap(({ path, data }) => {
    const { imageUrl, messages } = threadFrom(lastSegment(path), data, 0);
    return [imageUrl, ...messages.map((message) => message.imageUrl ?? "")];
  });
}

/** Settled threads go to the archive, and pictures whose message never came are removed. */
export async function tidyBoard(documents: Documents, files: Pick<Files, "removeUnsent">) {
  await archiveFeedback(documents, documents.now);
  for (const kind of ["user_feedback", "chat_images"] as const) {
    await files.removeUnsent(kind, (uid) => picturesOf(documents, uid));
  }
}
