import { lastSegment } from "../../cloud/documents.ts";
import { chatMessage, chatSummaryFrom, unreadIn } from "../../content/chats.ts";
import { threadFrom, type FeedbackMessage } from "../../content/feedback.ts";
import { userProfile } from "../../content/profiles.ts";
import type { Accounts } from "../accounts/index.ts";
import { pathPattern, type ChangedDocument, type Documents } from "../documents/index.ts";
import type { Notice, Notices } from "./notices.ts";

interface AnswersNeeds {
  readonly accounts: Accounts;
  readonly documents: Documents;
  readonly notices: Notices;
}

const IN_CHAT = pathPattern("messages/{uid}/{message}");
const THREAD = pathPattern("feedback/{id}");

/**
 * Tells of answers in chats and in threads of feedback, with the way to the very place. A learner hears on the
 * phone, otherwise by mail, though not again before the first answer was read; support hears on its devices only.
 */
export function tellAnswers({ accounts, documents, notices }: AnswersNeeds) {
  const nameOf = (uid: string) =>
    userProfile.fromCloud(documents.read(`users/${uid}`), () => {}).name || "A learner";

  function tellSupport(from: string, notice: Omit<Notice, "title">) {
    const others = accounts.admins().filter((uid) => uid !== from);
    for (const uid of others) notices.tellSoon(uid, { title: nameOf(from), ...notice }, [true, false]);
  }

  function hearMessage(uid: string, { after }: ChangedDocument) {
    const { authorId, message: body } = chatMessage.fromCloud(after, () => {});
    if (authorId === uid) return tellSupport(uid, { body, address: `/messages?person=${uid}` });
    const chat = chatSummaryFrom(documents.read(`chats/${uid}`), () => {});
    const knows = unreadIn({ ...chat, creatorId: uid }, uid) === 0;
    notices.tellSoon(uid, { title: "Answer from support", body, address: "/support" }, [true, knows]);
  }

  function hearThread({ path, before, after }: ChangedDocument) {
    if (!before || !after) return;
    const id = lastSegment(path);
    const read = (data: typeof after) => threadFrom(id, data, 0, () => {});
    const [{ messages: known, userLastViewedChat = 0 }, { messages, userId }] = [read(before), read(after)];
    const isUnread = ({ role, timestamp = 0 }: FeedbackMessage) =>
      role === "admin" && timestamp > userLastViewedChat;
    for (const { role, text, userId: from } of messages.slice(known.length)) {
      const notice = { body: text || "A picture", address: `/feedback?thread=${id}` };
      if (role !== "admin") tellSupport(from, notice);
      else if (from !== userId) {
        const ways = [true, !known.some(isUnread)] as const;
        notices.tellSoon(userId, { title: "Answer to your feedback", ...notice }, ways);
      }
    }
  }

  documents.whenSaved(({ changes }) => {
    for (const change of changes) {
      const uid = change.before === null && IN_CHAT.exec(change.path)?.groups?.uid;
      if (uid && change.after) hearMessage(uid, change);
      else if (THREAD.test(change.path)) hearThread(change);
    }
  });
}
