/** Now, by the server's clock. A phone whose clock is wrong or set back still stamps its writes in order. */
export class ServerClock {
  readonly #local: () => number;
  #ahead = 0;
  #last = 0;

  constructor(local: () => number) {
    this.#local = local;
  }

  now(): number {
    const local = this.#local();
    if (local < this.#last) this.#ahead += this.#last - local;
    this.#last = local;
    return local + this.#ahead;
  }

  serverSays(now: number) {
    this.#last = this.#local();
    this.#ahead = now - this.#last;
  }
}
