import { DAY } from "../../rules/time.ts";

/** So much at once. What was taken comes back evenly, all of it within this time. */
export interface Limit {
  readonly most: number;
  readonly within: number;
}

export const aDay = (most: number): Limit => ({ most, within: DAY });

type Wanted = readonly [who: string, limit: Limit, size?: number];

interface Bucket {
  readonly taken: number;
  at: number;
  /** What comes back in a millisecond. */
  readonly speed: number;
}

/** Some 25 MB. A laptop makes as many guests in an hour; what they share with all others of the day stays. */
const MOST_KEPT = 100_000;

/**
 * Rate limits by leaky buckets: counts what people may have only so much of. It comes back by the second: who takes all
 * of it leaves others without only as long as they go on.
 */
export class Buckets {
  readonly #now: () => number;
  /** Those that something was taken from last stand last. */
  readonly #buckets = new Map<string, Bucket>();
  readonly #mostKept: number;

  /** `mostKept`: beyond it the oldest are forgotten. */
  constructor(now: () => number, mostKept = MOST_KEPT) {
    this.#now = now;
    this.#mostKept = mostKept;
  }

  left = (who: string, { most }: Limit) => most - this.#taken(who);

  /** Takes one, or so much, from each of these. False: one of them has too little left, and nothing is taken. */
  take(...all: readonly Wanted[]): boolean {
    if (all.some(([who, limit, size = 1]) => this.left(who, limit) < size)) return false;
    for (const [who, { most, within }, size = 1] of all) {
      this.#set(who, { taken: this.#taken(who) + size, at: this.#now(), speed: most / within });
    }
    return true;
  }

  giveBack(who: string) {
    const bucket = this.#buckets.get(who);
    if (bucket) this.#set(who, { ...bucket, taken: bucket.taken - 1 });
  }

  #set(who: string, bucket: Bucket) {
    this.#buckets.delete(who);
    this.#buckets.set(who, bucket);
    if (this.#buckets.size > this.#mostKept) this.#buckets.delete(this.#buckets.keys().next().value!);
  }

  #taken(who: string): number {
    const bucket = this.#buckets.get(who);
    if (!bucket) return 0;
    const now = this.#now();
    // The clock was set back.
    if (now < bucket.at) bucket.at = now;
    return Math.max(0, bucket.taken - (now - bucket.at) * bucket.speed);
  }
}
