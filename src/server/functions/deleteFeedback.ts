import { CloudError } from "../../cloud/errors.ts";
import { threadFrom, feedbackThread } from "../../rules/support/feedback.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The pictures first: what can't be removed keeps its thread, so that somebody can try again. */
export const deleteFeedback: CloudFunction<"deleteFeedback"> = async (id, { person, documents, files }) => {
  if (person.role !== "admin") throw new CloudError("permission-denied");
  const path = feedbackThread.at(id);
  const data = documents.read(path);
  if (!data) return null;
  const { userId, imageUrl, messages } = threadFrom(id, data, 0);
  await files.remove("user_feedback", userId, imageUrl);
  for (const message of messages) await files.remove("chat_images", userId, message.imageUrl ?? "");
  await documents.put({ do: "delete", path });
  return null;
};
