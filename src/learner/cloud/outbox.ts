import type { Value } from "../../cloud/documents.ts";
import { CloudError, type CloudErrorCode } from "../../cloud/errors.ts";
import {
  isFunctionCall,
  type Action,
  type FrameFromApp,
  type FrameFromServer,
} from "../../cloud/protocol.ts";
import type { Claim } from "../../storage/claims.ts";
import type { CopiedDocument, OutboxShelf } from "../../storage/phone.ts";

/** Confirmed actions may lie on the phone a little longer: so many are removed at once. */
const TIDY_AFTER = 300;

/** It only holds the place of a number. On the phone it stands for an action that was taken back. */
const isEmpty = (action: Action) => !isFunctionCall(action) && action.length === 0;

/** An action on its way. */
export class QueuedAction {
  action: Action;
  /** Lies on the phone: only then it may go out, or a crash could send its number twice with other content. */
  isStored = false;
  /** Resolves when it lies safely on the phone. */
  kept = Promise.resolve();
  /** The person took it back, and only the server knows whether that came in time. */
  isUnwanted = false;
  settle: (error: CloudError | null, answer?: Value) => void;

  constructor(action: Action, settle: QueuedAction["settle"] = () => {}) {
    this.action = action;
    this.settle = settle;
  }
}

/**
 * A write-ahead queue: the actions that the server has not confirmed. Screens show them at once (optimistic updates).
 * It numbers them, so that each is executed exactly once, however often the connection breaks or the app starts again.
 */
export class Outbox {
  name: string;
  readonly queue = new Map<number, QueuedAction>();

  readonly #shelf: OutboxShelf;
  readonly #claim: Claim;
  /** The name under which the phone knows of this outbox: otherwise nobody would find its writes after a restart. */
  #registered = "";
  #next: number;
  /** The last number that went out on this connection. */
  #lastSent = 0;
  /** The last number that may have reached the server, on whatever connection. */
  #lastReached: number;
  #send: ((frame: FrameFromApp) => void) | null = null;
  #confirmed = new Map<number, Action>();
  #tidying: ReturnType<typeof setTimeout> | undefined;
  /** Calls `tidy`, together with what the phone's copy has to save. */
  save = () => this.tidy();

  private constructor(shelf: OutboxShelf, claim: Claim, name: string, next: number) {
    this.#shelf = shelf;
    this.#claim = claim;
    this.name = name;
    this.#next = next;
    this.#lastReached = next - 1;
  }

  static async open(shelf: OutboxShelf, claim: Claim, name: string): Promise<Outbox> {
    const earlier = (await shelf.all()).find((outbox) => outbox.name === name);
    const storedActions = earlier ? await shelf.actions(name) : [];
    const next = Math.max(earlier?.next ?? 1, (storedActions.at(-1)?.[0] ?? 0) + 1);
    const outbox = new Outbox(shelf, claim, name, next);
    // The numbers must have no hole: empty writes stand for those that can't be opened or found no room here.
    const byNumber = new Map(storedActions);
    for (let number = storedActions[0]?.[0] ?? next; number < next; number++) {
      const action = byNumber.get(number);
      const queued = new QueuedAction(action ?? []);
      queued.isStored = true;
      queued.isUnwanted = action !== undefined && action !== null && isEmpty(action);
      outbox.queue.set(number, queued);
    }
    // A full phone opens all the same; the first write that finds room tries again.
    await outbox.#register().catch(() => {});
    return outbox;
  }

  get first() {
    return this.queue.keys().next().value ?? this.#next;
  }

  get hello(): readonly [name: string, first: number] {
    return [this.name, this.first];
  }

  /** How many have something to say. */
  get waiting() {
    return [...this.queue.values()].filter(({ action }) => !isEmpty(action)).length;
  }

  /** How many hold more than what the app writes into these documents by itself. */
  unsentBut(appsOwn: readonly string[]) {
    const isPersons = ({ action }: QueuedAction) =>
      isFunctionCall(action) || action.some(({ path }) => !appsOwn.includes(path));
    return [...this.queue.values()].filter(isPersons).length;
  }

  add(queued: QueuedAction): Promise<void> {
    const number = this.#next++;
    this.queue.set(number, queued);
    return (queued.kept = this.#keep(number, queued));
  }

  async #keep(number: number, queued: QueuedAction): Promise<void> {
    const { name } = this;
    try {
      if (this.#registered !== name) await this.#register();
      await this.#shelf.add(name, number, queued.action);
    } finally {
      // A full disk is no reason to keep it from the server.
      queued.isStored = true;
      this.#pump();
    }
  }

  /** All actions lie on the phone: whoever opens the outbox next finds them, and numbers its own behind them. */
  async kept(): Promise<void> {
    await Promise.allSettled([...this.queue.values()].map(({ kept }) => kept));
  }

  /** Takes an action back. False: it may have reached the server, whose next greeting tells. */
  cancel(queued: QueuedAction): boolean {
    const number = [...this.queue].find(([, one]) => one === queued)?.[0];
    if (number === undefined) return true;
    queued.isUnwanted = true;
    if (number <= this.#lastReached) {
      // An app that is closed before the next greeting must not do it again, but still ask what became of it.
      queued.kept = this.#emptyOnPhone(number, queued);
      return false;
    }
    void this.#emptied(number, queued);
    return true;
  }

  async #emptyOnPhone(number: number, { kept }: QueuedAction) {
    const { name } = this;
    await kept.catch(() => {});
    // Answered meanwhile, it is off the phone, or soon will be.
    if (this.queue.has(number)) await this.#shelf.add(name, number, []).catch(() => {});
  }

