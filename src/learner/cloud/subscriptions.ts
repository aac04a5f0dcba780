import type { Data, Query, Write } from "../../cloud/documents.ts";
import type { CloudError } from "../../cloud/errors.ts";
import { matches } from "../../cloud/match.ts";
import {
  type EarlierEpochs,
  FIRST_NAMES,
  type FrameFromServer,
  type ListenerChange,
  type Ticket,
} from "../../cloud/protocol.ts";
import { groupBy } from "../../rules/lists.ts";
import { collectionOf } from "../../rules/records/address.ts";
import type { Follower, SeenDocuments } from "./cloud.ts";
import type { Connection } from "./connection.ts";
import { after, type PhoneCopy } from "./phoneCopy.ts";
import { Subscription, subscriptionKey, queryOf, type CopiedUpTo } from "./subscription.ts";

type FrameOf<Kind extends FrameFromServer[0]> = Extract<FrameFromServer, readonly [Kind, ...unknown[]]>;

/**
 * The subscriptions of the app: all that it follows. Brings what the server tells into the phone's copy, catches up
 * after a break without reading everything again, and shows each follower what is new to them.
 */
export class Subscriptions {
  readonly #subscriptions = new Map<string, Subscription>();
  readonly #copiedUpTo: Map<string, CopiedUpTo>;
  readonly #copy: PhoneCopy;
  readonly #connection: Pick<Connection, "live" | "send" | "nextTicket">;
  /** The phone's copy has changed and wants to be saved. */
  readonly #copyChanged: () => void;
  #epoch = "";
  /** Told by the server and not yet shown. */
  #unshownPaths = new Set<string>();
  #newlyLive = new Set<Subscription>();
  /** Our own writes that the server took before it told what we missed. */
  #acceptedWrites: Write[] = [];
  #showing: ReturnType<typeof setTimeout> | undefined;

  constructor(
    copy: PhoneCopy,
    copiedUpTo: Map<string, CopiedUpTo>,
    connection: Pick<Connection, "live" | "send" | "nextTicket">,
    copyChanged: () => void,
  ) {
    this.#copy = copy;
    this.#copiedUpTo = copiedUpTo;
    this.#connection = connection;
    this.#copyChanged = copyChanged;
  }

  get(target: string | Query): Subscription | undefined {
    return this.#subscriptions.get(subscriptionKey(target));
  }

