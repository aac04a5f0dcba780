import { MINUTE } from "../../rules/time.ts";

/** In the browser's open notes. */
const HEARD = "vexilo.heardAt";

/** Now, by the server's clock. A phone whose clock is wrong or set back still stamps its writes in order. */
export class ServerClock {
  readonly #local: () => number;
  readonly #notes: Pick<Storage, "getItem" | "setItem">;
  #ahead = 0;
  #last: number;
  #isSure = false;

  /** It is never earlier than when the server was last heard: a phone whose battery was empty may begin in 1970. */
  constructor(local: () => number, notes: Pick<Storage, "getItem" | "setItem">) {
    this.#local = local;
    this.#notes = notes;
    this.#last = Number(notes.getItem(HEARD));
  }

  now(): number {
    const local = this.#local();
    if (local < this.#last) this.#ahead += this.#last - local;
    this.#last = local;
    return local + this.#ahead;
  }

  serverSays(now: number) {
    const behind = this.now() - now;
    // A greeting that took long tells of a moment ago. Going back, the next tap would count as earlier than the last.
    if (this.#isSure && behind > 0 && behind <= MINUTE) return;
    this.#last = this.#local();
    this.#ahead = now - this.#last;
    this.#isSure = true;
  }

  /** On an open line: only a phone whose clock was set meanwhile is so far off. */
  serverStillSays(now: number) {
    if (Math.abs(now - this.now()) > MINUTE) this.serverSays(now);
  }

  /** For the next start without a connection. */
  keep() {
    if (this.#isSure) this.#notes.setItem(HEARD, String(this.now()));
  }
}
