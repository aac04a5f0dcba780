import type { Data, Query, Value } from "../../cloud/documents.ts";
import { CloudError, isCloudError, type CloudErrorCode } from "../../cloud/errors.ts";
import { matches } from "../../cloud/match.ts";
import {
  type FrameFromServer,
  type FunctionCall,
  LARGEST_FRAME,
  LARGEST_WRITE,
  type Ticket,
} from "../../cloud/protocol.ts";
import { isData } from "../../rules/records/kinds.ts";
import { rowFor } from "../collections/patterns.ts";
import {
  canBeThere,
  validQuery,
  isDiskFault,
  validWrites,
  type ChangedDocument,
  type Documents,
  type FoundText,
  type ActionResult,
  type PhoneOutbox,
  type Outboxes,
} from "../documents/index.ts";
import { type Disk, type Holder, isNewcomer, type Ledger, type Payer } from "../limits/index.ts";
import type { Person } from "../person.ts";
import { Rights } from "../rights/rights.ts";
import type { Connections, AppListener, OpenApp } from "./connections.ts";
import type { News } from "./news.ts";
import { type Line, Wire } from "./wire.ts";

type CallFunction = (person: Person, name: string, argument: unknown, isAction: boolean) => Promise<Value>;

export interface SocketNeeds {
  readonly documents: Documents;
  readonly outboxes: Outboxes;
  readonly disk: Disk;
  readonly ledger: Ledger;
  readonly callFunction: CallFunction;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** What an action is answered is kept for the phone. Questions, which are no actions, may bring more. */
const LONGEST_ANSWER = 10_000;
const isShort = (reply: Value) => JSON.stringify(reply).length <= LONGEST_ANSWER;

const SHORT_WORD = 1000;
/** In bytes. What stays of each action beside what it says: which one was the last, and why it was refused. */
const SIZE_OF_AN_ANSWER = 200;

/** In characters. A phone on a slow line gets it within a second or two. */
const LONGEST_PART = 130_000;
/** Where a list comes in one piece, such as a teacher's classes, it ends here. */
const LONGEST_WHOLE = 500_000;

/** Documents and lists that an app follows: a few dozen, and those of support as many as there are chats in view. */
const MOST_LISTENERS = 300;
/**
 * An app has a few dozen, with short names. Only what is beyond that counts, but of guests all does: anybody can open
 * thousands of apps.
 */
const USUAL_LISTENERS = 50;
const USUAL_TARGET = 500;
/** In bytes, without what it names. */
const SIZE_OF_A_LISTENER = 700;

/** One open app: reads its frames, asks the rights, answers. */
export class AppConnection implements OpenApp {
  readonly #needs: SocketNeeds;
  readonly #connections: Connections;
  readonly #person: Person | null;
  readonly #rights: Rights;
  readonly #payer: Payer;
  readonly #wire: Wire;
  /** In the memory for what apps follow. */
  readonly #holder: Holder;
  readonly #listeners = new Map<Ticket, AppListener>();
  #hasSaidHello = false;
  #isOpen = true;
  /** Somebody can look at the app: it isn't a tab in the background, or a phone in a pocket. */
  isInView = true;
  #outbox: PhoneOutbox | null = null;
  outboxId: string | null = null;

