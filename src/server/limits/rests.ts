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
/**
 * How much of it the crowd rests, for each of its people who has held up others lately. A class that signed up on one day is a
 * crowd, and one pupil must not keep it from saving; somebody with many accounts can't go on with the next ones either.
 */
const SHARE_OF_CROWD = 1 / 50;
const MOST_OF_CROWD = 1 / 2;
/** How much of it the network rests, and everybody: a moment in which other work gets in between. */
const SHARE_OF_NETWORK = 1 / 50;
const SHARE_OF_ALL = 1 / 1000;
/**
 * So much of it is forgiven, such as one step of 200 ms: the machine also stops now and then to tidy up its memory, in
 * anybody's turn.
 */
const FORGIVEN = 30 * SECOND;

interface Rest {
  readonly end: number;
  /** Where it is that of a person. */
  readonly crowd?: string;
}

export class Rests {
  readonly #rests = new Map<string, Rest>();

  /** How long they rest from this kind of work, in milliseconds. */
  of(payer: Payer, now: number): number {
    if (this.#rests.size === 0) return 0;
    return Math.max(0, ...namesOf(payer).map((name) => (this.#rests.get(name)?.end ?? 0) - now));
  }

  /** They had a step that took so long. */
  add(payer: Payer, took: number, now: number) {
    for (const [name, { end }] of this.#rests) if (end < now - FORGIVEN) this.#rests.delete(name);
    const [person, crowd, network, all] = namesOf(payer);
    const lengthen = (name: string, share: number, rest: Omit<Rest, "end"> = {}) => {
      const begin = now - FORGIVEN * share;
      const end = Math.max(begin, this.#rests.get(name)?.end ?? begin) + restAfter(took) * share;
      this.#rests.set(name, { ...rest, end });
    };
    lengthen(person, 1, { crowd });
    const people = [...this.#rests.values()].filter((rest) => rest.crowd === crowd);
    lengthen(crowd, Math.min(people.length * SHARE_OF_CROWD, MOST_OF_CROWD));
    lengthen(network, SHARE_OF_NETWORK);
    lengthen(all, SHARE_OF_ALL);
  }

  end() {
    this.#rests.clear();
  }
}

const namesOf = ({ task = "", uid, crowd, network }: Payer) =>
  [
    `${task} of ${uid ?? crowd}`,
    `${task} of all ${crowd}`,
    `${task} of all at ${network}`,
    `${task} of all`,
  ] as const;
