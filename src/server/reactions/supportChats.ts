import { chatMessage, inOrder, sumUpChat } from "../../content/chats.ts";
import type { Reaction } from "./reactions.ts";

/** The inbox lists chats by what was said last, and each side sees how much it hasn't read yet. */
export const supportChats: Reaction = {
  name: "support-chats",
  follows: ["messages/{uid}/{message}"],
  async react(documents, { uid = "" }) {
    const messages = documents
      .find({ collection: `messages/${uid}` })
      .map(({ path, data }) => [path, chatMessage.fromCloud(data)] as const)
      .toSorted(inOrder)
      .map(([, message]) => message);
    // The chat of somebody whose account is gone must not come back.
    if (messages.length === 0) return;
    await documents.put({ do: "merge", path: `chats/${uid}`, data: sumUpChat(uid, messages) });
  },
};
