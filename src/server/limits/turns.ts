/**
 * One thread works for everybody. So all that follows from a frame or a request waits in the queue of the person who sent
 * it, reactions and notices too, and the queues take turns.
 *
 * Work that may take more than a few milliseconds lets others go first:
 *
 *     const pause = takingPauses();
 *     for (const path of paths) {
 *       await pause();
 *
 * Where only a person's text decides how long it takes, it belongs beside the server: beside.ts.
 */

import { paidBy, type Payer, whoPays } from "./payer.ts";
import { Queues } from "./queues.ts";

/** So long work is done before the server looks whether somebody new has come, in milliseconds. */
const PASS = 5;

class Turns {
  readonly #lines = new Queues<() => void>();
  #passEnds = 0;
  #isPlanned = false;
  #isBusy = false;
  /** When the work of this moment began. */
  begun = 0;

  add(payer: Payer, work: () => void) {
    this.#lines.add(payer, () => paidBy(payer, work));
    this.#plan();
  }

  /** What arrives together shares a pass. */
  pass() {
    if (this.#isBusy) return;
    this.#isBusy = true;
    for (let start = performance.now(); start < this.#passEnds;) {
      const next = this.#lines.next();
      if (!next) break;
      this.begun = start;
      next.item();
      const end = performance.now();
      // Work that goes on after its pause takes about a whole pass.
      next.pay(this.#passEnds === 0 ? PASS : end - start);
      start = end;
    }
    this.#isBusy = false;
  }

  /** Work that took a pause goes on as soon as this pass has ended. */
  endPass() {
    this.#passEnds = 0;
  }

  #plan() {
    if (this.#isPlanned) return;
    this.#isPlanned = true;
    this.#passEnds = performance.now() + PASS;
    setImmediate(() => {
      this.#isPlanned = false;
      if (this.#lines.size === 0) return;
      this.#plan();
      this.pass();
    });
  }
}

const turns = new Turns();

/** Soon, when it is the turn of whoever pays for it: never inside what is going on just now. It must not throw. */
export const inTurn = (work: () => void, payer = whoPays()) => turns.add(payer, work);

/** For what arrives from outside: at once, if nobody else waits. */
export function atOnceOrInTurn(work: () => void, payer: Payer) {
  turns.add(payer, work);
  turns.pass();
}

/** For work of which most comes a moment later, such as writing to a connection: all others wait until it is done. */
export const inTurnAlone = (work: () => void, payer = whoPays()) =>
  inTurn(() => {
    turns.endPass();
    work();
  }, payer);

/** Waits for one. For where thousands have waited for the same, and would all go on together. */
export const turn = () => new Promise<void>((resolve) => inTurnAlone(resolve));

/** For long work: `await pause()` now and then lets everybody else go first. */
export function takingPauses(): () => Promise<void> {
  let ends = turns.begun + PASS;
  return async () => {
    if (performance.now() < ends) return;
    await turn();
    ends = performance.now() + PASS;
  };
}