  async #takeOffPhone(number: number, { kept }: QueuedAction) {
    const { name } = this;
    await kept.catch(() => {});
    await this.#shelf.remove(name, [number]).catch(() => {});
  }

  /** Its number still goes out, or there would be a hole. */
  async #emptied(number: number, queued: QueuedAction) {
    const { settle } = queued;
    Object.assign(queued, { action: [], isUnwanted: false, isStored: false, settle: () => {} });
    await this.#takeOffPhone(number, queued);
    // Not before: the next start would take this number for the action itself, done by the server.
    queued.isStored = true;
    this.#pump();
    settle(new CloudError("cancelled"));
  }

  /**
   * The server has greeted us and named the last write it executed. Sends all that is held, also what was
   * executed: the answers may have been lost. False: the numbers don't fit, greet it again.
   */
  async opened(last: number, send: (frame: FrameFromApp) => void): Promise<boolean> {
    if (last < this.first - 1 || last > this.#lastReached) {
      await this.#startAgain(last);
      return false;
    }
    for (const [number, queued] of this.queue) {
      if (queued.isUnwanted && number > last) void this.#emptied(number, queued);
    }
    this.#send = send;
    this.#lastSent = this.first - 1;
    this.#pump();
    return true;
  }

  lost() {
    this.#send = null;
  }

  received(frame: FrameFromServer) {
    if (frame[0] === "ack") this.#acknowledged(frame[1], frame[2], frame[3]);
    if (frame[0] !== "gap") return;
    this.#lastSent = Math.max(frame[1] + 1, this.first) - 1;
    this.#pump();
  }

  #acknowledged(number: number, error: CloudErrorCode | null, answer: Value = null) {
    const queued = this.queue.get(number);
    if (!queued) return;
    this.queue.delete(number);
    this.#confirmed.set(number, queued.action);
    this.#tidying ??= setTimeout(() => {
      // On a full phone they stay until the next time, or until the next start.
      this.save().catch(() => {});
    }, TIDY_AFTER);
    queued.settle(error && new CloudError(error), answer);
    this.#pump();
  }

  #pump() {
    const waitsForAnswer = () => isFunctionCall(this.queue.get(this.#lastSent)?.action);
    for (let queued; this.#send && (queued = this.queue.get(this.#lastSent + 1))?.isStored;) {
      if (waitsForAnswer()) return;
      this.#lastSent++;
      this.#lastReached = Math.max(this.#lastReached, this.#lastSent);
      this.#send(["write", this.#lastSent, queued.action]);
    }
  }

  async #register() {
    const { name } = this;
    await this.#shelf.keep(name, this.#next);
    this.#registered = name;
  }

  /**
   * Takes confirmed actions off the phone, in the same moment in which its copy takes up what they changed: a start in
   * between would show them twice, or not at all. One that stays by mistake is sent again and gets its old answer.
   */
  async tidy(
    documents: readonly CopiedDocument[] = [],
    isCopied: (action: Action) => boolean = () => true,
  ): Promise<void> {
    const { name } = this;
    clearTimeout(this.#tidying);
    this.#tidying = undefined;
    const leaving = [...this.#confirmed].filter(([, action]) => isCopied(action));
    if (leaving.length === 0 && documents.length === 0) return;
    for (const [number] of leaving) this.#confirmed.delete(number);
    try {
      if (leaving.length > 0) await this.#register();
      await this.#shelf.remove(
        name,
        leaving.map(([number]) => number),
        documents,
      );
    } catch (error) {
      // Under a new name there are other numbers.
      if (name === this.name) for (const [number, action] of leaving) this.#confirmed.set(number, action);
      throw error;
    }
  }

  /**
   * A server restored from a backup, or a phone that was full and forgot how far it had counted: the two count
   * differently. What the server has executed by its own count must not go out twice.
   */
  async #startAgain(last: number) {
    const oldName = this.name;
    const executed = Math.min(last, this.#lastReached);
    const queue = [...this.queue];
    this.name = crypto.randomUUID();
    this.queue.clear();
    this.#confirmed.clear();
    this.#next = 1;
    this.#lastReached = 0;
    // Nobody knows what a function answered; asked again, it says the same.
    const isLeft = ([number, { action, isUnwanted }]: (typeof queue)[number]) =>
      (number > executed && (isUnwanted || !isEmpty(action))) || isFunctionCall(action);
    const storing = Promise.allSettled(queue.filter(isLeft).map(([, queued]) => this.add(queued)));
    for (const entry of queue) {
      if (!isLeft(entry)) entry[1].settle(null);
      else if (entry[1].isUnwanted) this.cancel(entry[1]);
    }
    await this.#claim(this.name);
    // On a phone that is still full they go out all the same.
    await storing;
    await this.#shelf.drop(oldName).catch(() => {});
  }
}
