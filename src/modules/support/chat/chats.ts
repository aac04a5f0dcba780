import { computed, makeObservable } from "mobx";
import { lastSegment } from "../../../cloud/documents.ts";
import {
  chatMessage,
  type ChatMessage,
  chatSummaryFrom,
  inOrder,
  type SupportChatSummary,
  supportChatSummary,
  unreadIn,
} from "../../../content/chats.ts";
import { FollowedRecord } from "../../../data/followedRecord.ts";
import { FollowedRecords } from "../../../data/followedRecords.ts";
import type { Learner } from "../../../data/learner.ts";
import type { LearnerStore } from "../../../data/surroundings.ts";

export interface SentMessage extends ChatMessage {
  readonly key: string;
}

export interface InboxChat extends SupportChatSummary {
  /** The uid of the person who asks. */
  readonly id: string;
}

/** A learner's chat with support; for support the chats of everybody. */
export class SupportChats implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly isSupport: boolean;
  readonly #learner: Learner;
  readonly #own: FollowedRecord<SupportChatSummary> | undefined;
  readonly #inbox: FollowedRecords<InboxChat> | undefined;
  #open: { readonly of: string; readonly messages: FollowedRecords<SentMessage> } | undefined;

  constructor(learner: Learner) {
    const { surroundings, uid } = learner;
    this.#learner = learner;
    this.isSupport = learner.account.role === "admin";
    if (this.isSupport) {
      this.#inbox = new FollowedRecords(surroundings, {
        name: "chats",
        query: { collection: "chats" },
        read: (data, report, path) => ({ ...chatSummaryFrom(data, report), id: lastSegment(path) }),
        keyOf: ({ id }) => id,
      });
    } else this.#own = new FollowedRecord(surroundings, `chats/${uid}`, supportChatSummary);
    makeObservable(this, { unread: computed, inbox: computed });
  }

  close() {
    this.#own?.close();
    this.#inbox?.close();
    this.#open?.messages.close();
  }

  /** How many messages this person has not read yet, in all chats. */
  get unread(): number {
    return [...this.#summaries()].reduce((sum, chat) => sum + this.unreadIn(chat), 0);
  }

  unreadIn = (chat: SupportChatSummary) => unreadIn(chat, this.#learner.uid);

  get inboxKnowledge() {
    return this.#inbox?.knowledge ?? "known";
  }

  /** Newest first. */
  get inbox(): readonly InboxChat[] {
    return [...(this.#inbox?.records.values() ?? [])].toSorted((one, other) => other.date - one.date);
  }

  /** The messages of this person's chat, oldest first. Only the chat in view is followed. */
  messages(of: string): readonly SentMessage[] {
    const { records } = this.#follow(of);
    return [...records].toSorted(inOrder).map(([, message]) => message);
  }

  knowledge(of: string) {
    return this.#follow(of).knowledge;
  }

  /** The server adds who wrote it, and when it came. */
  say(of: string, message: string) {
    const { cloud, uid, surroundings, settings } = this.#learner;
    if (!this.isSupport && !settings.value.contactedSupport) settings.change({ contactedSupport: true });
    // In the order of writing, also of those that wait together.
    const key = `${surroundings.now().toString(36)}-${crypto.randomUUID().slice(0, 8)}`;
    return cloud.write({ do: "set", path: `messages/${of}/${key}`, data: { message, authorId: uid } });
  }

  /** The person has this chat before their eyes. */
  look(of: string) {
    const chat = this.#own?.value ?? this.#inbox?.records.get(of);
    if (!chat || this.unreadIn(chat) === 0) return;
    const { cloud, uid } = this.#learner;
    const seen = uid === chat.creatorId ? chat.answered : chat.asked;
    cloud.write({ do: "update", path: `chats/${of}`, changes: [[["seen", uid], "set", seen]] });
  }

  #summaries(): Iterable<SupportChatSummary> {
    return this.#own ? [this.#own.value] : (this.#inbox?.records.values() ?? []);
  }

  #follow(of: string) {
    if (this.#open?.of === of) return this.#open.messages;
    this.#open?.messages.close();
    const messages = new FollowedRecords(this.#learner.surroundings, {
      name: "messages",
      query: { collection: `messages/${of}` },
      read: (data, report, path): SentMessage => ({
        ...chatMessage.fromCloud(data, report),
        key: lastSegment(path),
      }),
      keyOf: ({ key }) => key,
    });
    this.#open = { of, messages };
    return messages;
  }
}

export const supportChats = (learner: Learner) => new SupportChats(learner);
