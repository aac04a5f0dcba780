import type { WebSocket } from "ws";

/** Answers that phones haven't fetched yet may take so many bytes of memory, all together. */
const MOST_UNREAD = 500_000_000;

/** Keeps phones that ask for much and don't read it from filling the memory. */
export class Unread {
  readonly #reading = new Set<Pick<WebSocket, "bufferedAmount" | "terminate">>();

  /** This one has got a long answer. The one that has had the longest time to read makes room, and can ask again. */
  add(socket: Pick<WebSocket, "bufferedAmount" | "terminate">) {
    this.#reading.add(socket);
    let all = 0;
    for (const one of this.#reading) {
      if (one.bufferedAmount === 0) this.#reading.delete(one);
      all += one.bufferedAmount;
    }
    for (const one of this.#reading) {
      if (all <= MOST_UNREAD) return;
      all -= one.bufferedAmount;
      this.#reading.delete(one);
      one.terminate();
    }
  }
}
