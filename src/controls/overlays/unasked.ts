import { flushSync } from "react-dom";
import { inTheWay } from "../../journeys/inTheWay.ts";

/**
 * All that opens without a tap, in the order in which it comes when several things wait. True: at once, if nothing
 * stands in its way.
 */
const OPENS_AT_ONCE = {
  /** Why an action takes so long, and the way to take it back. */
  waiting: true,
  /** The words of the line that was heard just now. */
  newWords: true,
  /** How something ended that was begun a while ago. */
  answer: false,
  firstQuestions: false,
  notices: false,
  news: false,
  update: false,
  guide: false,
} as const;
const KINDS = Object.keys(OPENS_AT_ONCE);

/** For so long nothing was open or touched before anything else opens, in milliseconds. */
const CALM = 600;

export interface Unasked {
  readonly kind: keyof typeof OPENS_AT_ONCE;
  /** Opens it at once. Done when it is closed. */
  readonly open: () => unknown;
  /** What else must be so, such as the page in view. */
  readonly fits?: () => boolean;
  /** What is open or has the focus and doesn't stand in its way, such as the sheet that it explains. */
  readonly passes?: (inTheWay: Element) => boolean;
}

interface Waiting extends Unasked {
  readonly since: number;
}

const LOOK_AGAIN = 250;
const TOUCHES = ["pointerdown", "keydown", "popstate"] as const;

/**
 * The one place that decides what may open by itself: one thing at a time, when nothing else is open and the person
 * isn't in the middle of something. The rest waits in line.
 */
class Queue {
  #waiting: readonly Waiting[] = [];
  #calmSince = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;
  /** Runs while there is a place where things can open. */
  #isServed = false;
  /** What is open, or will be in a moment. */
  #expected = new Set<unknown>();

  /** Returns how to leave the line, for when the reason is gone. */
  join = (unasked: Unasked): (() => void) => {
    const one = { ...unasked, since: performance.now() };
    this.#waiting = [...this.#waiting, one].toSorted((a, b) => KINDS.indexOf(a.kind) - KINDS.indexOf(b.kind));
    this.#look(one);
    return () => this.#leave(one);
  };

  /** Something that was asked for is on its way or open: until it has ended, nothing opens by itself. */
  wait = <Ended>(asked: Promise<Ended>): Promise<Ended> => {
    const expected = this.#expected;
    expected.add(asked);
    const end = () => void expected.delete(asked);
    asked.then(end, end);
    return asked;
  };

  /** Returns how to stop. What was open is gone then. */
  serve = () => {
    const touched = () => void (this.#calmSince = performance.now());
    for (const touch of TOUCHES) window.addEventListener(touch, touched, true);
    this.#isServed = true;
    this.#look();
    return () => {
      for (const touch of TOUCHES) window.removeEventListener(touch, touched, true);
      this.#isServed = false;
      this.#expected = new Set();
    };
  };

  #leave(one: Waiting) {
    this.#waiting = this.#waiting.filter((other) => other !== one);
  }

  #look(joined?: Waiting) {
    clearTimeout(this.#timer);
    if (!this.#isServed || this.#waiting.length === 0) return;
    const next = this.#next();
    const now = performance.now();
    if (!next) this.#calmSince = now;
    const isCalm = next && now - Math.max(next.since, this.#calmSince) >= CALM;
    if (next && (isCalm || (next === joined && OPENS_AT_ONCE[next.kind]))) void this.#open(next);
    else this.#timer = setTimeout(() => this.#look(), LOOK_AGAIN);
  }

  #next() {
    if (this.#expected.size > 0) return undefined;
    const fitting = this.#waiting.filter(({ fits }) => !fits || fits());
    if (fitting.length === 0) return undefined;
    const open = inTheWay();
    return fitting.find(({ passes = () => false }) => open.every(passes));
  }

  async #open(one: Waiting) {
    this.#leave(one);
    try {
      // At once: a tap in between would open something else.
      await this.wait(Promise.resolve(flushSync(() => one.open())));
    } finally {
      this.#look();
    }
  }
}

const queue = new Queue();

/** Opens something without a tap as soon as nothing else is open. Returns how to give it up. */
export const openUnasked = queue.join;
/** Nothing opens by itself until this has ended: it is open, or on its way after a tap. */
export const nothingElseUntil = queue.wait;
export const serveUnasked = queue.serve;
