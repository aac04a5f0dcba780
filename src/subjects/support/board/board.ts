import { computed, makeObservable } from "mobx";
import { type Change, type Data, lastSegment } from "../../../cloud/documents.ts";
import { QUERIES } from "../../../cloud/queries.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import type { Delivery } from "../../../learner/cloud/cloud.ts";
import { FollowedRecords } from "../../../learner/followedRecords.ts";
import type { Known } from "../../../learner/knowledge.ts";
import type { Learner } from "../../../learner/learner.ts";
import type { LearnerStore } from "../../../learner/surroundings.ts";
import type { FeedbackType } from "../../../rules/records/codes.ts";
import type { Of } from "../../../rules/records/kinds.ts";
import {
  type FeedbackMessage,
  type FeedbackStatus,
  feedbackThread,
  type FeedbackThread,
  statusCode,
  type TabState,
  threadFrom,
} from "../../../rules/support/feedback.ts";

const now = (field: keyof Of<typeof feedbackThread>) => feedbackThread.change(field, "now");

/** Threads of feedback: a learner's own, or for support those of everybody. */
export class Board implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  readonly #followed = new Map<string, FollowedRecords<FeedbackThread>>();

  constructor(learner: Learner) {
    this.#learner = learner;
    makeObservable(this, { active: computed, archive: computed });
  }

  close() {
    for (const followed of this.#followed.values()) followed.close();
  }

  get isSupport() {
    return this.#learner.account.role === "admin";
  }

  get active() {
    return this.#sorted("active");
  }

  get archive() {
    return this.#sorted("archive");
  }

  /** null: there is none. */
  find(id: string): Known<FeedbackThread | null> {
    const tabs = [this.#follow("active"), this.#follow("archive")];
    const found = tabs.map(({ records }) => records.get(id)).find((thread) => thread !== undefined);
    return found ?? (tabs.every(({ all }) => all) ? null : undefined);
  }

  /**
   * How many of a learner's reports support has touched since `moment`, and the learner hasn't opened since. For
   * support: how many somebody wants to be opened again.
   */
  newsSince(moment: number, tab: TabState): number {
    const isNews = (thread: FeedbackThread) =>
      hasNews(thread, false) && (thread.adminLastUpdated ?? 0) > moment;
    return this[tab]?.filter(this.isSupport ? asksAgain : isNews).length ?? 0;
  }

  move({ id }: FeedbackThread, tabState: TabState) {
    return this.#change(id, { tabState }, now("tabLastUpdated"));
  }

  setKind({ id }: FeedbackThread, type: FeedbackType) {
    return this.#change(id, { type });
  }

  /** `version`: the one that brings it. Closing keeps when and with which version it was settled. */
  setStatus({ id, fixedOn, versionFixed }: FeedbackThread, status: FeedbackStatus, version?: string) {
    const isDone = status === "fixed" || status === "completed";
    const kept = status === "closed" ? versionFixed : undefined;
    const settled = isDone || (status === "closed" && fixedOn === undefined);
    const data = { status: statusCode(status), versionFixed: (isDone ? version : kept) ?? null };
    if (settled) return this.#change(id, data, now("adminLastUpdated"), now("fixedOn"));
    const since = status === "closed" ? (fixedOn ?? null) : null;
    return this.#change(id, { ...data, fixedOn: since }, now("adminLastUpdated"));
  }

  /** The server adds who said it, and when. */
  say({ id }: FeedbackThread, text: string, imageUrl?: string) {
    const role = this.isSupport ? "admin" : "user";
    const key = crypto.randomUUID().slice(0, 8);
    const message: FeedbackMessage = { key, text, userId: this.#learner.uid, role, imageUrl };
    return this.#change(id, {}, feedbackThread.change("messages", "union", [message]));
  }

  /** Somebody on this side is looking at the discussion. */
  look(thread: FeedbackThread) {
    if (hasNews(thread, this.isSupport)) {
      this.#change(thread.id, {}, now(this.isSupport ? "adminLastViewedChat" : "userLastViewedChat"));
    }
  }

  /** Resolves when it is gone with its pictures. */
  delete({ id }: FeedbackThread): Promise<null> {
    return untilAnswered(this.#learner.cloud.act("deleteFeedback", id));
  }

  /** Newest first: for support by the latest word of the author, for learners by the latest answer. */
  #sorted(tab: TabState): Known<readonly FeedbackThread[]> {
    const moment = (thread: FeedbackThread) =>
      (this.isSupport ? thread.userLastUpdated : thread.adminLastUpdated) ?? thread.created;
    const threads = this.#follow(tab).soFar;
    return (
      threads &&
      [...threads.values()]
        .filter(({ tabState }) => tabState === tab)
        .toSorted((one, other) => moment(other) - moment(one))
    );
  }

  #change(id: string, data: Data, ...changes: Change[]): Delivery {
    return this.#learner.cloud.write({ do: "update", path: feedbackThread.at(id), data, changes });
  }

  /** A learner's few threads come in one list, those of everybody by tab. */
  #follow(tab: TabState): FollowedRecords<FeedbackThread> {
    const { surroundings, uid } = this.#learner;
    const query = this.isSupport ? QUERIES.reportsByTab(tab) : QUERIES.ownReports(uid);
    const key = JSON.stringify(query);
    const followed =
      this.#followed.get(key) ??
      new FollowedRecords(surroundings, {
        name: "feedback",
        query,
        read: (data, report, path) => threadFrom(lastSegment(path), data, surroundings.now(), report),
        keyOf: ({ id }) => id,
      });
    this.#followed.set(key, followed);
    return followed;
  }
}

export const board = (learner: Learner) => new Board(learner);

/** Messages of the other side since this one last looked. */
export function unreadOf(thread: FeedbackThread, isSupport: boolean): number {
  const seen = (isSupport ? thread.adminLastViewedChat : thread.userLastViewedChat) ?? 0;
  const isNew = ({ role, timestamp = 0 }: FeedbackMessage) =>
    (role === "admin") !== isSupport && timestamp > seen;
  return thread.messages.filter(isNew).length;
}

/** Support has answered or changed the status, or for support: the author has written. */
export function hasNews(thread: FeedbackThread, isSupport: boolean): boolean {
  if (isSupport) return unreadOf(thread, true) > 0;
  return (thread.adminLastUpdated ?? 0) > (thread.userLastViewedChat ?? 0);
}

/** Anyone who writes after a report was settled asks to open it again, until support answers or closes it once more. */
export const asksAgain = ({
  status,
  fixedOn = Infinity,
  userLastUpdated = 0,
  adminLastUpdated = 0,
}: FeedbackThread): boolean =>
  (status === "closed" || status === "fixed") && userLastUpdated > Math.max(fixedOn, adminLastUpdated);

/** `search`: the id of a person, or part of what they wrote. */
export function filterThreads(
  threads: readonly FeedbackThread[],
  statuses: readonly FeedbackStatus[],
  search: string,
): readonly FeedbackThread[] {
  const text = search.trim();
  return threads.filter(
    ({ status, userId, feedback }) =>
      statuses.includes(status) && (text === "" || userId === text || feedback.includes(text)),
  );
}
