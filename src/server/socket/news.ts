import type { AppListener } from "./connections.ts";

interface Changed {
  /** In characters. */
  readonly length: number;
  readonly followers: Set<AppListener>;
}

/**
 * Documents that changed and wait for a phone. Only their names: what they say is read when the phone can hear it, and so
 * told once, however often they change until then.
 */
export class News {
  /** Up to this commit the phone has heard all. */
  readonly since: number;
  upTo: number;
  /** In characters, as far as it is known. */
  length = 0;
  readonly #changed = new Map<string, Changed>();

  constructor(v: number) {
    this.since = v - 1;
    this.upTo = v;
  }

  get size() {
    return this.#changed.size;
  }

  get paths() {
    return this.#changed.keys();
  }

  followersOf = (path: string) => this.#changed.get(path)!.followers;

  add(v: number, path: string, length: number, follower: AppListener) {
    this.upTo = v;
    const before = this.#changed.get(path);
    this.length += length - (before?.length ?? 0);
    if (before?.length === length) before.followers.add(follower);
    else this.#changed.set(path, { length, followers: (before?.followers ?? new Set()).add(follower) });
  }

  remove(path: string) {
    this.length -= this.#changed.get(path)!.length;
    this.#changed.delete(path);
  }
}
