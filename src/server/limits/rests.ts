/**
 * While the one thread takes a step for somebody, all others wait. Whoever causes a long one rests afterwards, many times as
 * long, so that nobody can hold up the server again and again, also not in a way that nobody has thought of.
 *
 * They rest only from this kind of work, such as a function or a reaction. Others may have made it long, for example with
 * what they left at somebody's text.
 */

import { MINUTE, SECOND } from "../../rules/time.ts";
import type { Payer } from "./payer.ts";

/** Steps up to so many milliseconds trouble nobody. Those of honest people are rarely longer. */
export const LONG = 20;

/**
 * A step of 400 ms, which all others have felt, costs four minutes, and one of 100 ms four seconds. 50 ms cost only half a
 * second: on a small machine honest work takes as long, and a whole class pays together.
 */
const restAfter = (took: number) => Math.min(took ** 3 / 250, 5 * MINUTE);
/** How much of it the person rests, the crowd, the network, and everybody: a moment in which other work gets in between. */
const SHARES = [1, 1 / 2, 1 / 50, 1 / 1000];
/**
 * So much of it is forgiven, such as one step of 200 ms: the machine also stops now and then to tidy up its memory, in
 * anybody's turn.
 */
const FORGIVEN = 30 * SECOND;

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
