/** In bytes. A thousand phones of a school need less. */
const MOST = 40_000_000;

/** A phone or a request. */
export interface Holder {
  /** Where it comes from. */
  readonly place: string;
  /** Ends it at once: others need the room more. */
  leave(): void;
}

/**
 * The memory that each place takes with what is not finished: frames and forms on their way, and listeners. Where it is
 * full, whoever holds most of it leaves, so that one machine can't take it from the others behind the same address.
 */
export class Room {
  readonly #places = new Map<string, Map<Holder, number>>();
  readonly #taken = new Map<string, number>();

  /** False: nobody there holds more. */
  take(holder: Holder, size: number): boolean {
    const { place } = holder;
    const here = this.#places.get(place) ?? new Map<Holder, number>();
    const held = (here.get(holder) ?? 0) + size;
    while ((this.#taken.get(place) ?? 0) + size > MOST) {
      const [largest, most] = [...here].reduce(
        (one, other) => (other[1] > one[1] ? other : one),
        [holder, held],
      );
      if (most <= held) return false;
      this.leave(largest);
      largest.leave();
    }
    this.#places.set(place, here.set(holder, held));
    this.#taken.set(place, (this.#taken.get(place) ?? 0) + size);
    return true;
  }

  giveBack(holder: Holder, size: number) {
    const here = this.#places.get(holder.place);
    const held = here?.get(holder);
    // It has left already.
    if (!here || held === undefined) return;
    if (held > size) here.set(holder, held - size);
    else here.delete(holder);
    if (here.size === 0) this.#places.delete(holder.place);
    const left = this.#taken.get(holder.place)! - Math.min(size, held);
    if (left > 0) this.#taken.set(holder.place, left);
    else this.#taken.delete(holder.place);
  }

  /** Gives all back. */
  leave(holder: Holder) {
    this.giveBack(holder, Infinity);
  }
}
