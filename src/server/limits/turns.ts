/**
 * One thread works for everybody. So all that follows from a frame or a request waits in the queue of the person who sent
 * it, reactions and notices too, and the queues take turns. Whoever takes long in theirs rests: rests.ts.
 *
 * Work that may take more than a few milliseconds lets others go first:
 *
 *     const pause = takingPauses();
 *     for (const path of paths) {
 *       await pause();
 *
 * What has waited for anything but documents, such as a file, goes on outside of its turn, where nothing holds it back. If it
 * has much to do then, `await turn()` comes first.
 *
 * Where only a person's text decides how long it takes, it belongs beside the server: beside.ts.
 */

import { CloudError } from "../../cloud/errors.ts";
import { isServer, paidBy, type Payer, whoPays } from "./payer.ts";
import { Queues } from "./queues.ts";
import { LONG, Rests } from "./rests.ts";
import { ThreadClock } from "./threadClock.ts";

/** So long work is done before the server looks whether somebody new has come, in milliseconds. */
const PASS = 5;
/** Between two passes one new connection gets in. Where they come by the thousands, such as from one machine, passes are short. */
const PASS_AT_THE_DOOR = 0.2;
/** … and so many things. */
const MOST_IN_A_PASS = 200;

/** Each may hold what somebody sent. The others are told to come again. */
const MOST_RESTING = 1000;

interface Waiting {
  readonly payer: Payer;
  readonly work: () => void;
  /** Where it doesn't matter if this is only done after the next start. */
  readonly giveUp?: () => void;
}

class Turns {
  readonly #waiting = new Queues<Waiting>();
  readonly #rests = new Rests();
  readonly #resting = new Map<NodeJS.Timeout, Waiting>();
  readonly #clock = new ThreadClock();
  #mayRest = false;
  #isPlanned = false;
  #passEnds = 0;
  #isAtTheDoor = false;
  /** Whose turn it is. */
  #current: { readonly payer: Payer; readonly pay: (time: number) => void } | undefined;
  /** When the work of this moment began: what was done since is nobody's yet. */
  begun = 0;

  add(one: Waiting) {
    this.#waiting.add(one.payer, one);
    if (!this.#isPlanned) this.#plan();
  }

  /** Somebody new came in, and others may wait behind. */
  hurry() {
    this.#isAtTheDoor = true;
  }

  /** If nobody else waits. What arrives together shares a pass. */
  addAtOnce(one: Waiting) {
    this.add(one);
    if (this.#current || this.#waiting.size > 1) return;
    this.#next();
    this.#end();
  }

  /**
   * Each turn is a step of the event loop. When the next one begins, all that follows from it without a wait is done, and
   * counts with it.
   */
  #plan() {
    this.#passEnds = 0;
    this.#isAtTheDoor = false;
    const turn = () => {
      this.#end();
      this.#next();
    };
    for (let n = Math.min(this.#waiting.size, MOST_IN_A_PASS); n > 0; n--) setImmediate(turn);
    setImmediate(() => {
      this.#end();
      this.#isPlanned = this.#waiting.size > 0;
      if (this.#isPlanned) this.#plan();
    });
    this.#isPlanned = true;
  }

  #next() {
    const now = performance.now();
    this.#passEnds ||= now + (this.#isAtTheDoor ? PASS_AT_THE_DOOR : PASS);
    const next = now < this.#passEnds ? this.#waiting.next() : undefined;
    if (!next) return;
    const { payer, work } = next.item;
    const rest = this.#rests.of(payer, now);
    if (rest > 0) return this.#rest(next.item, rest);
    this.#current = { payer, pay: next.pay };
    this.#begin(now);
    paidBy(payer, work);
  }

  #begin(now: number) {
    this.begun = now;
    this.#clock.begin(now);
  }

  #end() {
    if (!this.#current) return;
    const { payer, pay } = this.#current;
    this.#current = undefined;
    pay(performance.now() - this.begun);
    this.worked(payer);
  }

  /** All that was done since the last turn was for them. */
  worked(payer: Payer) {
    if (this.#current) return;
    const now = performance.now();
    this.#count(payer, now - this.begun, now);
    this.#begin(now);
  }

  /** Others may have caused what is done now, in the middle of somebody's turn. */
  onBehalfOf(payer: () => Payer, work: () => void) {
    const start = performance.now();
    if (!this.#current) this.#begin(start);
    work();
    const now = performance.now();
    if (now - start < LONG) return;
    const others = payer();
    const current = this.#current?.payer;
    if (others.uid === current?.uid && others.network === current.network) return;
    this.#count(others, now - start, now);
    this.begun += now - start;
  }

  #count(payer: Payer, time: number, now: number) {
    if (time < LONG || !this.#mayRest || isServer(payer)) return;
    const worked = this.#clock.workedOf(time);
    if (worked >= LONG) this.#rests.add(payer, worked, now);
  }

  #rest(one: Waiting, time: number) {
    if (one.giveUp && this.#resting.size >= MOST_RESTING) return one.giveUp();
    const timer = setTimeout(() => {
      this.#resting.delete(timer);
      this.add(one);
    }, time).unref();
    this.#resting.set(timer, one);
  }

  /** Only while the server is open: its end waits for nobody who rests. */
  letRest(mayRest: boolean) {
    this.#mayRest = mayRest;
    this.#rests.end();
    for (const [timer, one] of this.#resting) {
      clearTimeout(timer);
      if (one.giveUp) one.giveUp();
      else this.add(one);
    }
    this.#resting.clear();
  }
}

const turns = new Turns();

/** Soon, when it is the turn of whoever pays for it: never inside what is going on just now. It must not throw. */
export const inTurn = (work: () => void, payer = whoPays()) => turns.add({ payer, work });

/** For what arrives from outside: at once, if nobody else waits. */
export const atOnceOrInTurn = (work: () => void, payer: Payer) => turns.addAtOnce({ payer, work });

/**
 * Waits for one. For where thousands have waited for the same, and would all go on together. Rejects with "unavailable" for
 * those who rest when the server stops, or when too many do.
 */
export function turn(): Promise<void> {
  worked();
  return new Promise((work, reject) => {
    turns.add({
      payer: whoPays(),
      work,
      giveUp: () => reject(new CloudError("unavailable", "Too much to do.")),
    });
  });
}

/** For what many wait for together, such as a commit: whoever asks goes on in a turn of their own. */
export function eachInTurn(done: Promise<void>): Promise<void> {
  if (isServer(whoPays())) return done;
  const goesOn = done.then(() => new Promise<void>((resolve) => inTurn(resolve)));
  // Not all wait for it.
  goesOn.catch(() => {});
  return goesOn;
}

/**
 * What went on after a wait for something else, such as a file, had no turn. Whoever says so at its end pays for it all the
 * same.
 */
export const worked = () => turns.worked(whoPays());

/** A new connection is here. */
export const hurry = () => turns.hurry();

/** For what is done for many at once: `payer` is who has most of it. */
export const onBehalfOf = (payer: () => Payer, work: () => void) => turns.onBehalfOf(payer, work);

/** For long work: `await pause()` now and then lets everybody else go first. */
export function takingPauses(): () => Promise<void> {
  let ends = turns.begun + PASS;
  return async () => {
    if (performance.now() < ends) return;
    await turn();
    ends = performance.now() + PASS;
  };
}

export const letRest = (mayRest: boolean) => turns.letRest(mayRest);