  constructor(needs: SocketNeeds, connections: Connections, person: Person | null, line: Line) {
    this.#needs = needs;
    this.#connections = connections;
    this.#person = person;
    this.#rights = new Rights(person);
    this.#payer = line.payer;
    this.#wire = new Wire(line, {
      word: (news, most) => this.#word(news, most),
      // Nobody else suffers from it, and this app asks again for all that it follows.
      failed: (error) => {
        needs.reportError("tell", error);
        this.end("internal");
      },
    });
    this.#holder = { payer: line.payer, leave: () => line.leave() };
    connections.add(this);
  }

  get uid() {
    return this.#person?.uid ?? null;
  }

  get hasSaidHello() {
    return this.#hasSaidHello;
  }

  send(frame: FrameFromServer) {
    this.#wire.say(JSON.stringify(frame));
  }

  #acknowledge(number: number, ...answer: ActionResult) {
    this.#wire.acknowledge(JSON.stringify(["ack", number, ...answer]));
  }

  tell(v: number, path: string, length: number, follower: AppListener) {
    if (!this.#wire.tell(v, path, length, follower)) this.end("unavailable");
  }

  end(reason: string) {
    if (!this.#isOpen) return;
    this.closed();
    this.#wire.close(reason);
  }

  closed() {
    this.#isOpen = false;
    this.#wire.forget();
    for (const ticket of this.#listeners.keys()) this.#unlisten(ticket);
    this.#connections.remove(this);
  }

  /**
   * What changed, as it is now. The right to a single document can end while the app follows it; a list is judged by its
   * query.
   */
  #word(news: News, most: number): string {
    const changes: string[] = [];
    let length = 0;
    for (const path of news.paths) {
      const { data, text } = this.#needs.documents.readSaved(path);
      length += text.length;
      if (changes.length > 0 && length > most) break;
      const followers = [...news.followersOf(path)].filter((one) => this.#listeners.get(one.ticket) === one);
      const single = followers.find(({ target }) => typeof target === "string");
      if (single && !this.#rights.canRead(path, data)) {
        if (changes.length > 0) break;
        this.#unlisten(single.ticket);
        return JSON.stringify(["error", single.ticket, "permission-denied"]);
      }
      news.remove(path);
      // Whoever has it in several lists lays it into all of them.
      const list = single ?? followers.find(({ target }) => data && matches(target as Query, path, data));
      const { ticket } = list ?? followers[0] ?? {};
      if (ticket === undefined) continue;
      if (!data || !list) changes.push(`[${ticket},[],[${JSON.stringify(path)}]]`);
      else changes.push(`[${ticket},[${this.#found(path, data, text)}],[]]`);
    }
    // Until all is told the phone knows no more than before, or it would miss the rest when it breaks off.
    const v = news.size > 0 ? news.since : news.upTo;
    return changes.length > 0 ? `["changes",${v},[${changes.join()}]]` : "";
  }

  #found(path: string, data: Data, text: string): string {
    return `{"path":${JSON.stringify(path)},"data":${this.#shown(path, data, text)}}`;
  }

  #shown(path: string, data: Data, text: string): string {
    const shown = this.#rights.withoutHidden({ path, data }).data;
    return shown === data ? text : JSON.stringify(shown);
  }

  hear(text: string) {
    if (!this.#isOpen) return;
    let ticket = 0;
    try {
      if (text.length > LARGEST_FRAME) throw new CloudError("resource-exhausted", "The frame is too large.");
      const frame = parse(text);
      if (frame[0] === "ping") return this.send(["pong", this.#needs.now()]);
      if (frame[0] === "hello") return this.#hello(frame);
      if (!this.#hasSaidHello) throw new CloudError("failed-precondition", "Say hello first.");
      if (frame[0] === "view") return void (this.isInView = frame[1] === true);
      if (!Number.isSafeInteger(frame[1])) throw new CloudError("invalid-argument", "The number is missing.");
      if (frame[0] === "write") return this.#write(frame[1] as number, frame[2], text);
      ticket = frame[1] as number;
      this.#answer(ticket, frame, text);
    } catch (error) {
      this.#fail(ticket, error);
    }
  }

  #hello([, outboxId, first, uid]: readonly unknown[]) {
    const isPlain = typeof outboxId === "string" && /^[\w-]{8,64}$/.test(outboxId);
    if (!isPlain || !Number.isSafeInteger(first) || (first as number) < 1) {
      throw new CloudError("invalid-argument", "The outbox is missing.");
    }
    const { documents, outboxes, now } = this.#needs;
    if (uid !== this.uid) return this.#refuse("unauthenticated");
    if (this.uid !== null) {
      this.#connections.endOutbox(this.uid, outboxId);
      if (outboxes.busy.has(outboxId)) return this.end("unavailable");
      this.#outbox = outboxes.open(outboxId, this.uid, first as number);
      if (!this.#outbox) return this.#refuse("permission-denied");
      this.outboxId = outboxId;
    }
    this.#hasSaidHello = true;
    const last = this.#outbox?.last ?? 0;
    const { role, verified } = this.#person ?? { role: null, verified: false };
    const { epoch, v, earlierEpochs } = documents;
    this.send(["hello", epoch, v, last, now(), role, verified, earlierEpochs]);
  }

  #refuse(code: CloudErrorCode) {
    this.send(["error", 0, code]);
    this.end(code);
  }

  /** `text`: the whole frame, whose length counts. So it does below. */
  #write(number: number, action: unknown, text: string) {
    const outbox = this.#outbox;
    if (!outbox) throw new CloudError("unauthenticated");
    if (outbox.isBroken) return this.end("unavailable");
    if (number <= outbox.last) return this.#acknowledge(number, ...outbox.answer(number));
    if (number > outbox.last + 1) return this.send(["gap", outbox.last]);
    if (!this.#needs.disk.pay(this.#person!, this.#payer, SIZE_OF_AN_ANSWER)) return this.end("unavailable");
    if (isData(action)) return void this.#act(outbox, number, action, text);
    const isLong = text.length > LARGEST_WRITE;
    void this.#executed(outbox, number, isLong ? "resource-exhausted" : this.#execute(action));
  }

  async #executed(outbox: PhoneOutbox, number: number, ...answer: ActionResult) {
    if (answer[0] === "unavailable") return this.end(answer[0]);
    try {
      await outbox.executed(number, ...answer);
      this.#acknowledge(number, ...answer);
    } catch (failure) {
      // The disk is full: nothing of this was kept, the app tries again later.
      if (this.#isOpen) this.#needs.reportError("save", failure);
      this.end("unavailable");
    }
  }

  /** Nothing else of this outbox is carried out meanwhile: the app waits for the answer, also on its next socket. */
  async #act(outbox: PhoneOutbox, number: number, { call, argument }: Partial<FunctionCall>, text: string) {
    const { busy } = this.#needs.outboxes;
    const id = this.outboxId!;
    if (busy.has(id)) return;
    busy.add(id);
    const answer = await this.#reply(call, argument, text, true).then(
      (reply): ActionResult => (isShort(reply) ? [null, reply] : ["resource-exhausted"]),
      (error: unknown): ActionResult => [this.#codeOf(error, "function")],
    );
    await this.#executed(outbox, number, ...answer);
    busy.delete(id);
  }

  /**
   * What can never succeed is refused for good, or it would block the outbox. "unavailable" is no refusal: the
   * app keeps the write and tries again.
   */
  #execute(writes: unknown): CloudErrorCode | null {
    const { documents, disk, now } = this.#needs;
    try {
      const sentWrites = validWrites(writes);
      const doneAt = Math.max(...sentWrites.map(({ at }) => at));
      const admittedWrites = sentWrites.map((write) =>
        this.#rights.admitted(write, now(), (path) => documents.read(path), doneAt),
      );
      void documents.write(
        admittedWrites,
        (change, beside) => {
          this.#rights.mayWrite(change, beside);
          this.#payFor(change);
        },
        (size) => disk.admit(this.#person!, this.#payer, size),
      );
      return null;
    } catch (error) {
      return this.#codeOf(error, "write");
    }
  }

  #payFor({ path }: ChangedDocument) {
    const costs = rowFor(path)?.rule.costs;
    const { ledger } = this.#needs;
    if (costs && this.#person!.role !== "admin" && !ledger.pay(costs, this.#payer))
      throw new CloudError("resource-exhausted", "These are too many for today.");
  }

  #answer(ticket: Ticket, frame: readonly unknown[], text: string) {
    const { documents } = this.#needs;
    switch (frame[0]) {
      case "get": {
        const path = frame[2];
        if (!canBeThere(path)) return this.send(["doc", ticket, null]);
        const { data, text: stored } = documents.readWithText(path);
        this.#rights.mayRead(path, data);
        return this.#wire.say(`["doc",${ticket},${data ? this.#shown(path, data, stored) : null}]`);
      }
      case "query": {
        const query = validQuery(frame[2]);
        this.#rights.mayList(query);
        return this.#wire.say(`["docs",${ticket},${this.#listed(query, -1).text}]`);
      }
      case "listen":
        return this.#listen(ticket, frame[2], frame[3], frame[4]);
      case "names": {
        const target = this.#listeners.get(ticket)?.target;
        if (!target || typeof target === "string") throw new CloudError("not-found");
        return this.#sendNames(ticket, target, frame[2]);
      }
      case "unlisten":
        return this.#unlisten(ticket);
      case "call":
        return void this.#call(ticket, frame[2], frame[3], text);
      default:
        throw new CloudError("invalid-argument", "This kind of frame is unknown.");
    }
  }

  #listen(ticket: Ticket, askedTarget: unknown, since: unknown, after: unknown) {
    const { documents } = this.#needs;
    this.#unlisten(ticket);
    if (this.#listeners.size >= MOST_LISTENERS)
      throw new CloudError("resource-exhausted", "Too many listeners.");
    const target = typeof askedTarget === "string" ? askedTarget : validQuery(askedTarget);
    if (typeof target === "string" && !canBeThere(target))
      return this.send(["snap", ticket, documents.v, [], 0]);
    const version = Number.isSafeInteger(since) ? (since as number) : -1;
    if (typeof target === "string") {
      const { data, isNew } = documents.readSince(target, version);
      this.#rights.mayRead(target, data);
      const changed = data && isNew ? [this.#rights.withoutHidden({ path: target, data })] : [];
      this.send(["snap", ticket, documents.v, changed, Number(data !== null)]);
    } else {
      this.#rights.mayList(target);
      const cursor = { v: version, after: typeof after === "string" ? after : "" };
      if (target.limit !== undefined) {
        throw new CloudError("invalid-argument", "A query with a limit can't be followed.");
      }
      const { text, count, upTo } = this.#rights.hidesIn(target)
        ? this.#listed(target, version)
        : documents.nextPart(target, cursor, LONGEST_PART);
      const all = version < 0 ? count : documents.count(target);
      this.#wire.say(
        upTo
          ? `["part",${ticket},${upTo.v},${JSON.stringify(upTo.after)},${text}]`
          : `["snap",${ticket},${documents.v},${text},${all}]`,
      );
    }
    const { length } = JSON.stringify(target);
    const isUsual = this.#listeners.size < USUAL_LISTENERS && length < USUAL_TARGET;
    const isKnown = this.#person !== null && !isNewcomer(this.#person);
    const size = isUsual && isKnown ? 0 : SIZE_OF_A_LISTENER + 2 * length;
    if (!this.#connections.memory.take(this.#holder, size)) return this.end("unavailable");
    const listener: AppListener = { connection: this, ticket, target, size };
    this.#listeners.set(ticket, listener);
    this.#connections.listeners.add(listener);
  }

  #sendNames(ticket: Ticket, query: Query, from: unknown) {
    const [v, after] = Array.isArray(from) ? (from as unknown[]) : [];
    if (!Number.isSafeInteger(v) || typeof after !== "string") throw new CloudError("invalid-argument");
    const { paths, upTo } = this.#needs.documents.nextPaths(query, { v: v as number, after }, LONGEST_PART);
    this.send(upTo ? ["names", ticket, paths, [upTo.v, upTo.after]] : ["names", ticket, paths]);
  }

  #listed(query: Query, since: number): FoundText {
    const { documents, ledger } = this.#needs;
    const isSearch = this.#rights.hidesIn(query);
    if (!isSearch && query.limit === undefined) {
      const { text, count } = documents.nextPart(query, { v: since, after: "" }, LONGEST_WHOLE);
      return { text, count };
    }
    const searches = this.#person!.guest ? "searchesOfGuests" : "searches";
    if (isSearch && !ledger.pay(searches, this.#payer))
      throw new CloudError("resource-exhausted", "These are too many searches.");
    const changed = documents.changedSince(query, since).map(this.#rights.withoutHidden);
    return { text: JSON.stringify(changed), count: changed.length };
  }

  #unlisten(ticket: Ticket) {
    const listener = this.#listeners.get(ticket);
    if (!listener) return;
    this.#listeners.delete(ticket);
    this.#connections.listeners.remove(listener);
    this.#connections.memory.giveBack(this.#holder, listener.size);
  }

  async #call(ticket: Ticket, name: unknown, argument: unknown, text: string) {
    try {
      this.send(["result", ticket, await this.#reply(name, argument, text)]);
    } catch (error) {
      this.#fail(ticket, error);
    }
  }

  /** What functions may keep is counted too, but a short word is heard from everybody: it may make room. */
  async #reply(name: unknown, argument: unknown, text: string, isAction = false): Promise<Value> {
    if (typeof name !== "string") throw new CloudError("invalid-argument", "The function has no name.");
    const person = this.#person;
    if (!person) throw new CloudError("unauthenticated");
    const { disk, callFunction } = this.#needs;
    const size = Buffer.byteLength(text);
    if (size > SHORT_WORD) disk.admit(person, this.#payer, size);
    else if (!disk.pay(person, this.#payer, size)) throw new CloudError("unavailable", "Too much was said.");
    return await callFunction(person, name, argument ?? null, isAction);
  }

  #fail(ticket: Ticket, error: unknown) {
    const code = this.#codeOf(error, "socket");
    // What our own code says of a fault is no business of the app.
    const message =
      isCloudError(error) && error.message !== code ? ([error.message] as const) : ([] as const);
    this.send(["error", ticket, code, ...message]);
  }

  #codeOf(error: unknown, tag: string): CloudErrorCode {
    // Functions are "unavailable" when the disk is full.
    if (!isCloudError(error) || error.code === "unavailable") this.#needs.reportError(tag, error);
    return isCloudError(error) ? error.code : isDiskFault(error) ? "unavailable" : "internal";
  }
}

/** Lists, maps and what stands in them. An edited text of a thousand lines has 46,000. */
const MOST_PARTS = 60_000;

/** They take the time to read a frame, much more than its length does. */
function hasTooManyParts(text: string): boolean {
  let parts = 0;
  for (const sign of ["[", "{", ","]) {
    for (let at = text.indexOf(sign); at !== -1; at = text.indexOf(sign, at + 1)) {
      if (++parts > MOST_PARTS) return true;
    }
  }
  return false;
}

/** The checks of each kind of frame come later; this is only a list with a name. */
function parse(text: string): readonly unknown[] {
  if (hasTooManyParts(text)) throw new CloudError("resource-exhausted", "The frame has too many parts.");
  let frame: unknown;
  try {
    frame = JSON.parse(text);
  } catch {
    throw new CloudError("invalid-argument", "The frame is no JSON.");
  }
  if (!Array.isArray(frame) || typeof frame[0] !== "string") {
    throw new CloudError("invalid-argument", "The frame is no list with a name.");
  }
  return frame;
}
