import { makeObservable, observable, runInAction, when } from "mobx";
import type { Data, FoundDocument, NewWrite, Query, Value, Write } from "../../cloud/documents.ts";
import { CloudError, isCloudError, isOutOfReach } from "../../cloud/errors.ts";
import {
  callFrame,
  functionCall,
  type Argument,
  type ActionName,
  type FunctionName,
  type Reply,
} from "../../cloud/functions.ts";
import { arranged, matches } from "../../cloud/match.ts";
import {
  type Action,
  type FrameFromServer,
  isFunctionCall,
  LARGEST_FRAME,
  LARGEST_WRITE,
} from "../../cloud/protocol.ts";
import { pushAccess } from "../../rules/people/notice.ts";
import { collectionOf } from "../../rules/records/address.ts";
import type { UserRole } from "../../rules/records/codes.ts";
import { usageSummary } from "../../rules/study/statistics.ts";
import { lessonText } from "../../rules/texts/texts.ts";
import { wordDetails } from "../../rules/words/words.ts";
import type { Claims } from "../../storage/claims.ts";
import type { Area, OutboxShelf } from "../../storage/phone.ts";
import { askAgain } from "../asking.ts";
import type { Cloud, Delivery, Follower, SeenDocuments } from "./cloud.ts";
import { Connection, type HelloFromServer } from "./connection.ts";
import { deliverOutbox } from "./courier.ts";
import { LastReads } from "./lastReads.ts";
import { Outbox, QueuedAction } from "./outbox.ts";
import { PhoneCopy } from "./phoneCopy.ts";
import { patienceWith } from "./phoneIsOffline.ts";
import { ServerClock } from "./serverClock.ts";
import type { CopiedUpTo } from "./subscription.ts";
import { Subscriptions } from "./subscriptions.ts";

interface CloudSurroundings {
  readonly uid: string;
  readonly documents: Pick<Area<Data>, "all">;
  readonly followed: Area<CopiedUpTo>;
  readonly lastReads: Area<number>;
  readonly outboxes: OutboxShelf;
  readonly claims: Claims;
  /** Small texts that may lie open on the phone. */
  readonly notes: Pick<Storage, "getItem" | "setItem">;
  connect(): WebSocket;
  now(): number;
  reportError(tag: string, error: unknown): void;
  logBreadcrumb(step: string): void;
  /** The server says that this session is over. */
  sessionEnded(): void;
  /** Before the app was closed the person took something back, and only now the server says whether that came in time. */
  tookBack(wasInTime: boolean): void;
  /** With each new connection. */
  personTold(role: UserRole | null, isVerified: boolean): void;
}

/** How long a read waits for the server before the phone's copy has to do. */
const READ_TIMEOUT = 8_000;
const FUNCTION_TIMEOUT = 30_000;

/** Their repositories keep what they need of these on their own, in a smaller form. */
const KEPT_ELSEWHERE = new Set([lessonText.collection(), wordDetails.collection()]);
const isKeptElsewhere = (path: string) => KEPT_ELSEWHERE.has(collectionOf(path));

/** Changes of the phone's copy wait this long, so that a burst is one write. */
const BURST = 400;

const momentOf = ({ action }: QueuedAction) =>
  isFunctionCall(action) ? 0 : Math.max(0, ...action.map(({ at }) => at));
const byMoment = (one: QueuedAction, other: QueuedAction) => momentOf(one) - momentOf(other);

/** The real cloud: one socket, the phone's copy behind it and an outbox that survives everything. */
export class CloudClient implements Cloud {
  online = false;
  /** Actions that the server has not confirmed yet. */
  waiting = 0;

  readonly #surroundings: CloudSurroundings;
  readonly #clock: ServerClock;
  readonly #copy: PhoneCopy;
  readonly #reads: LastReads;
  readonly #outbox: Outbox;
  readonly #connection: Connection;
  readonly #subscriptions: Subscriptions;
  readonly #noticeListeners = new Set<(notice: Data) => void>();
  #stopOthers: (() => void)[] = [];
  #saving: ReturnType<typeof setTimeout> | undefined;
  #isInView = true;

