import { DAY } from "../../rules/time.ts";

/** So much at once. What was taken comes back evenly, all of it within this time. */
export interface Limit {
  readonly most: number;
  readonly within: number;
}

export const aDay = (most: number): Limit => ({ most, within: DAY });

type Wanted = readonly [who: string, limit: Limit, size?: number];

interface Bucket {
  taken: number;
  at: number;
  /** What comes back in a millisecond. */
  readonly speed: number;
}

/** How many are kept before those that are full again are looked for. */
const MANY = 10_000;

/**
 * Counts what people may have only so much of. It comes back by the second: who takes all of it leaves others without
 * only as long as they go on.
 */
export class Buckets {
  readonly #now: () => number;
  /** Those that something was taken from last stand last. */
  readonly #buckets = new Map<string, Bucket>();
  readonly #mostKept: number;
  #many = MANY;

  /** `mostKept`: beyond it the oldest are forgotten. For names that anybody can make up. */
  constructor(now: () => number, mostKept = Infinity) {
    this.#now = now;
    this.#mostKept = mostKept;
  }

  left = (who: string, { most }: Limit) => most - this.#taken(who);

  /** Takes one, or so much, from each of these. False: one of them has too little left, and nothing is taken. */
  take(...all: readonly Wanted[]): boolean {
    if (all.some(([who, limit, size = 1]) => this.left(who, limit) < size)) return false;
    for (const [who, { most, within }, size = 1] of all) {
      const taken = this.#taken(who) + size;
      this.#buckets.delete(who);
      this.#buckets.set(who, { taken, at: this.#now(), speed: most / within });
      if (this.#buckets.size > this.#mostKept) this.#buckets.delete(this.#buckets.keys().next().value!);
    }
    if (this.#buckets.size > this.#many) this.#forgetFull();
    return true;
  }

  giveBack(who: string) {
    const bucket = this.#buckets.get(who);
    if (bucket) bucket.taken--;
  }

  #taken(who: string): number {
    const bucket = this.#buckets.get(who);
    if (!bucket) return 0;
    const now = this.#now();
    // The clock was set back.
    if (now < bucket.at) bucket.at = now;
    return Math.max(0, bucket.taken - (now - bucket.at) * bucket.speed);
  }

  #forgetFull() {
    for (const who of this.#buckets.keys()) if (this.#taken(who) === 0) this.#buckets.delete(who);
    this.#many = Math.max(MANY, 2 * this.#buckets.size);
  }
}
