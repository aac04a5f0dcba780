import { applyWrite, sameValue } from "../../cloud/apply.ts";
import type { Data, Query, Write } from "../../cloud/documents.ts";
import { matches } from "../../cloud/match.ts";
import { collectionOf } from "../../rules/records/address.ts";
import type { CopiedDocument } from "../../storage/phone.ts";

/**
 * A cache of the documents that this phone has seen, and over them the writes that are still on their way. What is
 * shown is always both together.
 */
export class PhoneCopy {
  readonly #collections = new Map<string, Map<string, Data>>();
  readonly #unsent = new Map<string, Write[]>();
  /** Paths that wait to be saved. Null: only one tab writes the copy, the others would spoil it. */
  readonly #unsavedPaths: Set<string> | null;
  #saving = Promise.resolve();

  constructor(documents: ReadonlyMap<string, Data>, isKept: boolean) {
    for (const [path, data] of documents) this.#collection(path).set(path, data);
    this.#unsavedPaths = isKept ? new Set() : null;
  }

  /** Is this the tab that writes the copy? */
  get isKept() {
    return this.#unsavedPaths !== null;
  }

  /** As the server last told it. */
  told(path: string): Data | undefined {
    return this.#collections.get(collectionOf(path))?.get(path);
  }

  heard(path: string, data: Data | null) {
    if (sameValue(data ?? undefined, this.told(path))) return;
    if (data) this.#collection(path).set(path, data);
    else this.#collections.get(collectionOf(path))?.delete(path);
    this.#unsavedPaths?.add(path);
  }

  toldMatches(target: string | Query): string[] {
    if (typeof target === "string") return this.told(target) ? [target] : [];
    const collection = this.#collections.get(target.collection) ?? new Map<string, Data>();
    return [...collection].flatMap(([path, data]) => (matches(target, path, data) ? [path] : []));
  }

  /** All paths of a collection that could show a document. */
  paths(collection: string): Set<string> {
    const unsent = [...this.#unsent.keys()].filter((path) => collectionOf(path) === collection);
    return new Set([...(this.#collections.get(collection)?.keys() ?? []), ...unsent]);
  }

  /** As the learner shall see it. */
  shown(path: string): Data | null {
    return this.withUnsent(path, this.told(path) ?? null);
  }

  withUnsent(path: string, serverData: Data | null): Data | null {
    return (this.#unsent.get(path) ?? []).reduce((data, write) => after(data, write), serverData);
  }

  /** Is there a write on its way that says what the whole document is? */
  isDecided(path: string) {
    return (this.#unsent.get(path) ?? []).some((write) => write.do === "set" || write.do === "delete");
  }

  addUnsent(writes: readonly Write[]) {
    for (const write of writes)
      this.#unsent.set(write.path, [...(this.#unsent.get(write.path) ?? []), write]);
  }

  removeUnsent(writes: readonly Write[]) {
    for (const write of writes) {
      const others = (this.#unsent.get(write.path) ?? []).filter((other) => other !== write);
      if (others.length > 0) this.#unsent.set(write.path, others);
      else this.#unsent.delete(write.path);
    }
  }

  /**
   * Hands what has changed to `store`, which also hears that nothing has. Waits for a save that is under way: afterwards
   * everything told so far lies on the phone.
   */
  save(store: (changed: readonly CopiedDocument[]) => Promise<void>): Promise<void> {
    return (this.#saving = this.#saving.catch(() => {}).then(() => this.#save(store)));
  }

  async #save(store: (changed: readonly CopiedDocument[]) => Promise<void>) {
    const changedDocuments = [...(this.#unsavedPaths ?? [])].map((path) => [path, this.told(path)] as const);
    this.#unsavedPaths?.clear();
    try {
      await store(changedDocuments);
    } catch (error) {
      for (const [path] of changedDocuments) this.#unsavedPaths?.add(path);
      throw error;
    }
  }

  #collection(path: string) {
    const name = collectionOf(path);
    const collection = this.#collections.get(name) ?? new Map<string, Data>();
    this.#collections.set(name, collection);
    return collection;
  }
}

/** An "update" of a document that this phone doesn't know shows nothing until the server has answered. */
export const after = (data: Data | null, write: Write) =>
  write.do === "update" && !data ? null : applyWrite(data, write, write.at);