  private constructor(
    surroundings: CloudSurroundings,
    copy: PhoneCopy,
    reads: LastReads,
    outbox: Outbox,
    others: readonly Outbox[],
    copiedUpTo: Map<string, CopiedUpTo>,
  ) {
    this.#surroundings = surroundings;
    this.#clock = new ServerClock(surroundings.now, surroundings.notes);
    this.#copy = copy;
    this.#reads = reads;
    this.#outbox = outbox;
    // What was done in several tabs shows in the order in which it was done.
    const unsent = [outbox, ...others].flatMap(({ queue }) => [...queue.values()]).toSorted(byMoment);
    for (const queued of unsent) {
      const { action, isUnwanted } = queued;
      if (!isFunctionCall(action)) copy.addUnsent(action);
      queued.settle = (error) => {
        this.#settled(action, error);
        if (isUnwanted) surroundings.tookBack(error !== null);
      };
    }
    this.waiting = outbox.waiting;
    makeObservable(this, { online: observable, waiting: observable });
    this.#connection = new Connection(surroundings.connect, {
      hello: () => ["hello", ...outbox.hello, surroundings.uid],
      opened: (hello) => this.#opened(hello),
      received: (frame) => this.#received(frame),
      lost: () => this.#lost(),
      refused: () => surroundings.sessionEnded(),
    });
    this.#subscriptions = new Subscriptions(copy, copiedUpTo, this.#connection, () => this.#saveSoon());
  }

  /** Reads the phone's copy and the outbox, then opens the socket without waiting for it. */
  static async open(surroundings: CloudSurroundings): Promise<CloudClient> {
    const { uid, claims, outboxes, documents, followed, lastReads } = surroundings;
    const [copiedUpTo, storedDocuments, reads, keepsCopy, storedOutboxes] = await Promise.all([
      // Another tab may be saving, the documents first: read backwards, the copy knows no less than it says.
      followed.all(),
      documents.all(),
      LastReads.open(lastReads),
      claims.claim(`copy ${uid}`),
      outboxes.all(),
    ]);
    const abandonedNames: string[] = [];
    for (const { name } of storedOutboxes) if (await claims.claim(name)) abandonedNames.push(name);
    const [name = crypto.randomUUID(), ...others] = abandonedNames;
    if (abandonedNames.length === 0) await claims.claim(name);
    const copy = new PhoneCopy(storedDocuments, keepsCopy);
    const open = (one: string) => Outbox.open(outboxes, claims.claim, one);
    const [outbox, otherOutboxes] = await Promise.all([open(name), Promise.all(others.map(open))]);
    const client = new CloudClient(surroundings, copy, reads, outbox, otherOutboxes, copiedUpTo);
    outbox.save = () => client.flush();
    // Only by the server's clock: with one that is ahead a phone in a tunnel would lose what it needs there.
    const stopWaiting = when(
      () => keepsCopy && client.online,
      () => {
        for (const path of reads.stale(storedDocuments, copiedUpTo.keys(), client.now()))
          copy.heard(path, null);
      },
    );
    client.#connection.open();
    client.#stopOthers = [stopWaiting, ...otherOutboxes.map((other) => deliverOutbox(surroundings, other))];
    return client;
  }

  now() {
    return this.#clock.now();
  }

  get unsent() {
    const { uid } = this.#surroundings;
    // Whoever observes this hears of it when less is waiting.
    return this.waiting && this.#outbox.unsentBut([usageSummary.at(uid), pushAccess.at(uid)]);
  }

  hurry() {
    this.#connection.hurry();
  }

  view(isInView: boolean) {
    if (this.#isInView === isInView) return;
    this.#isInView = isInView;
    this.#connection.send(["view", isInView]);
  }

  async read(path: string): Promise<Data | null> {
    const isKnown = this.#isKnown(path);
    if (this.#subscriptions.get(path)?.live || (isKnown && !this.online)) return this.#copy.shown(path);
    try {
      const answer = await this.#connection.ask(
        (ticket) => ["get", ticket, path],
        patienceWith(READ_TIMEOUT),
      );
      const data = answer[0] === "doc" ? answer[2] : null;
      if (isKeptElsewhere(path)) return this.#copy.withUnsent(path, data);
      this.#subscriptions.heard(path, data);
      if (data) this.#reads.note(path, this.now());
    } catch (error) {
      // Nobody may keep what they have no right to see any more.
      if (isCloudError(error, "permission-denied")) this.#subscriptions.heard(path, null);
      if (!isKnown || !isOutOfReach(error)) throw error;
    }
    return this.#copy.shown(path);
  }

  isCurrent(path: string): boolean {
    return !this.online || this.#subscriptions.get(path)?.live === true;
  }

  async find(query: Query): Promise<FoundDocument[]> {
    const fromPhone = () => {
      const paths = [...this.#copy.paths(query.collection)];
      return arranged(
        query,
        paths
          .flatMap((path) => this.#documentAt(path))
          .filter(({ path, data }) => matches(query, path, data)),
      );
    };
    const subscription = this.#subscriptions.get(query);
    if (subscription?.live || (subscription?.isKnown && !this.online)) return fromPhone();
    try {
      const answer = await this.#connection.ask(
        (ticket) => ["query", ticket, query],
        patienceWith(READ_TIMEOUT),
      );
      const documents = answer[0] === "docs" ? answer[2] : [];
      if (KEPT_ELSEWHERE.has(query.collection)) return [...documents];
      for (const { path, data } of documents) this.#subscriptions.heard(path, data);
      return documents.flatMap(({ path }) => this.#documentAt(path));
    } catch (error) {
      const documents = isOutOfReach(error) ? fromPhone() : [];
      // An empty copy can't tell "none" from "not known".
      if (documents.length === 0) throw error;
      return documents;
    }
  }

  follow(path: string, follower: Follower<{ data: Data | null; fromServer: boolean }>) {
    const { failed } = follower;
    const isKnown = () => this.#isKnown(path);
    return this.#subscriptions.follow(path, {
      changed({ documents, known, fromServer }) {
        const data = documents.get(path) ?? null;
        if (known || isKnown()) follower.changed({ data, fromServer });
      },
      ...(failed && { failed: failed.bind(follower) }),
    });
  }

  followAll(query: Query, follower: Follower<SeenDocuments>) {
    return this.#subscriptions.follow(query, follower);
  }

  write(...newWrites: NewWrite[]): Delivery {
    const at = this.now();
    return this.#deliver<void>(newWrites.map((write): Write => ({ at, ...write })));
  }

  act<Name extends ActionName>(name: Name, argument: Argument<Name>): Delivery<Reply<Name>> {
    this.#surroundings.logBreadcrumb(`call ${name}`);
    return this.#deliver(functionCall(name, argument));
  }

  #deliver<Answer>(action: Action): Delivery<Answer> {
    const most = isFunctionCall(action) ? LARGEST_FRAME : LARGEST_WRITE;
    if (JSON.stringify(action).length > most - 100) {
      const refused = Promise.reject(new CloudError("resource-exhausted", "Too much for one action"));
      refused.catch(() => {});
      return { kept: refused, delivered: refused, cancel: () => {} };
    }
    let settle: (error: CloudError | null, answer?: Value) => void = () => {};
    const delivered = new Promise<Answer>((resolve, reject) => {
      settle = (error, answer) => (error ? reject(error) : resolve(answer as Answer));
    });
    // Most actions have nobody who waits for them.
    delivered.catch(() => {});
    const queued = new QueuedAction(action, (error, answer) => {
      this.#settled(action, error);
      settle(error, answer);
    });
    const writes = isFunctionCall(action) ? [] : action;
    this.#copy.addUnsent(writes);
    const kept = this.#outbox
      .add(queued)
      .catch((error: unknown) => this.#surroundings.reportError("outbox", error));
    this.#count();
    this.#subscriptions.show(writes.map(({ path }) => path));
    // Only a new greeting tells whether the server has it.
    const cancel = () => {
      if (!this.#outbox.cancel(queued)) this.#connection.restart();
    };
    return { kept, delivered, cancel };
  }

  async call<Name extends FunctionName>(name: Name, argument: Argument<Name>): Promise<Reply<Name>> {
    this.#surroundings.logBreadcrumb(`call ${name}`);
    const answer = await this.#connection.ask(callFrame(name, argument), patienceWith(FUNCTION_TIMEOUT));
    return answer[2] as Reply<Name>;
  }

  notices(onNotice: (notice: Data) => void) {
    this.#noticeListeners.add(onNotice);
    return () => void this.#noticeListeners.delete(onNotice);
  }

  /** Brings the phone's copy up to date; what is on its way lies in the outbox already. */
  async flush(): Promise<void> {
    clearTimeout(this.#saving);
    this.#saving = undefined;
    this.#clock.keep();
    const { isInCopy } = this.#subscriptions;
    const isCopied = (action: Action) => isFunctionCall(action) || action.every(isInCopy);
    // The documents first: the copy may know more than it says, never less.
    const copiedUpTo = this.#subscriptions.copiedSoFar();
    await this.#copy.save((changed) => this.#outbox.tidy(changed, isCopied));
    if (this.#copy.isKept) await this.#surroundings.followed.put(copiedUpTo);
  }

  async close(): Promise<void> {
    this.#connection.close();
    for (const stop of this.#stopOthers) stop();
    this.#subscriptions.close();
    await this.#outbox.kept();
    await this.flush().catch((error: unknown) => this.#surroundings.reportError("phone copy", error));
    this.#surroundings.claims.releaseAll();
  }

  #opened([, epoch, v, last, now, role, isVerified, earlierEpochs]: HelloFromServer) {
    this.#clock.serverSays(now);
    if (!this.#isInView) this.#connection.send(["view", false]);
    void this.#outbox
      .opened(last, (frame) => this.#connection.send(frame))
      .then((fits) => fits || this.#connection.restart());
    this.#subscriptions.opened(epoch, v, earlierEpochs);
    this.#surroundings.logBreadcrumb("online");
    runInAction(() => (this.online = true));
    askAgain();
    this.#surroundings.personTold(role, isVerified);
  }

  #lost() {
    this.#outbox.lost();
    this.#subscriptions.lost();
    this.#surroundings.logBreadcrumb("offline");
    runInAction(() => (this.online = false));
  }

  #received(frame: FrameFromServer) {
    switch (frame[0]) {
      case "ack":
      case "gap":
        this.#outbox.received(frame);
        break;
      case "part":
        this.#subscriptions.partCame(frame);
        break;
      case "snap":
        this.#subscriptions.caughtUp(frame);
        break;
      case "names":
        this.#subscriptions.named(frame);
        break;
      case "changes":
        this.#subscriptions.changed(frame[1], frame[2]);
        break;
      case "notice":
        for (const noticed of this.#noticeListeners) noticed(frame[1]);
        break;
      case "error": {
        const error = new CloudError(frame[2], frame[3]);
        if (!this.#subscriptions.failed(frame[1], error)) this.#surroundings.reportError("frame", error);
        break;
      }
      case "pong":
        this.#clock.serverStillSays(frame[1]);
        break;
      case "hello":
      case "doc":
      case "docs":
      case "result":
        // The connection has dealt with these.
        break;
    }
  }

  /** The server did it or refused it: from now on what it tells counts. */
  #settled(action: Action, error: CloudError | null) {
    const writes = isFunctionCall(action) ? [] : action;
    for (const write of writes) {
      if (error || isKeptElsewhere(write.path)) this.#copy.removeUnsent([write]);
      else this.#subscriptions.heardOwn(write);
    }
    if (error && writes.length > 0 && error.code !== "cancelled") {
      this.#surroundings.reportError("refused write", error);
    }
    this.#subscriptions.lookAgain(writes.map(({ path }) => path));
    this.#count();
  }

  /** Can the phone say what this document is, or that there is none? */
  #isKnown(path: string) {
    return this.#copy.told(path) !== undefined || this.#copy.isDecided(path);
  }

  #documentAt(path: string): FoundDocument[] {
    const data = this.#copy.shown(path);
    return data ? [{ path, data }] : [];
  }

  #saveSoon() {
    this.#saving ??= setTimeout(() => {
      this.flush().catch((error: unknown) => this.#surroundings.reportError("phone copy", error));
    }, BURST);
  }

  #count() {
    runInAction(() => (this.waiting = this.#outbox.waiting));
  }
}
