import type { Action } from "../cloud/protocol.ts";
import { groupBy } from "../rules/lists.ts";
import { AREAS, type AreaName } from "./areas.ts";
import { importKey, seal, unseal } from "./cipher.ts";
import { answer, PhoneDatabase, type Sealed } from "./database.ts";

type Entry = readonly [key: string, value: unknown];

interface Block extends Sealed {
  /** Rises with each change, so that two tabs can't overwrite each other's entries. */
  readonly version: number;
}

/** A queue of actions that no server has confirmed yet. Each open tab has one of its own. */
export interface StoredOutbox {
  readonly name: string;
  readonly uid: string;
  /** The number of its next action. */
  readonly next: number;
  /** How many it still holds. */
  readonly waiting: number;
}

const numberOf = (text: string, blocks: number) => {
  let hash = 2166136261;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 16777619);
  return (hash >>> 0) % blocks;
};

const rangeOf = (...start: string[]) => IDBKeyRange.bound(start, [...start, []]);

/**
 * What the worker does for the page: areas and outboxes in IndexedDB, encrypted with the learner's key.
 * Every method takes and gives plain data, since it travels between threads.
 */
export class DeviceStore {
  readonly #database: PhoneDatabase;
  readonly #keys = new Map<string, CryptoKey>();
  /** Changes of one area wait for each other; other tabs are held off by the versions of its blocks. */
  readonly #changing = new Map<string, Promise<unknown>>();

  constructor(disk?: IDBFactory) {
    this.#database = new PhoneDatabase(disk);
  }

