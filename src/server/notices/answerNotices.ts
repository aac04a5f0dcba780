import { lastSegment } from "../../cloud/documents.ts";
import { noticeList } from "../../rules/people/notice.ts";
import { shownName, userProfile } from "../../rules/people/profiles.ts";
import { chatMessage, chatSummaryFrom, unreadIn, supportChatSummary } from "../../rules/support/chats.ts";
import {
  threadFrom,
  type FeedbackMessage,
  type FeedbackStatus,
  feedbackThread,
} from "../../rules/support/feedback.ts";
import { APP_BUILD, buildNumber } from "../../rules/version.ts";
import type { Accounts } from "../accounts/index.ts";
import { pathPattern } from "../collections/patterns.ts";
import { type ChangedDocument, type Documents } from "../documents/index.ts";
import { type Ledger, paidBy, whoPays } from "../limits/index.ts";
import type { NewNotice, Notices } from "./notices.ts";

interface AnswersNeeds {
  readonly accounts: Accounts;
  readonly documents: Documents;
  readonly ledger: Pick<Ledger, "pay">;
  readonly notices: Notices;
}

const IN_CHAT = pathPattern(chatMessage);
const THREAD = pathPattern(feedbackThread);

/** What people hear when their wish came true; every other status can wait until they look. */
const GOOD_NEWS: Readonly<Partial<Record<FeedbackStatus, string>>> = {
  fixed: "We fixed the problem you reported",
  completed: "We built what you suggested",
};

/**
 * Tells of answers in chats and in threads of feedback, with the way to the very place. A learner hears on the
 * phone, otherwise by mail, though not again before the first answer was read; support hears on its devices only.
 */
export function tellAnswers({ accounts, documents, ledger, notices }: AnswersNeeds) {
  const nameIn = (uid: string) => shownName(userProfile.in(documents, uid));

  function tellSupport(from: string, notice: Omit<NewNotice, "title">) {
    if (!ledger.pay("questions", accounts.payerOf(from, whoPays().network))) return;
    const others = accounts.admins().filter((uid) => uid !== from);
    for (const uid of others) notices.notifySoon(uid, { title: nameIn(from), ...notice }, [true, false]);
  }

  function hearMessage(uid: string, { after }: ChangedDocument) {
    const { authorId, message: body } = chatMessage.fromCloud(after);
    if (authorId === uid) return tellSupport(uid, { body, address: `/messages?person=${uid}` });
    const chat = chatSummaryFrom(documents.read(supportChatSummary.at(uid)));
    const knows = unreadIn({ ...chat, creatorId: uid }, uid) === 0;
    notices.notifySoon(uid, { title: "Answer from support", body, address: "/support" }, [true, knows]);
  }

  const wasTold = (uid: string, address: string, since: number) =>
    noticeList
      .fromCloud(documents.read(noticeList.at(uid)))
      .latest.some((notice) => notice.address === address && notice.date > since);

  function hearThread({ path, before, after }: ChangedDocument) {
    if (!before || !after) return;
    const id = lastSegment(path);
    const read = (data: typeof after) => threadFrom(id, data, 0);
    const [{ messages: oldMessages, userLastViewedChat = 0, status: was }, now] = [read(before), read(after)];
    const { messages, userId, status, feedback, versionFixed } = now;
    const isUnread = ({ role, timestamp = 0 }: FeedbackMessage) =>
      role === "admin" && timestamp > userLastViewedChat;
    const address = `/feedback?thread=${id}`;
    const knows = !oldMessages.some(isUnread) && !wasTold(userId, address, userLastViewedChat);
    const tellAuthor = (title: string, body: string) =>
      notices.notifySoon(userId, { title, body, address }, [true, knows]);
    for (const { role, text, userId: from } of messages.slice(oldMessages.length)) {
      const body = text || "A picture";
      if (role !== "admin") tellSupport(from, { body, address });
      else if (from !== userId) tellAuthor("Answer to your feedback", body);
    }
    const news = status === was ? undefined : GOOD_NEWS[status];
    const isToCome = versionFixed !== undefined && buildNumber(versionFixed) > APP_BUILD;
    if (news) tellAuthor(news, isToCome ? `It comes with the next update: ${feedback}` : feedback);
  }

  documents.whenSaved(({ changes }) => {
    for (const change of changes) {
      const uid = change.before === null && IN_CHAT.exec(change.path)?.groups?.uid;
      if (uid && change.after) paidBy(change.by, () => hearMessage(uid, change));
      else if (THREAD.test(change.path)) paidBy(change.by, () => hearThread(change));
    }
  });
}
