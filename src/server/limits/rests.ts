import { MINUTE, SECOND } from "../../rules/time.ts";
import type { Payer } from "./payer.ts";

/** Steps up to so many milliseconds trouble nobody. Who learns, writes or teaches has no longer ones. */
export const LONG = 20;

/**
 * 400 ms, which all others have felt, cost four minutes, and 100 ms four seconds. 50 ms cost only half a second: on a small
 * machine so much may be honest, and a whole class pays together.
 */
const restAfter = (took: number) => Math.min(took ** 3 / 250, 5 * MINUTE);
/** How much of it the person rests, the crowd, the network, and everybody: a moment in which other work gets in between. */
const SHARES = [1, 1 / 2, 1 / 50, 1 / 1000];
/**
 * So much of it is forgiven, such as one step of 200 ms: the machine also stops now and then to tidy up its memory, in
 * anybody's turn.
 */
const FORGIVEN = 30 * SECOND;

/**
 * Whoever held up the server rests, even if nobody else waits: the longer the step was, the more times as long. Not all that
 * they do rests, but this kind of work, by a name of our own: others may have made it long, such as with what they left at
 * somebody's text.
 */
export class Rests {
  /** When each rest is over. */
  readonly #ends = new Map<string, number>();

  /** How long they rest from this kind of work, in milliseconds. */
  of(payer: Payer, now: number): number {
    if (this.#ends.size === 0) return 0;
    return Math.max(0, ...namesOf(payer).map((name) => (this.#ends.get(name) ?? 0) - now));
  }

  /** They had a step that took so long. */
  add(payer: Payer, took: number, now: number) {
    for (const [name, end] of this.#ends) if (end < now - FORGIVEN) this.#ends.delete(name);
    for (const [index, name] of namesOf(payer).entries()) {
      const share = SHARES[index]!;
      const begin = now - FORGIVEN * share;
      this.#ends.set(name, Math.max(begin, this.#ends.get(name) ?? begin) + restAfter(took) * share);
    }
  }

  end() {
    this.#ends.clear();
  }
}

const namesOf = ({ task = "", uid, crowd, network }: Payer) =>
  [uid ?? crowd, `all ${crowd}`, `all at ${network}`, "all"].map((who) => `${task} of ${who}`);