  /** Can this person's things be opened here, also without a connection? */
  async hasKey(uid: string): Promise<boolean> {
    if (this.#keys.has(uid)) return true;
    const key = await this.#database.run("keys", "readonly", (keys) => answer<unknown>(keys.get(uid)));
    if (!(key instanceof CryptoKey)) return false;
    this.#keys.set(uid, key);
    return true;
  }

  async keepKey(uid: string, bytes: readonly number[]): Promise<void> {
    const key = await importKey(new Uint8Array(bytes));
    this.#keys.set(uid, key);
    await this.#database.run("keys", "readwrite", (keys) => answer(keys.put(key, uid)), "strict");
  }

  /**
   * What signing out leaves behind: writes that never reached the server and unfinished work, both sealed.
   * Only the same person, signed in again, gets the key to them.
   */
  async forget(uid: string): Promise<void> {
    this.#keys.delete(uid);
    await this.#database.run("keys", "readwrite", (keys) => answer(keys.delete(uid)), "strict");
    await this.#database.run("blocks", "readwrite", async (blocks) => {
      const leaving = Object.values(AREAS).filter((area) => !area.outlastsSignOut);
      await Promise.all(leaving.map(({ code }) => answer(blocks.delete(rangeOf(uid, code)))));
    });
  }

  async get(uid: string, area: AreaName, key: string): Promise<unknown> {
    const { code, blocks } = AREAS[area];
    const entries = await this.#read(uid, [uid, code, numberOf(key, blocks)]);
    return entries.find(([name]) => name === key)?.[1];
  }

  async all(uid: string, area: AreaName): Promise<Entry[]> {
    const range = rangeOf(uid, AREAS[area].code);
    const blocks = await this.#database.run("blocks", "readonly", (store) =>
      answer<Block[]>(store.getAll(range)),
    );
    return (await Promise.all(blocks.map((block) => this.#open(uid, block)))).flat();
  }

  /**
   * An entry without a value goes. `actions` leave their outbox in the same moment: all of it happens, or nothing does.
   */
  async change(
    uid: string,
    area: AreaName,
    entries: readonly Entry[],
    outbox = "",
    actions: readonly number[] = [],
  ): Promise<void> {
    const { code, blocks } = AREAS[area];
    const byBlock = groupBy(entries, ([key]) => numberOf(key, blocks));
    const changes = [...byBlock].map(([number, changed]) => ({ key: [uid, code, number], changed }));
    const leaving = actions.map((number) => [outbox, number]);
    await this.#inTurn(`${uid}/${code}`, () => this.#changeBlocks(uid, changes, leaving));
  }

  async clear(uid: string, area: AreaName): Promise<void> {
    const range = rangeOf(uid, AREAS[area].code);
    await this.#database.run("blocks", "readwrite", (blocks) => answer(blocks.delete(range)));
  }

  async outboxes(uid: string): Promise<StoredOutbox[]> {
    const allOutboxes = await this.#database.run("outboxes", "readonly", (outboxes) =>
      answer<Omit<StoredOutbox, "waiting">[]>(outboxes.getAll()),
    );
    return this.#database.run("writes", "readonly", (writes) =>
      Promise.all(
        allOutboxes
          .filter((outbox) => outbox.uid === uid)
          .map(async (outbox) => ({ ...outbox, waiting: await answer(writes.count(rangeOf(outbox.name))) })),
      ),
    );
  }

  /** Makes the outbox, or says from which number on it goes on. */
  async keepOutbox(uid: string, name: string, next: number): Promise<void> {
    await this.#database.run(
      "outboxes",
      "readwrite",
      (outboxes) => answer(outboxes.put({ uid, name, next }, name)),
      "strict",
    );
  }

  async dropOutbox(name: string): Promise<void> {
    await this.#database.run("writes", "readwrite", (writes) => answer(writes.delete(rangeOf(name))));
    await this.#database.run("outboxes", "readwrite", (outboxes) => answer(outboxes.delete(name)));
  }

  /** Oldest first; null stands for what can't be opened any more. */
  async keptActions(uid: string, outbox: string): Promise<[number: number, Action | null][]> {
    const range = rangeOf(outbox);
    const [keys, sealed] = await this.#database.run("writes", "readonly", (writes) =>
      Promise.all([answer(writes.getAllKeys(range)), answer<Sealed[]>(writes.getAll(range))]),
    );
    const key = this.#key(uid);
    return Promise.all(
      sealed.map(async (one, i) => {
        const action = (await unseal(key, one).catch(() => null)) as Action | null;
        return [(keys[i] as [string, number])[1], action] as [number, Action | null];
      }),
    );
  }

  /** Resolves when a power cut can't take it away any more. */
  async keepAction(uid: string, outbox: string, number: number, action: Action): Promise<void> {
    const sealed = await seal(this.#key(uid), action);
    const key = [outbox, number];
    await this.#database.run("writes", "readwrite", (store) => answer(store.put(sealed, key)), "strict");
  }

  #key(uid: string): CryptoKey {
    const key = this.#keys.get(uid);
    if (!key) throw new Error("This person's things are locked");
    return key;
  }

  async #open(uid: string, block: Block | undefined): Promise<Entry[]> {
    // A block that can't be opened costs its own entries only; the cloud has them too.
    return block
      ? unseal(this.#key(uid), block).then(
          (entries) => entries as Entry[],
          () => [],
        )
      : [];
  }

  async #read(uid: string, key: IDBValidKey): Promise<Entry[]> {
    const block = await this.#database.run("blocks", "readonly", (blocks) =>
      answer<Block | undefined>(blocks.get(key)),
    );
    return this.#open(uid, block);
  }

  async #changeBlocks(
    uid: string,
    changes: readonly { readonly key: IDBValidKey; readonly changed: readonly Entry[] }[],
    leaving: readonly IDBValidKey[],
  ): Promise<void> {
    const readBlocks = (blocks: IDBObjectStore) =>
      Promise.all(changes.map(({ key }) => answer<Block | undefined>(blocks.get(key))));
    for (;;) {
      const oldBlocks = await this.#database.run("blocks", "readonly", readBlocks);
      const newBlocks = await Promise.all(
        changes.map(async ({ changed }, i): Promise<Block> => {
          const entries = new Map(await this.#open(uid, oldBlocks[i]));
          for (const [key, value] of changed) {
            if (value === undefined) entries.delete(key);
            else entries.set(key, value);
          }
          return { ...(await seal(this.#key(uid), [...entries])), version: (oldBlocks[i]?.version ?? 0) + 1 };
        }),
      );
      const write = async (blocks: IDBObjectStore) => {
        const now = await readBlocks(blocks);
        if (now.some((block, i) => block?.version !== oldBlocks[i]?.version)) return false;
        const writes = blocks.transaction.objectStore("writes");
        await Promise.all([
          ...newBlocks.map((block, i) => answer(blocks.put(block, changes[i]!.key))),
          ...leaving.map((key) => answer(writes.delete(key))),
        ]);
        return true;
      };
      if (await this.#database.run("blocks", "readwrite", write, "relaxed", ["writes"])) return;
    }
  }

  async #inTurn(name: string, work: () => Promise<void>): Promise<void> {
    const turn = (this.#changing.get(name) ?? Promise.resolve()).then(work);
    const settled = turn.catch(() => {});
    this.#changing.set(name, settled);
    await turn.finally(() => this.#changing.get(name) === settled && this.#changing.delete(name));
  }
}
