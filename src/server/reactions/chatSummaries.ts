import type { Data } from "../../rules/records/kinds.ts";
import {
  chatMessage,
  chatSummaryFrom,
  inMessageOrder,
  sumUpChat,
  supportChatSummary,
} from "../../rules/support/chats.ts";
import { takingPauses } from "../limits/index.ts";
import type { Reaction } from "./reactions.ts";

/**
 * The inbox lists chats by what was said last, and each side sees how much it hasn't read yet. "summed" is the commit
 * up to which messages are counted: a long chat isn't read again for each new one.
 */
export const chatSummaries: Reaction = {
  name: "support-chats",
  follows: [chatMessage],
  person: (_, { uid }) => uid,
  async react(documents, { uid = "" }) {
    const path = supportChatSummary.at(uid);
    const summaryData = documents.read(path);
    const before: Data = typeof summaryData?.summed === "number" ? summaryData : { summed: -1 };
    const pause = takingPauses();
    let data = before;
    for (;;) {
      const found = documents.changedNext(chatMessage.collection(uid), Number(data.summed));
      if (found.length === 0) break;
      const messages = found
        .map((one) => [one.path, chatMessage.fromCloud(one.data)] as const)
        .toSorted(inMessageOrder)
        .map(([, message]) => message);
      data = { ...sumUpChat(chatSummaryFrom(data), uid, messages), summed: found.at(-1)!.v };
      await pause();
    }
    // The chat of somebody whose account is gone must not come back.
    if (data !== before) await documents.put({ do: "merge", path, data });
  },
};
