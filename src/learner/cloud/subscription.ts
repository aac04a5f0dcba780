import { sameValue } from "../../cloud/apply.ts";
import type { Data, FoundDocument, Query } from "../../cloud/documents.ts";
import type { CloudError } from "../../cloud/errors.ts";
import { matches } from "../../cloud/match.ts";
import type { Ticket } from "../../cloud/protocol.ts";
import { collectionOf } from "../../rules/records/address.ts";
import type { AreaContents } from "../../storage/areas.ts";
import type { Follower, SeenDocuments } from "./cloud.ts";
import type { PhoneCopy } from "./phoneCopy.ts";

/** Order and limit are the follower's business. */
export const subscriptionKey = (target: string | Query) =>
  typeof target === "string" ? target : JSON.stringify([target.collection, target.where ?? []]);

/** The query behind such a key; undefined behind that of a document. */
export function queryOf(key: string): Query | undefined {
  if (!key.startsWith("[")) return undefined;
  const [collection, where] = JSON.parse(key) as [string, NonNullable<Query["where"]>];
  return { collection, where };
}

/** What the phone knows of a document or query, in one server's life. */
export type CopiedUpTo = AreaContents["followed"];

/** A subscription: a document or query that somebody on this phone follows, and what they have been shown of it. */
export class Subscription {
  readonly target: string | Query;
  readonly collection: string;
  readonly key: string;
  /** The question to the server on the present connection. */
  ticket: Ticket = 0;
  copiedUpTo: CopiedUpTo | null;
  /** The phone has the whole list, though maybe an old one. */
  isKnown: boolean;
  /** The server tells us of every change. */
  live = false;
  /** The server has answered since the app started. */
  fromServer = false;
  /** What the server has named so far of all that there is. */
  readonly named = new Set<string>();

  readonly #copy: PhoneCopy;
  readonly #shownDocuments = new Map<string, Data>();
  /** Who has heard the first state already? */
  readonly #followers = new Map<Follower<SeenDocuments>, boolean>();

  constructor(target: string | Query, copiedUpTo: CopiedUpTo | null, copy: PhoneCopy) {
    this.target =
      typeof target === "string" ? target : { collection: target.collection, where: target.where ?? [] };
    this.collection = typeof target === "string" ? collectionOf(target) : target.collection;
    this.key = subscriptionKey(target);
    this.copiedUpTo = copiedUpTo;
    this.isKnown = copiedUpTo !== null && copiedUpTo.isPart !== true;
    this.#copy = copy;
    for (const path of typeof target === "string" ? [target] : copy.paths(this.collection)) this.#look(path);
  }

  get isFollowed() {
    return this.#followers.size > 0;
  }

  matches(path: string, data: Data | null | undefined): boolean {
    return typeof this.target === "string"
      ? path === this.target
      : data !== null && data !== undefined && matches(this.target, path, data);
  }

  /** The follower hears first what there is, but not before the caller has its answer. */
  join(follower: Follower<SeenDocuments>) {
    this.#followers.set(follower, false);
    queueMicrotask(() => {
      if (!this.#followers.has(follower)) return;
      this.#followers.set(follower, true);
      follower.changed(
        this.#news({ added: [...this.#shownDocuments].map(([path, data]) => ({ path, data })) }),
      );
    });
  }

  leave(follower: Follower<SeenDocuments>) {
    this.#followers.delete(follower);
  }

  /** Looks again at these documents and tells the followers what is new. */
  refresh(paths: Iterable<string>, evenIfNothing = false) {
    const added: FoundDocument[] = [];
    const modified: FoundDocument[] = [];
    const removed: string[] = [];
    for (const path of paths) {
      const before = this.#shownDocuments.get(path);
      const data = this.#look(path);
      if (!data) {
        if (before) removed.push(path);
      } else if (!before) added.push({ path, data });
      else if (data !== before) modified.push({ path, data });
    }
    if (!evenIfNothing && added.length + modified.length + removed.length === 0) return;
    const news = this.#news({ added, modified, removed });
    for (const [follower, greeted] of this.#followers) if (greeted) follower.changed(news);
  }

  fail(error: CloudError) {
    for (const follower of this.#followers.keys()) follower.failed?.(error);
  }

  #look(path: string): Data | undefined {
    const data = this.#copy.shown(path);
    const before = this.#shownDocuments.get(path);
    if (!data || !this.matches(path, data)) {
      this.#shownDocuments.delete(path);
      return undefined;
    }
    if (before && sameValue(before, data)) return before;
    this.#shownDocuments.set(path, data);
    return data;
  }

  #news(changes: Partial<SeenDocuments>): SeenDocuments {
    return {
      documents: this.#shownDocuments,
      added: [],
      modified: [],
      removed: [],
      known: this.isKnown,
      fromServer: this.fromServer,
      ...changes,
    };
  }
}
