import type { Area } from "../../storage/phone.ts";

/** An area that forgets everything with the page. */
export class MemoryArea<Stored> implements Area<Stored> {
  readonly entries = new Map<string, Stored>();

  async get(key: string) {
    return this.entries.get(key);
  }

  async all() {
    return new Map(this.entries);
  }

  async put(entries: Iterable<readonly [string, Stored]>) {
    for (const [key, value] of entries) this.entries.set(key, value);
  }

  async delete(keys: Iterable<string>) {
    for (const key of keys) this.entries.delete(key);
  }

  async clear() {
    this.entries.clear();
  }
}
