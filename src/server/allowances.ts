import { DAY } from "../content/time.ts";

/**
 * Counts what costs those who do it nothing, and others their peace. A new guest costs nothing either, so what comes
 * from one place is counted together as well.
 */
export class Allowances {
  readonly #now: () => number;
  readonly #taken = new Map<string, number>();
  #day = 0;

  constructor(now: () => number) {
    this.#now = now;
  }

  /** One more today for each of these. False: one of them has had as many as it may, and none counts. */
  take(...allowed: readonly (readonly [who: string, most: number])[]): boolean {
    const day = Math.floor(this.#now() / DAY);
    if (day !== this.#day) this.#taken.clear();
    this.#day = day;
    const taken = (who: string) => this.#taken.get(who) ?? 0;
    if (allowed.some(([who, most]) => taken(who) >= most)) return false;
    for (const [who] of allowed) this.#taken.set(who, taken(who) + 1);
    return true;
  }
}
