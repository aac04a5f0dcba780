import { computed, makeObservable, observable, runInAction, type IComputedValue } from "mobx";
import { lastSegment } from "../../../cloud/documents.ts";
import { QUERIES } from "../../../cloud/queries.ts";
import { FollowedRecord } from "../../../learner/followedRecord.ts";
import { FollowedRecords } from "../../../learner/followedRecords.ts";
import type { Known } from "../../../learner/knowledge.ts";
import type { Learner } from "../../../learner/learner.ts";
import type { LearnerStore } from "../../../learner/surroundings.ts";
import {
  chatMessage,
  type ChatMessage,
  chatSummaryFrom,
  inMessageOrder,
  type SupportChatSummary,
  supportChatSummary,
  unreadIn,
} from "../../../rules/support/chats.ts";

export interface SentMessage extends ChatMessage {
  readonly key: string;
}

export interface InboxChat extends SupportChatSummary {
  /** The uid of the person who asks. */
  readonly id: string;
}

interface OpenedChat {
  readonly followed: FollowedRecords<SentMessage>;
  readonly ordered: IComputedValue<Known<readonly SentMessage[]>>;
}

/** A learner's chat with support; for support the chats of everybody. */
class SupportChats implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  #ownChat: FollowedRecord<SupportChatSummary> | undefined;
  #allChats: FollowedRecords<InboxChat> | undefined;
  /** Messages of the chats that were opened, by person. */
  readonly #opened = observable.map<string, OpenedChat>([], { deep: false });

  constructor(learner: Learner) {
    this.#learner = learner;
    makeObservable(this, { unread: computed, inbox: computed });
    // Begins to follow them.
    this.#summaries();
  }

  close() {
    this.#ownChat?.close();
    this.#allChats?.close();
    for (const { followed } of this.#opened.values()) followed.close();
  }

  get isSupport() {
    return this.#learner.account.role === "admin";
  }

  get #own() {
    const { surroundings, uid } = this.#learner;
    if (this.isSupport) return undefined;
    return (this.#ownChat ??= new FollowedRecord(
      surroundings,
      supportChatSummary.at(uid),
      supportChatSummary,
    ));
  }

  get #inbox() {
    if (!this.isSupport) return undefined;
    return (this.#allChats ??= new FollowedRecords(this.#learner.surroundings, {
      name: "chats",
      query: QUERIES.supportChats(),
      read: (data, report, path) => ({ ...chatSummaryFrom(data, report), id: lastSegment(path) }),
      keyOf: ({ id }) => id,
    }));
  }

  /** How many messages this person has not read yet, in all chats. */
  get unread(): number {
    return [...this.#summaries()].reduce((sum, chat) => sum + this.unreadIn(chat), 0);
  }

  /** In the chat of one person. */
  unreadOf(of: string): number {
    const chat = this.#chatOf(of);
    return chat ? this.unreadIn(chat) : 0;
  }

  unreadIn = (chat: SupportChatSummary) => unreadIn(chat, this.#learner.uid);

  /** Newest first. */
  get inbox(): Known<readonly InboxChat[]> {
    const chats = this.#inbox?.soFar;
    return chats && [...chats.values()].toSorted((one, other) => other.date - one.date);
  }

  /** Follows the messages of a person's chat until the returned function is called. */
  follow(of: string) {
    const followed = new FollowedRecords(this.#learner.surroundings, {
      name: "messages",
      query: QUERIES.messages(of),
      read: (data, report, path): SentMessage => ({
        ...chatMessage.fromCloud(data, report),
        key: lastSegment(path),
      }),
      keyOf: ({ key }) => key,
    });
    const ordered = computed(
      () => followed.soFar && [...followed.soFar].toSorted(inMessageOrder).map(([, message]) => message),
    );
    runInAction(() => this.#opened.set(of, { followed, ordered }));
    return () => followed.close();
  }

  /** Oldest first. */
  messages(of: string): Known<readonly SentMessage[]> {
    return this.#opened.get(of)?.ordered.get();
  }

  /** The server adds who wrote it, and when it came. */
  say(of: string, message: string) {
    const { cloud, uid, surroundings, settings } = this.#learner;
    if (!this.isSupport && !settings.value.contactedSupport) settings.change({ contactedSupport: true });
    // In the order of writing, also of those that wait together.
    const key = `${surroundings.now().toString(36)}-${crypto.randomUUID().slice(0, 8)}`;
    return cloud.write({ do: "set", path: chatMessage.at(of, key), data: { message, authorId: uid } });
  }

  /** The person has this chat before their eyes. */
  look(of: string) {
    const chat = this.#chatOf(of);
    if (!chat || this.unreadIn(chat) === 0) return;
    const { cloud, uid } = this.#learner;
    const seen = uid === chat.creatorId ? chat.answered : chat.asked;
    cloud.write({
      do: "update",
      path: supportChatSummary.at(of),
      changes: [supportChatSummary.change(["seen", uid], "set", seen)],
    });
  }

  #chatOf = (of: string) => this.#own?.value ?? this.#inbox?.records.get(of);

  #summaries(): Iterable<SupportChatSummary> {
    if (!this.#own) return this.#inbox?.soFar?.values() ?? [];
    return this.#own.value ? [this.#own.value] : [];
  }
}

export const supportChats = (learner: Learner) => new SupportChats(learner);
