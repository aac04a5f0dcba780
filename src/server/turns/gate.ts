/** Lets in so many of each place at a time. The others wait outside. */
export class Gate {
  readonly #most: number;
  readonly #next: "first" | "last";
  readonly #places = new Map<string, { inside: number; readonly waiting: (() => void)[] }>();

  /** `next`: who goes in before the others who wait, the first who came or the last. */
  constructor(most: number, next: "first" | "last" = "first") {
    this.#most = most;
    this.#next = next;
  }

  async pass<Result>(place: string, work: () => Promise<Result>): Promise<Result> {
    const here = this.#places.get(place) ?? { inside: 0, waiting: [] };
    this.#places.set(place, here);
    if (here.inside === this.#most) await new Promise<void>((resolve) => here.waiting.push(resolve));
    else here.inside++;
    try {
      return await work();
    } finally {
      const next = this.#next === "first" ? here.waiting.shift() : here.waiting.pop();
      if (next) next();
      else if (--here.inside === 0) this.#places.delete(place);
    }
  }
}