  follow(target: string | Query, follower: Follower<SeenDocuments>): () => void {
    const subscription = this.get(target) ?? this.#begin(target);
    if (this.#newlyLive.has(subscription)) this.show([]);
    subscription.join(follower);
    return () => {
      subscription.leave(follower);
      if (subscription.isFollowed || this.#subscriptions.get(subscription.key) !== subscription) return;
      this.#subscriptions.delete(subscription.key);
      if (subscription.copiedUpTo) this.#copiedUpTo.set(subscription.key, subscription.copiedUpTo);
      this.#connection.send(["unlisten", subscription.ticket]);
      this.#letGo();
    };
  }

  /** Up to which commit the copy knows what was followed, now and earlier. */
  copiedSoFar(): [key: string, copiedUpTo: CopiedUpTo][] {
    for (const { key, copiedUpTo } of this.#subscriptions.values())
      if (copiedUpTo) this.#copiedUpTo.set(key, copiedUpTo);
    return [...this.#copiedUpTo];
  }

  /** The server has greeted us: ask for what we missed. One that went back to an older version names no epochs. */
  opened(epoch: string, v: number, earlierEpochs: EarlierEpochs = []) {
    this.#epoch = epoch;
    const lastCommits = new Map([...earlierEpochs, [epoch, v]]);
    /** What holds from an earlier epoch holds in this one, too. */
    const stillTrue = (copiedUpTo: CopiedUpTo): CopiedUpTo | null => {
      // A path stands for a part of the next commit.
      const known = copiedUpTo.v + (copiedUpTo.after ? 1 : 0);
      return known <= (lastCommits.get(copiedUpTo.epoch) ?? -1) ? { ...copiedUpTo, epoch } : null;
    };
    for (const [key, copiedUpTo] of this.#copiedUpTo) {
      const renewed = stillTrue(copiedUpTo);
      if (renewed) this.#copiedUpTo.set(key, renewed);
      else this.#copiedUpTo.delete(key);
    }
    for (const subscription of this.#subscriptions.values()) {
      if (subscription.copiedUpTo) {
        subscription.copiedUpTo = stillTrue(subscription.copiedUpTo);
        if (!subscription.copiedUpTo) subscription.isKnown = false;
      }
      this.#listen(subscription);
    }
  }

  lost() {
    for (const subscription of this.#subscriptions.values()) subscription.live = false;
  }

  /** What has come of a long list stays here: after a break the rest follows on it. */
  partCame([, ticket, v, after, changed]: FrameOf<"part">) {
    const subscription = this.#withTicket(ticket);
    if (!subscription) return;
    for (const { path, data } of changed) this.heard(path, data);
    subscription.copiedUpTo = { epoch: this.#epoch, v, after, isPart: !subscription.isKnown };
    this.#ask(subscription);
  }

  caughtUp([, ticket, v, changed, count]: FrameOf<"snap">) {
    const subscription = this.#withTicket(ticket);
    if (!subscription) return;
    for (const { path, data } of changed) this.heard(path, data);
    subscription.copiedUpTo = { epoch: this.#epoch, v, isPart: !subscription.isKnown };
    const { target } = subscription;
    const copiedPaths = this.#copy.toldMatches(target);
    if (count === 0) for (const path of copiedPaths) this.heard(path, null);
    if (count === 0 || copiedPaths.length === count) this.#isComplete(subscription);
    else if (typeof target === "string") this.#askAgain(subscription);
    // Something went while we were away.
    else {
      subscription.named.clear();
      this.#connection.send(["names", ticket, FIRST_NAMES]);
    }
  }

  named([, ticket, paths, upTo]: FrameOf<"names">) {
    const subscription = this.#withTicket(ticket);
    if (!subscription) return;
    const { named, target } = subscription;
    for (const path of paths) named.add(path);
    if (upTo) return this.#connection.send(["names", ticket, upTo]);
    for (const path of this.#copy.toldMatches(target)) if (!named.has(path)) this.heard(path, null);
    const isComplete = [...named].every((path) => this.#copy.told(path));
    named.clear();
    if (isComplete) this.#isComplete(subscription);
    else this.#askAgain(subscription);
  }

  #isComplete(subscription: Subscription) {
    const { epoch, v } = subscription.copiedUpTo!;
    subscription.copiedUpTo = { epoch, v };
    subscription.isKnown = true;
    subscription.live = true;
    // Somebody may have waited for a document to be as new as it can be, also after a break.
    if (!subscription.fromServer || typeof subscription.target === "string")
      this.#newlyLive.add(subscription);
    subscription.fromServer = true;
    this.#letGo();
    this.#showSoon();
    // Also "there is nothing" is worth knowing in the next tunnel.
    this.#copyChanged();
  }

  changed(v: number, news: readonly ListenerChange[]) {
    // What left one list can have come to another: first take away, then lay down.
    for (const [, , removed] of news) for (const path of removed) this.heard(path, null);
    for (const [, changed] of news) for (const { path, data } of changed) this.heard(path, data);
    for (const subscription of this.#subscriptions.values()) {
      if (subscription.live) subscription.copiedUpTo = { epoch: this.#epoch, v };
    }
  }

  /** The right to it has ended, or there never was one. False: nobody asked that. */
  failed(ticket: Ticket, error: CloudError): boolean {
    const subscription = this.#withTicket(ticket);
    if (!subscription) return false;
    subscription.copiedUpTo = null;
    subscription.isKnown = false;
    subscription.live = false;
    // Nobody may keep what they have no right to see any more.
    for (const path of this.#copy.toldMatches(subscription.target)) this.heard(path, null);
    subscription.fail(error);
    return true;
  }

  /** The server has told what a document is now. */
  heard(path: string, data: Data | null) {
    this.#copy.heard(path, data);
    this.#unshownPaths.add(path);
    this.#showSoon();
    this.#copyChanged();
  }

  /** The server took a write of ours. Where nobody follows the document, it doesn't tell what became of it. */
  heardOwn(write: Write) {
    const { path } = write;
    const concerned = this.#concernedBy(write);
    const isTold = concerned.some(({ live }) => live);
    // After a break nobody can say whether the copy has it already: it lies over the copy until that has caught up.
    if (concerned.length > 0 && !isTold) return void this.#acceptedWrites.push(write);
    this.#copy.removeUnsent([write]);
    const old = this.#copy.told(path);
    // Of a document that isn't here a part would pass for the whole, unless the phone knows that there was none.
    if (isTold || (!old && write.do !== "set" && !this.#knewNone(write))) return;
    this.heard(path, after(old ?? null, write));
  }

  /** It belongs to what was followed as a whole, and will be again: there it would be missed until the line is up. */
  #knewNone(write: Write) {
    const { path } = write;
    const data = after(null, write);
    return [...this.#copiedUpTo].some(([key, { isPart }]) => {
      const query = queryOf(key);
      return !isPart && (query ? data !== null && matches(query, path, data) : key === path);
    });
  }

  /** Otherwise the server took it, and it still lies over the copy. */
  isInCopy = (write: Write) => !this.#acceptedWrites.includes(write);

  #concernedBy(write: Write) {
    const old = this.#copy.told(write.path);
    const data = after(old ?? null, write);
    return [...this.#subscriptions.values()].filter(
      (subscription) => subscription.matches(write.path, old) || subscription.matches(write.path, data),
    );
  }

  /** Takes off what the copy has by now, or what nobody follows any more. */
  #letGo() {
    const isThere = (write: Write) => {
      const concerned = this.#concernedBy(write);
      return concerned.length === 0 || concerned.some(({ live }) => live);
    };
    const settledWrites = this.#acceptedWrites.filter(isThere);
    this.#acceptedWrites = this.#acceptedWrites.filter((write) => !settledWrites.includes(write));
    this.#copy.removeUnsent(settledWrites);
    for (const { path } of settledWrites) this.#unshownPaths.add(path);
  }

  /** At once, for what the learner has just done. */
  show(paths: Iterable<string>) {
    const newlyLive = this.#newlyLive;
    // What has just become known is shown as a whole, or the part that was here before would pass for it.
    const changedPaths = newlyLive.size > 0 ? new Set([...paths, ...this.#unshownPaths]) : paths;
    const byCollection = groupBy(changedPaths, collectionOf);
    this.#newlyLive = new Set();
    for (const subscription of this.#subscriptions.values()) {
      const concerned = byCollection.get(subscription.collection) ?? [];
      const isNewlyLive = newlyLive.has(subscription);
      if (concerned.length > 0 || isNewlyLive) subscription.refresh(concerned, isNewlyLive);
    }
  }

  /** A write is no longer on its way: what shows may differ. */
  lookAgain(paths: Iterable<string>) {
    for (const path of paths) this.#unshownPaths.add(path);
    this.#showSoon();
  }

  close() {
    clearTimeout(this.#showing);
  }

  #begin(target: string | Query): Subscription {
    const subscription = new Subscription(
      target,
      this.#copiedUpTo.get(subscriptionKey(target)) ?? null,
      this.#copy,
    );
    this.#subscriptions.set(subscription.key, subscription);
    this.#listen(subscription);
    return subscription;
  }

  #listen(subscription: Subscription) {
    if (!this.#connection.live) return;
    subscription.ticket = this.#connection.nextTicket();
    this.#ask(subscription);
  }

  #ask({ ticket, target, copiedUpTo }: Subscription) {
    const { v = null, after = "" } = copiedUpTo ?? {};
    this.#connection.send(["listen", ticket, target, v, after]);
  }

  /** The phone has lost something of it. */
  #askAgain(subscription: Subscription) {
    subscription.copiedUpTo = null;
    this.#ask(subscription);
  }

  #withTicket(ticket: Ticket) {
    return [...this.#subscriptions.values()].find((subscription) => subscription.ticket === ticket);
  }

  /** Not at once: the acknowledgement of our own write comes right behind the news of it. */
  #showSoon() {
    this.#showing ??= setTimeout(() => {
      this.#showing = undefined;
      const paths = this.#unshownPaths;
      this.#unshownPaths = new Set();
      this.show(paths);
    }, 0);
  }
}
