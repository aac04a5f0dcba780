import { CloudError } from "../../cloud/errors.ts";

/** Who is gone already waits on. So many take some megabytes. */
const MOST_WAITING = 5000;

interface Waiting {
  readonly enter: () => void;
  readonly leave: (error: CloudError) => void;
}

/** Lets in so many of each place at a time. The others wait outside. */
export class Gate {
  readonly #most: number;
  readonly #next: "first" | "last";
  readonly #places = new Map<string, { inside: number; turns: number; readonly waiting: Waiting[] }>();

  /**
   * `next`: who goes in before the others who wait, the first who came or the last. Where one machine can send a
   * thousand at once it is the last: nobody else notices more than a few of them. Every other time it is the last but
   * one, since the machine sends another one as soon as one is done.
   */
  constructor(most: number, next: "first" | "last" = "first") {
    this.#most = most;
    this.#next = next;
  }

  /** "unavailable": too many wait. */
  async pass<Result>(place: string, work: () => Promise<Result>): Promise<Result> {
    const here = this.#places.get(place) ?? { inside: 0, turns: 0, waiting: [] };
    this.#places.set(place, here);
    const isLatestNext = this.#next === "last";
    if (here.inside === this.#most) {
      await new Promise<void>((enter, leave) => {
        here.waiting.push({ enter, leave });
        if (here.waiting.length <= MOST_WAITING) return;
        const last = isLatestNext ? here.waiting.shift() : here.waiting.pop();
        last!.leave(new CloudError("unavailable", "Too many wait here."));
      });
    } else here.inside++;
    try {
      return await work();
    } finally {
      const which = isLatestNext ? -1 - (here.turns++ % 2) : 0;
      const [next] = here.waiting.splice(which, 1);
      if (next) next.enter();
      else if (--here.inside === 0) this.#places.delete(place);
    }
  }
}
