/** What people and support write to each other. */

import {
  type Data,
  isData,
  mapOf,
  moment,
  type Of,
  type ReportFault,
  text,
  whole,
  textUpTo,
} from "../records/kinds.ts";
import { field, optional, recordAt, byServer } from "../records/record.ts";

/** In characters, as all texts. */
export const LONGEST_CHAT_MESSAGE = 2000;
/** Until 1 July 2027: what people could write at first. */
const LONGEST_EARLIER_MESSAGE = 4000;

/** Two lines of the inbox, which loads those of thousands. */
const LONGEST_PREVIEW = 200;

export const chatMessage = recordAt("messages/{uid}/{message}", "ChatMessage", {
  message: field("message", textUpTo(LONGEST_EARLIER_MESSAGE), ""),
  authorId: field("authorId", text, ""),
  /** Missing while the message is still on its way: the server says when it came. */
  date: optional("date", moment),
});
export interface ChatMessage extends Of<typeof chatMessage> {}

export const supportChatSummary = recordAt("chats/{uid}", "SupportChatSummary", {
  /** How many messages of the other side each reader has seen, by uid. */
  seen: field("seen", mapOf(whole), {}),
  ...byServer({
    /** Whose chat it is: the others are support. */
    creatorId: field("creator_id", text, ""),
    lastMessage: field("last_message", text, ""),
    /** Who wrote the last message. */
    authorId: field("author_id", text, ""),
    date: field("date", moment, 0),
    /** Messages of the person since the last answer. */
    unanswered: field("unread_messages", whole, 0),
    /** All messages of the person, and all answers. */
    asked: field("asked", whole, 0),
    answered: field("answered", whole, 0),
  }),
});
export interface SupportChatSummary extends Of<typeof supportChatSummary> {}

/** Older chats call their fields something else. */
const OLD_NAMES = {
  creator_id: "creatorId",
  last_message: "message",
  author_id: "authorId",
  date: "time",
  unread_messages: "unreadMessages",
} as const;

export function chatSummaryFrom(stored: unknown, report?: ReportFault): SupportChatSummary {
  const data: Data = isData(stored) ? stored : {};
  const old = Object.entries(OLD_NAMES).flatMap(([name, before]) =>
    Object.hasOwn(data, before) ? [[name, data[before]!] as const] : [],
  );
  return supportChatSummary.fromCloud({ ...Object.fromEntries(old), ...data }, report);
}

/** What a person's chat comes to with these messages, oldest first; `before` is what it came to without them. */
export function sumUpChat(before: SupportChatSummary, uid: string, messages: readonly ChatMessage[]): Data {
  const last = messages.at(-1)!;
  const isAnswer = ({ authorId }: ChatMessage) => authorId !== uid;
  const answers = messages.filter(isAnswer).length;
  const sinceAnswer = messages.length - 1 - messages.findLastIndex(isAnswer);
  const { seen: _, ...sum } = supportChatSummary.toCloud({
    creatorId: uid,
    lastMessage: Array.from(last.message).slice(0, LONGEST_PREVIEW).join(""),
    authorId: last.authorId,
    date: last.date ?? 0,
    unanswered: answers > 0 ? sinceAnswer : before.unanswered + sinceAnswer,
    asked: before.asked + messages.length - answers,
    answered: before.answered + answers,
    seen: {},
  });
  return sum;
}

/** What this reader has not seen yet. What support has answered is settled for everyone there. */
export function unreadIn({ creatorId, asked, answered, unanswered, seen }: SupportChatSummary, uid: string) {
  const seenCount = seen[uid] ?? 0;
  return Math.max(0, uid === creatorId ? answered - seenCount : Math.min(unanswered, asked - seenCount));
}

/** In the order in which the server got them; what is still on its way stands last. */
export const inMessageOrder = (
  [key, { date = Infinity }]: readonly [key: string, ChatMessage],
  [otherKey, { date: otherDate = Infinity }]: readonly [key: string, ChatMessage],
) => (date === otherDate ? (key < otherKey ? -1 : 1) : date - otherDate);
