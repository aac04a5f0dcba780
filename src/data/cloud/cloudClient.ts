/*
 * Keeps one person's documents in step with the server over a socket, and answers from the phone's
 * copy where it can't be reached. What the server tells goes through `#tell` into that copy; own
 * writes lie over it as unsent until the outbox learns that they were taken or refused. `#show`
 * then refreshes the followings whose collection is concerned. Each following remembers the
 * version up to which it is known, so that after a break the server is asked for what is newer.
 * `open` claims and reads the storage before the socket opens; `close` stores the copy and gives
 * up the claims last.
 */
import { makeObservable, observable, runInAction } from "mobx";
import type { Data, FoundDocument, Query, Write } from "../../cloud/documents.ts";
import { CloudError, isCloudError } from "../../cloud/errors.ts";
import type { Argument, FunctionName, Reply } from "../../cloud/functions.ts";
import { arranged, collectionOf, matches } from "../../cloud/match.ts";
import { type FrameFromServer, LARGEST_FRAME, type ListenerChange } from "../../cloud/protocol.ts";
import type { Claims } from "../../storage/claims.ts";
import type { Area, OutboxShelf } from "../../storage/phone.ts";
import type { Cloud, Delivery, Follower, NewWrite, SeenDocuments } from "./cloud.ts";
import { Connection, type HelloFromServer } from "./connection.ts";
import { deliverOutbox } from "./courier.ts";
import { Following, keyOf, type Known } from "./following.ts";
import { Outbox } from "./outbox.ts";
import { after, PhoneCopy } from "./phoneCopy.ts";
import { ServerClock } from "./serverClock.ts";

export interface CloudSurroundings {
  readonly uid: string;
  readonly documents: Area<Data>;
  readonly followed: Area<Known>;
  readonly outboxes: OutboxShelf;
  readonly claims: Claims;
  connect(): WebSocket;
  now(): number;
  reportError(tag: string, error: unknown): void;
  /** The server says that this session is over. */
  sessionEnded(): void;
}

/** How long a read waits for the server before the phone's copy has to do. */
const PATIENCE_WITH_READS = 8_000;
const PATIENCE_WITH_FUNCTIONS = 30_000;

/** Their repositories keep what they need of these on their own, in a smaller form. */
const KEPT_ELSEWHERE = new Set(["cn_articles_lessons", "words"]);

/** Changes of the phone's copy wait this long, so that a burst is one write. */
const BURST = 400;

/**
 * Errors after which the phone's copy may answer. Others, such as a missing permission, must reach
 * the caller.
 */
const isOutOfReach = (error: unknown) =>
  isCloudError(error, "unavailable") || isCloudError(error, "deadline-exceeded");

/** The real cloud: one socket, the phone's copy behind it and an outbox that survives everything. */
export class CloudClient implements Cloud {
  online = false;
  /** Actions that the server has not confirmed yet. */
  waiting = 0;

  readonly #surroundings: CloudSurroundings;
  readonly #clock: ServerClock;
  readonly #copy: PhoneCopy;
  readonly #outbox: Outbox;
  /**
   * Versions by key, from the last run and from followings that were left, so that following again
   * needn't start from nothing.
   */
  readonly #known: Map<string, Known>;
  readonly #connection: Connection;
  readonly #followings = new Map<string, Following>();
  readonly #noticed = new Set<(notice: Data) => void>();
  #stopCouriers: (() => void)[] = [];
  /**
   * A version counts only together with the epoch in which the server gave it.
   */
  #epoch = "";
  /** Told by the server and not yet shown. */
  #untold = new Set<string>();
  /**
   * Followings to refresh even if no document changed: an empty list must be reported too.
   */
  #firstAnswers = new Set<Following>();
  #saving: ReturnType<typeof setTimeout> | undefined;
  #showing: ReturnType<typeof setTimeout> | undefined;

