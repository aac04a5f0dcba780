import { chatMessage, chatSummaryFrom, inOrder, sumUpChat } from "../../content/chats.ts";
import type { Reaction } from "./reactions.ts";

/**
 * The inbox lists chats by what was said last, and each side sees how much it hasn't read yet. "summed" is the commit
 * up to which messages are counted: a long chat isn't read again for each new one.
 */
export const supportChats: Reaction = {
  name: "support-chats",
  follows: ["messages/{uid}/{message}"],
  person: (_, { uid }) => uid,
  async react(documents, { uid = "" }) {
    const path = `chats/${uid}`;
    const known = documents.read(path);
    const summed = typeof known?.summed === "number" ? known.summed : null;
    const messages = documents
      .changedSince({ collection: `messages/${uid}` }, summed ?? -1)
      .map((found) => [found.path, chatMessage.fromCloud(found.data)] as const)
      .toSorted(inOrder)
      .map(([, message]) => message);
    // The chat of somebody whose account is gone must not come back.
    if (messages.length === 0) return;
    const before = chatSummaryFrom(summed === null ? null : known);
    const data = { ...sumUpChat(before, uid, messages), summed: documents.v };
    await documents.put({ do: "merge", path, data });
  },
};
