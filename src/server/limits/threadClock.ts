import { openSync, readSync } from "node:fs";

/** How often it is read: a look at it takes a microsecond. */
const EVERY = 10;

/** In milliseconds. Linux tells how long this thread has worked; elsewhere all threads together have to do. */
function openClock(): () => number {
  const clock = () => {
    const { user, system } = process.cpuUsage();
    return (user + system) / 1000;
  };
  try {
    const file = openSync("/proc/thread-self/schedstat", "r");
    const text = Buffer.alloc(64);
    const worked = () =>
      Number.parseInt(text.toString("latin1", 0, readSync(file, text, 0, 64, 0)), 10) / 1e6;
    return worked() > 0 ? worked : clock;
  } catch {
    return clock;
  }
}

/**
 * How long this thread has worked, which is less than the time that went by: on a busy machine a step of 59 ms had worked
 * for 2.
 */
export class ThreadClock {
  readonly #worked = openClock();
  #readAt = -Infinity;
  #atReading = 0;

  /** Something begins. */
  begin(now: number) {
    if (now - this.#readAt < EVERY) return;
    this.#readAt = now;
    this.#atReading = this.#worked();
  }

  /** Of these milliseconds, which end now. */
  workedOf = (time: number) => Math.min(time, this.#worked() - this.#atReading);
}
