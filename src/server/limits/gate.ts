import { CloudError } from "../../cloud/errors.ts";

/** Who is gone already waits on. So many take some megabytes. */
const MOST_WAITING = 5000;

interface Waiting {
  readonly who: readonly string[];
  readonly enter: () => void;
  readonly leave: (error: CloudError) => void;
}

interface Door {
  inside: number;
  turns: number;
  readonly waiting: Waiting[];
  /** The latest turn of each person and crowd that had one since somebody had to wait here. */
  readonly turnOf: Map<string, number>;
}

/**
 * Who goes in before the others who wait.
 * - first: who came first.
 * - last: who came last. Where one machine can send a thousand at once nobody else notices more than a few of them.
 *   Every other time it is the last but one, since the machine sends another one as soon as one is done.
 * - rested: of the crowd from which nobody has been in for the longest time whoever hasn't been in for the longest time.
 */
type Next = "first" | "last" | "rested";

/** A semaphore for each network: lets in so many at a time. The others wait outside. */
export class Gate {
  readonly #most: number;
  readonly #next: Next;
  readonly #networks = new Map<string, Door>();

  constructor(most: number, next: Next = "first") {
    this.#most = most;
    this.#next = next;
  }

  /** `who`: the crowd, then the person. "unavailable": too many wait. */
  async pass<Result>(
    network: string,
    work: () => Promise<Result>,
    who: readonly string[] = [],
  ): Promise<Result> {
    const here: Door = this.#networks.get(network) ?? { inside: 0, turns: 0, waiting: [], turnOf: new Map() };
    this.#networks.set(network, here);
    if (here.inside === this.#most) {
      await new Promise<void>((enter, leave) => {
        here.waiting.push({ who, enter, leave });
        if (here.waiting.length <= MOST_WAITING) return;
        const last = this.#next === "first" ? here.waiting.pop() : here.waiting.shift();
        last!.leave(new CloudError("unavailable", "Too many wait here."));
      });
    } else here.inside++;
    here.turns++;
    for (const one of who) here.turnOf.set(one, here.turns);
    try {
      return await work();
    } finally {
      const [next] = here.waiting.splice(this.#whoseTurn(here), 1);
      if (next) next.enter();
      else if (--here.inside === 0) this.#networks.delete(network);
    }
  }

  #whoseTurn({ waiting, turns, turnOf }: Door): number {
    if (this.#next === "first") return 0;
    if (this.#next === "last") return -1 - (turns % 2);
    const turnsBefore = (index: number) => waiting[index]!.who.map((one) => turnOf.get(one) ?? 0);
    let next = 0;
    for (let index = 1; index < waiting.length; index++) {
      const [[crowd = 0, person = 0], [nextCrowd = 0, nextPerson = 0]] = [
        turnsBefore(index),
        turnsBefore(next),
      ];
      if (crowd < nextCrowd || (crowd === nextCrowd && person <= nextPerson)) next = index;
    }
    return next;
  }
}
