/** The IndexedDB database of what learners do, as promises. Recordings have one of their own. */
export interface Sealed {
  readonly iv: Uint8Array<ArrayBuffer>;
  readonly bytes: ArrayBuffer;
}

/**
 * These stores and no others: what needs one more gets a database of its own. On iPhones a page that was left while it
 * stored something may hold the database open until the browser is closed, and a higher version would wait for that.
 */
const STORES = ["blocks", "keys", "outboxes", "writes"] as const;
type StoreName = (typeof STORES)[number];

const NAME = "vexilo";

export const answer = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.addEventListener("success", () => resolve(request.result));
    request.addEventListener("error", () => reject(request.error ?? new Error("The phone's storage failed")));
  });

/**
 * Opens a database when it is first needed, in whatever version it is there, and again after the browser has closed it:
 * phones do so while the app sleeps, when they clear storage, or for a newer version of the app.
 */
export function opener(name: string, make: (database: IDBDatabase) => void, disk?: IDBFactory) {
  let opening: Promise<IDBDatabase> | undefined;
  const forget = () => (opening = undefined);
  const open = async () => {
    const request = (disk ?? indexedDB).open(name);
    request.addEventListener("upgradeneeded", () => make(request.result));
    const database = await answer(request);
    database.addEventListener("close", forget);
    database.addEventListener("versionchange", () => {
      database.close();
      forget();
    });
    return database;
  };
  return () => {
    if (!opening) (opening = open()).catch(forget);
    return opening;
  };
}

export class PhoneDatabase {
  readonly #open: () => Promise<IDBDatabase>;
  #last: Promise<unknown> = Promise.resolve();

  constructor(disk?: IDBFactory) {
    const make = (database: IDBDatabase) => STORES.forEach((name) => database.createObjectStore(name));
    this.#open = opener(NAME, make, disk);
  }

  /**
   * Runs `work` in one transaction and resolves when its changes lie on the disk. `work` may wait only for
   * answers of its store: the transaction ends as soon as it waits for anything else. It finds `others` by
   * `store.transaction`.
   */
  run<T>(
    name: StoreName,
    mode: "readonly" | "readwrite",
    work: (store: IDBObjectStore) => Promise<T>,
    durability: IDBTransactionDurability = "relaxed",
    others: readonly StoreName[] = [],
  ): Promise<T> {
    // One after the other: when a page is left, Safari may still start one of those that waited. Nobody would end it,
    // and all later pages would wait for it.
    const turn = this.#last.then(async () => {
      const database = await this.#open();
      const transaction = database.transaction([name, ...others], mode, { durability });
      const finished = new Promise<void>((resolve, reject) => {
        transaction.addEventListener("complete", () => resolve());
        transaction.addEventListener("abort", () =>
          reject(transaction.error ?? new Error("Nothing was stored")),
        );
      });
      finished.catch(() => {});
      const result = await work(transaction.objectStore(name));
      await finished;
      return result;
    });
    this.#last = turn.catch(() => {});
    return turn;
  }
}