  private constructor(
    surroundings: CloudSurroundings,
    copy: PhoneCopy,
    outbox: Outbox,
    known: Map<string, Known>,
  ) {
    this.#surroundings = surroundings;
    this.#clock = new ServerClock(surroundings.now);
    this.#copy = copy;
    this.#outbox = outbox;
    this.#known = known;
    // Parcels left from an earlier run: their writes lie over the copy again. Whoever waited for
    // them is gone, so settling only updates the copy and the count.
    for (const parcel of outbox.parcels.values()) {
      copy.addUnsent(parcel.writes);
      parcel.settle = (error) => this.#settled(parcel.writes, error);
    }
    this.waiting = outbox.parcels.size;
    makeObservable(this, { online: observable, waiting: observable });
    this.#connection = new Connection(surroundings.connect, {
      // A function, so that each new socket greets with the outbox as it is by then.
      hello: () => ["hello", ...outbox.hello, surroundings.uid],
      opened: (hello) => this.#opened(hello),
      received: (frame) => this.#received(frame),
      lost: () => this.#lost(),
      refused: () => surroundings.sessionEnded(),
    });
  }

  /** Reads the phone's copy and the outbox, then opens the socket without waiting for it. */
  static async open(surroundings: CloudSurroundings): Promise<CloudClient> {
    const { uid, claims, outboxes, documents, followed } = surroundings;
    const [copied, known, keepsCopy, boxes] = await Promise.all([
      documents.all(),
      followed.all(),
      claims.claim(`copy ${uid}`),
      outboxes.all(),
    ]);
    const abandoned: string[] = [];
    // A box that can't be claimed is still in use elsewhere and is left alone.
    for (const { name } of boxes) if (await claims.claim(name)) abandoned.push(name);
    // With boxes a, b and c abandoned, a becomes our own outbox and couriers deliver b and c. With
    // none, a new name is made up and claimed.
    const [name = crypto.randomUUID(), ...others] = abandoned;
    if (abandoned.length === 0) await claims.claim(name);
    const copy = new PhoneCopy(copied, documents, keepsCopy);
    const outbox = await Outbox.open(outboxes, claims.claim, name);
    const client = new CloudClient(surroundings, copy, outbox, known);
    // Must be set before the socket opens and the outbox gets its first answers.
    outbox.saveCopy = () => client.flush();
    client.#connection.open();
    client.#stopCouriers = others.map((other) => deliverOutbox(surroundings, claims.claim, other));
    return client;
  }

  now() {
    return this.#clock.now();
  }

  hurry() {
    this.#connection.hurry();
  }

  async read(path: string): Promise<Data | null> {
    // null from `told` counts as known: the server said that there is no such document. undefined
    // means that it said nothing.
    const isKnown = this.#copy.told(path) !== undefined || this.#copy.isDecided(path);
    // No question to the server if the path is followed live, or if it is known and we are
    // offline. An unknown path is asked for even offline.
    if (this.#followings.get(path)?.live || (isKnown && !this.online)) return this.#copy.shown(path);
    try {
      const answer = await this.#connection.ask((ticket) => ["get", ticket, path], PATIENCE_WITH_READS);
      const data = answer[0] === "doc" ? answer[2] : null;
      // The answer passes by without being stored in the copy.
      if (KEPT_ELSEWHERE.has(collectionOf(path))) return this.#copy.withUnsent(path, data);
      this.#tell(path, data);
    } catch (error) {
      // Nobody may keep what they have no right to see any more.
      if (isCloudError(error, "permission-denied")) this.#tell(path, null);
      if (!isKnown || !isOutOfReach(error)) throw error;
    }
    return this.#copy.shown(path);
  }

  async find(query: Query): Promise<FoundDocument[]> {
    // Answers the query on the phone. It goes by what is shown, so unsent writes count here.
    const fromPhone = () => {
      const paths = [...this.#copy.paths(query.collection)];
      return arranged(
        query,
        paths.flatMap((path) => this.#shown(path)).filter(({ path, data }) => matches(query, path, data)),
      );
    };
    const following = this.#followings.get(keyOf(query));
    // A list once known will do offline; a list never followed is asked for and can still fall
    // back below.
    if (following?.live || (following?.known && !this.online)) return fromPhone();
    try {
      const answer = await this.#connection.ask((ticket) => ["query", ticket, query], PATIENCE_WITH_READS);
      const found = answer[0] === "docs" ? answer[2] : [];
      if (KEPT_ELSEWHERE.has(query.collection)) return [...found];
      for (const { path, data } of found) this.#tell(path, data);
      // Read back from the copy, so that unsent writes count; a document that they delete drops
      // out.
      return found.flatMap(({ path }) => this.#shown(path));
    } catch (error) {
      const found = isOutOfReach(error) ? fromPhone() : [];
      // An empty copy can't tell "none" from "not known".
      if (found.length === 0) throw error;
      return found;
    }
  }

  follow(path: string, follower: Follower<{ data: Data | null; fromServer: boolean }>) {
    const following = this.#following(path);
    // Taken out to pass it on only where there is one; bound again below, or it would lose its
    // `this`.
    const { failed } = follower;
    return this.#join(following, {
      changed: ({ documents, fromServer }) => {
        // Says nothing rather than "null" as long as nobody knows. A document never seen, followed
        // in a tunnel, calls `changed` only once there is an answer.
        const isKnown =
          fromServer ||
          following.known !== null ||
          this.#copy.told(path) !== undefined ||
          this.#copy.isDecided(path);
        if (isKnown) follower.changed({ data: documents.get(path) ?? null, fromServer });
      },
      ...(failed && { failed: failed.bind(follower) }),
    });
  }

  followAll(query: Query, follower: Follower<SeenDocuments>) {
    return this.#join(this.#following(query), follower);
  }

  write(...newWrites: NewWrite[]): Delivery {
    const at = this.now();
    const writes: Write[] = newWrites.map((write) => ({ ...write, at }));
    // Checked before anything is touched: a write that is too large leaves no trace in copy or
    // outbox.
    if (JSON.stringify(writes).length > LARGEST_FRAME - 100) {
      const refused = Promise.reject(new CloudError("resource-exhausted", "Too much for one write"));
      // Keeps a caller who ignores the result from causing an unhandled rejection; those who wait
      // still get the error.
      refused.catch(() => {});
      return { kept: refused, delivered: refused };
    }
    // Replaced at once, as a promise runs its executor synchronously.
    let settle: (error: CloudError | null) => void = () => {};
    const delivered = new Promise<void>((resolve, reject) => {
      settle = (error) => (error ? reject(error) : resolve());
    });
    // Most writes have nobody who waits for them.
    delivered.catch(() => {});
    // Before showing, and without waiting for `kept`: followers see the write in the same turn.
    this.#copy.addUnsent(writes);
    const kept = this.#outbox.add(writes, (error) => {
      // The copy is settled first, so whoever waits for `delivered` reads the new state.
      this.#settled(writes, error);
      settle(error);
    });
    kept.catch((error: unknown) => this.#surroundings.reportError("outbox", error));
    this.#count();
    this.#show(writes.map(({ path }) => path));
    return { kept, delivered };
  }

  async call<Name extends FunctionName>(name: Name, argument: Argument<Name>): Promise<Reply<Name>> {
    // No fallback here: if the server can't be reached, the caller gets the error.
    const answer = await this.#connection.ask(
      (ticket) => ["call", ticket, name, argument],
      PATIENCE_WITH_FUNCTIONS,
    );
    return answer[2] as Reply<Name>;
  }

  notices(noticed: (notice: Data) => void) {
    this.#noticed.add(noticed);
    return () => void this.#noticed.delete(noticed);
  }

  /** Brings the phone's copy up to date; what is on its way lies in the outbox already. */
  async flush(): Promise<void> {
    clearTimeout(this.#saving);
    // Changes that arrive while this saves can then set a new timer.
    this.#saving = undefined;
    if (!this.#copy.isKept) return;
    // The documents first: the copy may know more than it says, never less.
    for (const { key, known } of this.#followings.values()) if (known) this.#known.set(key, known);
    // Listed before the documents are saved. If version 8 arrives while those of 7 are being
    // written, 7 is stored, and the next start asks for 8 again instead of missing it.
    const known = [...this.#known];
    await this.#copy.save();
    await this.#surroundings.followed.put(known);
  }

  async close(): Promise<void> {
    // First, so that no more news comes in while the copy is being saved.
    this.#connection.close();
    for (const stop of this.#stopCouriers) stop();
    clearTimeout(this.#showing);
    await this.flush().catch((error: unknown) => this.#surroundings.reportError("phone copy", error));
    await this.#outbox.tidy();
    // Last: with the claims gone, another client may take over this outbox.
    this.#surroundings.claims.releaseAll();
  }

  #following(target: string | Query): Following {
    const key = keyOf(target);
    const old = this.#followings.get(key);
    if (old) return old;
    const following = new Following(target, this.#known.get(key) ?? null, this.#copy);
    this.#followings.set(key, following);
    this.#listen(following);
    return following;
  }

  #join(following: Following, follower: Follower<SeenDocuments>) {
    following.join(follower);
    return () => {
      following.leave(follower);
      // Also when the unsubscribe function is called twice: by then another following may stand
      // under this key, and it must not be removed.
      if (following.isFollowed || this.#followings.get(following.key) !== following) return;
      this.#followings.delete(following.key);
      if (following.known) this.#known.set(following.key, following.known);
      this.#connection.send(["unlisten", following.ticket]);
    };
  }

  #listen(following: Following) {
    // Offline it is enough to be in `#followings`: `#opened` listens for each of them.
    if (!this.#connection.live) return;
    following.ticket = this.#connection.nextTicket();
    // The version asks for what came after it, null for the whole list.
    this.#connection.send(["listen", following.ticket, following.target, following.known?.v ?? null]);
  }

  #opened([, epoch, v, last, now]: HelloFromServer) {
    this.#clock.serverSays(now);
    this.#epoch = epoch;
    // Versions of another epoch, or above the server's own, can't be built on: with 12 known and
    // the server at 9, the list is fetched whole.
    const isVoid = (known: Known | null) => known !== null && (known.epoch !== epoch || known.v > v);
    for (const [key, known] of this.#known) if (isVoid(known)) this.#known.delete(key);
    void this.#outbox
      .opened(last, (frame) => this.#connection.send(frame))
      .then((fits) => fits || this.#connection.restart());
    for (const following of this.#followings.values()) {
      // Before listening, which sends the version along.
      if (isVoid(following.known)) following.known = null;
      this.#listen(following);
    }
    runInAction(() => (this.online = true));
  }

  #lost() {
    this.#outbox.lost();
    // `known` stays, so the next connection only has to catch up.
    for (const following of this.#followings.values()) following.live = false;
    runInAction(() => (this.online = false));
  }

  #received(frame: FrameFromServer) {
    switch (frame[0]) {
      case "ack":
      case "gap":
        this.#outbox.received(frame);
        break;
      case "snap":
        this.#caughtUp(frame);
        break;
      case "changes":
        this.#changed(frame[1], frame[2]);
        break;
      case "notice":
        for (const noticed of this.#noticed) noticed(frame[1]);
        break;
      case "error":
        this.#failed(frame[1], new CloudError(frame[2], frame[3]));
        break;
      case "hello":
      case "pong":
      case "doc":
      case "docs":
      case "result":
        // The connection has dealt with these.
        break;
    }
  }

  #byTicket(ticket: number) {
    // Each `#listen` gives a new ticket, so answers to an earlier one, or to a list that was left,
    // find nothing.
    return [...this.#followings.values()].find((following) => following.ticket === ticket);
  }

  #caughtUp([, ticket, v, changed, count]: Extract<FrameFromServer, readonly ["snap", ...unknown[]]>) {
    const following = this.#byTicket(ticket);
    if (!following) return;
    // We asked with null, so `changed` is the whole list and not just the news.
    const isWhole = following.known === null;
    const paths = new Set(changed.map(({ path }) => path));
    if (isWhole) {
      // What the copy still has of this list but the server didn't send is gone.
      for (const path of this.#copy.toldMatches(following.target))
        if (!paths.has(path)) this.#tell(path, null);
    }
    for (const { path, data } of changed) this.#tell(path, data);
    // With news only, a removal shows in the number: 5 matches here and a `count` of 4 mean that
    // one went. A whole list skips this check, so it can't ask for ever.
    if (!isWhole && this.#copy.toldMatches(following.target).length !== count) {
      // Something went while we were away: only the whole list shows what.
      following.known = null;
      this.#connection.send(["listen", ticket, following.target, null]);
      return;
    }
    following.known = { epoch: this.#epoch, v };
    following.live = true;
    // Before `fromServer` is set, which would hide that this answer is the first.
    if (!following.fromServer) this.#firstAnswers.add(following);
    following.fromServer = true;
    this.#showSoon();
    // Also "there is nothing" is worth knowing in the next tunnel.
    this.#saveSoon();
  }

  #changed(v: number, news: readonly ListenerChange[]) {
    // What left one list can have come to another: first take away, then lay down.
    for (const [, , removed] of news) for (const path of removed) this.#tell(path, null);
    for (const [, changed] of news) for (const { path, data } of changed) this.#tell(path, data);
    for (const following of this.#followings.values()) {
      // Live lists move on even if the news isn't theirs. One that is still catching up keeps its
      // version, or it would skip what lies between.
      if (following.live) following.known = { epoch: this.#epoch, v };
    }
  }

  #failed(ticket: number, error: CloudError) {
    const following = this.#byTicket(ticket);
    if (!following) {
      this.#surroundings.reportError("frame", error);
      return;
    }
    // The next connection then asks for the whole list instead of building on what was removed.
    following.known = null;
    // Nobody may keep what they have no right to see any more.
    for (const path of this.#copy.toldMatches(following.target)) this.#tell(path, null);
    following.fail(error);
  }

  /** The server took the writes or refused them: from now on what it tells counts. */
  #settled(writes: readonly Write[], error: CloudError | null) {
    // First, so that `#tellOwn` lays the result down as told and the write doesn't lie over it as
    // well.
    this.#copy.removeUnsent(writes);
    for (const write of writes) {
      if (!error) this.#tellOwn(write);
      // After a refusal too: followers must see the old state come back.
      this.#untold.add(write.path);
    }
    if (error) this.#surroundings.reportError("refused write", error);
    this.#count();
    this.#showSoon();
  }

  /** Where nobody follows the document, the server doesn't tell us what our own write made of it. */
  #tellOwn(write: Write) {
    const { path } = write;
    const old = this.#copy.told(path);
    // A merge or update can't be worked out without the document it changes; a set brings
    // everything along.
    if ((!old && write.do !== "set") || KEPT_ELSEWHERE.has(collectionOf(path))) return;
    const data = after(old ?? null, write);
    // Matched before and after the write, as it can move the document into a live list or out of
    // it. Either way the server tells that list.
    const isTold = [...this.#followings.values()].some(
      (following) => following.live && (following.matches(path, old) || following.matches(path, data)),
    );
    if (!isTold) this.#tell(path, data);
  }

  #tell(path: string, data: Data | null) {
    this.#copy.tell(path, data);
    this.#untold.add(path);
    this.#showSoon();
    this.#saveSoon();
  }

  #saveSoon() {
    // The first change sets the timer and later ones join it: changes at 0 and 300 ms are both
    // saved at 400.
    this.#saving ??= setTimeout(() => {
      this.flush().catch((error: unknown) => this.#surroundings.reportError("phone copy", error));
    }, BURST);
  }

  /**
   * A list of one or none, so that `flatMap` drops what isn't there.
   */
  #shown(path: string): FoundDocument[] {
    const data = this.#copy.shown(path);
    return data ? [{ path, data }] : [];
  }

  /** Not at once: the acknowledgement of our own write comes right behind the news of it. */
  #showSoon() {
    this.#showing ??= setTimeout(() => {
      // Timer and set are renewed before anyone is told, so that what followers set off meanwhile
      // gets a round of its own.
      this.#showing = undefined;
      const paths = this.#untold;
      this.#untold = new Set();
      this.#show(paths);
    }, 0);
  }

  #show(paths: Iterable<string>) {
    // Grouped, so that a following is handed the paths of its own collection and isn't disturbed
    // by others.
    const byCollection = new Map<string, string[]>();
    for (const path of paths) {
      const collection = collectionOf(path);
      const others = byCollection.get(collection);
      if (others) others.push(path);
      else byCollection.set(collection, [path]);
    }
    const firstAnswers = this.#firstAnswers;
    this.#firstAnswers = new Set();
    for (const following of this.#followings.values()) {
      const concerned = byCollection.get(following.collection) ?? [];
      const isFirst = firstAnswers.has(following);
      if (concerned.length > 0 || isFirst) following.refresh(concerned, isFirst);
    }
  }

  #count() {
    // A copy of the number for observers, so this has to run after each change to the parcels.
    runInAction(() => (this.waiting = this.#outbox.parcels.size));
  }
}
