import type { Payer } from "./payer.ts";

/** In bytes. A thousand phones of a school need less. */
const MOST_OF_A_NETWORK = 40_000_000;
const MOST_MEMORY = 160_000_000;
/** Where it was full so much is left, or somebody would have to leave for each further word. */
const LEFT = 0.95;

/** A phone or a request. */
export interface Holder {
  readonly payer: Payer;
  /** Bytes of answers that it hasn't read yet. They become fewer without a word. */
  readonly unread?: number;
  /** Ends it at once: others need the room more. */
  leave(): void;
}

/** So much is on its way at once, and not worth a note. */
const FEW = 4000;

interface Held {
  readonly kept: number;
  /** When somebody last looked. */
  readonly unread: number;
}
const NOTHING: Held = { kept: 0, unread: 0 };
const sizeOf = ({ kept, unread }: Held) => kept + unread;

/**
 * The memory that people take with what isn't finished: frames and forms on their way, what their apps follow, and
 * answers that they don't read (backpressure). Where it is full, the largest phone of the largest person in the largest
 * crowd leaves (load shedding): whoever comes back goes on where they were.
 */
export class Memory {
  readonly #holders = new Map<Holder, Held>();
  readonly #networks = new Map<string, number>();
  readonly #mostOfPlace: number;
  readonly #most: number;
  #size = 0;

  constructor(mostOfNetwork = MOST_OF_A_NETWORK, most = MOST_MEMORY) {
    this.#mostOfPlace = mostOfNetwork;
    this.#most = most;
  }

  /** False: it is full, and nobody holds more. */
  take(holder: Holder, size: number): boolean {
    const held = this.#of(holder);
    this.#set(holder, { ...held, kept: held.kept + size });
    return this.#hasRoom(holder);
  }

  giveBack(holder: Holder, size: number) {
    const held = this.#of(holder);
    // It may have left already.
    this.#set(holder, { ...held, kept: Math.max(0, held.kept - size) });
  }

  /** Something was sent there. */
  sent(holder: Holder) {
    this.#look(holder);
    if (!this.#hasRoom(holder)) holder.leave();
  }

  /** Gives all back. */
  leave(holder: Holder) {
    this.#set(holder, NOTHING);
  }

  #of = (holder: Holder) => this.#holders.get(holder) ?? NOTHING;

  #look(holder: Holder) {
    const now = holder.unread ?? 0;
    const unread = now > FEW ? now : 0;
    const held = this.#of(holder);
    if (unread !== held.unread) this.#set(holder, { ...held, unread });
  }

  #set(holder: Holder, held: Held) {
    const { network } = holder.payer;
    const more = sizeOf(held) - sizeOf(this.#of(holder));
    if (sizeOf(held) > 0) this.#holders.set(holder, held);
    else this.#holders.delete(holder);
    this.#size += more;
    const here = (this.#networks.get(network) ?? 0) + more;
    if (here > 0) this.#networks.set(network, here);
    else this.#networks.delete(network);
  }

  #hasRoom(holder: Holder): boolean {
    const { network } = holder.payer;
    const ofNetwork = () => this.#networks.get(network) ?? 0;
    const isHere = ({ payer }: Holder) => payer.network === network;
    return (
      this.#makeRoom(holder, ofNetwork, this.#mostOfPlace, isHere) &&
      this.#makeRoom(
        holder,
        () => this.#size,
        this.#most,
        () => true,
      )
    );
  }

  /** False: the one who asks has to leave. */
  #makeRoom(asking: Holder, size: () => number, most: number, counts: (holder: Holder) => boolean): boolean {
    if (size() <= most) return true;
    const holders = [...this.#holders.keys()].filter(counts);
    for (const one of holders) this.#look(one);
    if (size() <= most) return true;
    let mayStay = true;
    for (const one of this.#largestFirst(holders)) {
      if (size() <= LEFT * most) break;
      this.leave(one);
      if (one === asking) mayStay = false;
      else one.leave();
    }
    return mayStay;
  }

  #largestFirst(holders: readonly Holder[]) {
    const sums = new Map<string | null, number>();
    const namesOf = ({ payer: { network, crowd, uid } }: Holder) => [network, crowd, uid];
    for (const holder of holders) {
      const size = sizeOf(this.#of(holder));
      for (const name of namesOf(holder)) sums.set(name, (sums.get(name) ?? 0) + size);
    }
    const weights = holders.map((holder) => ({
      holder,
      weight: [...namesOf(holder).map((name) => sums.get(name)!), sizeOf(this.#of(holder))],
    }));
    const heavier = (one: readonly number[], other: readonly number[]) =>
      one.map((size, index) => other[index]! - size).find((difference) => difference !== 0) ?? 0;
    return weights.toSorted((one, other) => heavier(one.weight, other.weight)).map(({ holder }) => holder);
  }
}
