import type { Write } from "../../cloud/documents.ts";
import { CloudError, type CloudErrorCode } from "../../cloud/errors.ts";
import type { FrameFromApp, FrameFromServer } from "../../cloud/protocol.ts";
import type { Claim } from "../../storage/claims.ts";
import type { OutboxShelf } from "../../storage/phone.ts";

/** Confirmed writes may lie on the phone a little longer: so many are removed at once. */
const TIDY_AFTER = 300;

/** Writes of one action, on their way. */
interface Parcel {
  readonly writes: readonly Write[];
  /** Lies on the phone: only then it may go out, or a crash could send its number twice with other content. */
  stored: boolean;
  settle(error: CloudError | null): void;
}

/**
 * The queue of writes that the server has not confirmed. It numbers them, so that each is executed exactly
 * once, however often the connection breaks or the app starts again.
 */
export class Outbox {
  name: string;
  readonly parcels = new Map<number, Parcel>();

  readonly #shelf: OutboxShelf;
  readonly #claim: Claim;
  /** The name under which the phone knows of this outbox: otherwise nobody would find its writes after a restart. */
  #registered = "";
  #next: number;
  /** The last number that went out on this connection. */
  #sent = 0;
  /** The last number that may have reached the server, on whatever connection. */
  #reached: number;
  #send: ((frame: FrameFromApp) => void) | null = null;
  #confirmed: number[] = [];
  #tidying: ReturnType<typeof setTimeout> | undefined;
  /** Brings the phone's copy up to date. Before it holds a write, forgetting it here would hide it at a reload. */
  saveCopy: () => Promise<void> = async () => {};

  private constructor(shelf: OutboxShelf, claim: Claim, name: string, next: number) {
    this.#shelf = shelf;
    this.#claim = claim;
    this.name = name;
    this.#next = next;
    this.#reached = next - 1;
  }

  static async open(shelf: OutboxShelf, claim: Claim, name: string): Promise<Outbox> {
    const known = (await shelf.all()).find((outbox) => outbox.name === name);
    const kept = known ? await shelf.writes(name) : [];
    const next = Math.max(known?.next ?? 1, (kept.at(-1)?.[0] ?? 0) + 1);
    const outbox = new Outbox(shelf, claim, name, next);
    // The numbers must have no hole: empty writes stand for those that can't be opened or found no room here.
    const held = new Map(kept);
    for (let number = kept[0]?.[0] ?? next; number < next; number++) {
      outbox.parcels.set(number, { writes: held.get(number) ?? [], stored: true, settle: () => {} });
    }
    // A full phone opens all the same; the first write that finds room tries again.
    await outbox.#register().catch(() => {});
    return outbox;
  }

  get first() {
    return this.parcels.keys().next().value ?? this.#next;
  }

  get hello(): readonly [name: string, first: number] {
    return [this.name, this.first];
  }

  /** Resolves when the writes lie safely on the phone. */
  async add(writes: readonly Write[], settle: Parcel["settle"]): Promise<void> {
    const { name } = this;
    const number = this.#next++;
    const parcel: Parcel = { writes, stored: false, settle };
    this.parcels.set(number, parcel);
    try {
      if (this.#registered !== name) await this.#register();
      await this.#shelf.add(name, number, writes);
    } finally {
      // A full disk is no reason to keep it from the server.
      parcel.stored = true;
      this.#pump();
    }
  }

  /**
   * The server has greeted us and named the last write it executed. Sends all that is held, also what was
   * executed: the answers may have been lost. False: the numbers don't fit, greet it again.
   */
  async opened(last: number, send: (frame: FrameFromApp) => void): Promise<boolean> {
    if (last < this.first - 1 || last > this.#reached) {
      await this.#startAgain(last);
      return false;
    }
    this.#send = send;
    this.#sent = this.first - 1;
    this.#pump();
    return true;
  }

  lost() {
    this.#send = null;
  }

  received(frame: FrameFromServer) {
    if (frame[0] === "ack") this.#acknowledged(frame[1], frame[2]);
    if (frame[0] !== "gap") return;
    this.#sent = Math.max(frame[1] + 1, this.first) - 1;
    this.#pump();
  }

  #acknowledged(number: number, error: CloudErrorCode | null) {
    const parcel = this.parcels.get(number);
    if (!parcel) return;
    this.parcels.delete(number);
    this.#confirmed.push(number);
    this.#tidying ??= setTimeout(() => void this.tidy(), TIDY_AFTER);
    parcel.settle(error && new CloudError(error));
  }

  #pump() {
    for (let parcel; this.#send && (parcel = this.parcels.get(this.#sent + 1))?.stored;) {
      this.#sent++;
      this.#reached = Math.max(this.#reached, this.#sent);
      this.#send(["write", this.#sent, parcel.writes]);
    }
  }

  async #register() {
    const { name } = this;
    await this.#shelf.keep(name, this.#next);
    this.#registered = name;
  }

  /** Takes confirmed writes off the phone. One that stays by mistake is sent again and gets its old answer. */
  async tidy(): Promise<void> {
    const { name } = this;
    clearTimeout(this.#tidying);
    this.#tidying = undefined;
    const numbers = this.#confirmed;
    this.#confirmed = [];
    if (numbers.length === 0) return;
    try {
      await this.saveCopy();
      // The numbers belong to the old name.
      if (name !== this.name) return;
      await this.#register();
      await this.#shelf.remove(name, numbers);
    } catch {
      // The storage is full or closed; the next start tidies up.
    }
  }

  /**
   * A server restored from a backup, or a phone that was full and forgot how far it had counted: the two count
   * differently. What the server has executed by its own count must not go out twice.
   */
  async #startAgain(last: number) {
    const old = this.name;
    const executed = Math.min(last, this.#reached);
    const parcels = [...this.parcels];
    this.name = crypto.randomUUID();
    this.parcels.clear();
    this.#confirmed = [];
    this.#next = 1;
    this.#reached = 0;
    const left = parcels.filter(([number]) => number > executed);
    const moved = Promise.allSettled(left.map(([, { writes, settle }]) => this.add(writes, settle)));
    for (const [number, { settle }] of parcels) if (number <= executed) settle(null);
    await this.#claim(this.name);
    // On a phone that is still full they go out all the same.
    await moved;
    await this.#shelf.drop(old).catch(() => {});
  }
}
