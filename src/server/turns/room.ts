/** In bytes. A thousand phones of a school need less. */
const MOST = 40_000_000;

/** The memory that each place takes with what is not finished: frames and forms on their way, and listeners. */
export class Room {
  readonly #taken = new Map<string, number>();

  /** False: there is none left for this place. */
  take(place: string, size: number): boolean {
    const taken = (this.#taken.get(place) ?? 0) + size;
    if (taken > MOST) return false;
    this.#taken.set(place, taken);
    return true;
  }

  giveBack(place: string, size: number) {
    const left = (this.#taken.get(place) ?? 0) - size;
    if (left > 0) this.#taken.set(place, left);
    else this.#taken.delete(place);
  }
}
