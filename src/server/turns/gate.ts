/** Lets in so many of each place at a time. The others wait outside, one behind the other. */
export class Gate {
  readonly #most: number;
  readonly #places = new Map<string, { inside: number; readonly waiting: (() => void)[] }>();

  constructor(most: number) {
    this.#most = most;
  }

  async pass<Result>(place: string, work: () => Promise<Result>): Promise<Result> {
    const here = this.#places.get(place) ?? { inside: 0, waiting: [] };
    this.#places.set(place, here);
    if (here.inside === this.#most) await new Promise<void>((resolve) => here.waiting.push(resolve));
    else here.inside++;
    try {
      return await work();
    } finally {
      const next = here.waiting.shift();
      if (next) next();
      else if (--here.inside === 0) this.#places.delete(place);
    }
  }
}
