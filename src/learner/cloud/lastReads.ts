import type { Data } from "../../cloud/documents.ts";
import { matches } from "../../cloud/match.ts";
import { DAY } from "../../rules/time.ts";
import type { Area } from "../../storage/phone.ts";
import { queryOf } from "./subscription.ts";

/** The server still has what leaves the phone. */
const KEPT_FOR = 90 * DAY;

/**
 * Keeps the cache small: when documents were last read that the phone doesn't follow, such as a text behind a link.
 * They leave it when nobody has needed them for long. What it follows stays: half a list would be worse than none.
 */
export class LastReads {
  readonly #area: Area<number>;
  #moments: Map<string, number>;

  private constructor(area: Area<number>, moments: Map<string, number>) {
    this.#area = area;
    this.#moments = moments;
  }

  static open = async (area: Area<number>) => new LastReads(area, await area.all());

  note(path: string, now: number) {
    if ((this.#moments.get(path) ?? 0) > now - DAY) return;
    this.#moments.set(path, now);
    this.#save([[path, now]], []);
  }

  /** Which documents may leave. For those that were never read the time begins now. */
  stale(documents: ReadonlyMap<string, Data>, followed: Iterable<string>, now: number): string[] {
    const keys = new Set(followed);
    const queries = [...keys].flatMap((key) => queryOf(key) ?? []);
    const others = [...documents].filter(
      ([path, data]) => !keys.has(path) && !queries.some((query) => matches(query, path, data)),
    );
    const before = this.#moments;
    const moments = others.map(([path]) => [path, before.get(path) ?? now] as const);
    this.#moments = new Map(moments.filter(([, moment]) => moment > now - KEPT_FOR));
    this.#save(
      [...this.#moments].filter(([path]) => !before.has(path)),
      [...before.keys()].filter((path) => !this.#moments.has(path)),
    );
    return others.flatMap(([path]) => (this.#moments.has(path) ? [] : [path]));
  }

  /** On a full phone the time only starts again. */
  #save(newMoments: readonly (readonly [string, number])[], forgottenPaths: readonly string[]) {
    if (newMoments.length > 0) this.#area.put(newMoments).catch(() => {});
    if (forgottenPaths.length > 0) this.#area.delete(forgottenPaths).catch(() => {});
  }
}
