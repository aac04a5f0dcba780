import type { WebSocket } from "ws";

/** Answers that phones haven't fetched yet may take so many bytes of memory: those of one place, and all together. */
const MOST_OF_A_PLACE = 50_000_000;
const MOST = 500_000_000;

type Reading = Pick<WebSocket, "bufferedAmount" | "terminate">;

/** Keeps phones that ask for much and don't read it from filling the memory. */
export class Unread {
  readonly #reading = new Map<Reading, string>();

  /** This one has got a long answer. Those that have had the longest time to read make room, and can ask again. */
  add(socket: Reading, place: string) {
    this.#reading.set(socket, place);
    for (const one of this.#reading.keys()) if (one.bufferedAmount === 0) this.#reading.delete(one);
    const all = [...this.#reading];
    makeRoom(
      all.filter(([, other]) => other === place),
      MOST_OF_A_PLACE,
    );
    makeRoom(all, MOST);
  }
}

function makeRoom(reading: readonly (readonly [Reading, string])[], most: number) {
  let size = reading.reduce((sum, [{ bufferedAmount }]) => sum + bufferedAmount, 0);
  for (const [socket] of reading) {
    if (size <= most) return;
    size -= socket.bufferedAmount;
    socket.terminate();
  }
}
