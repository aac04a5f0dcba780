import type { Data } from "../cloud/documents.ts";
import type { Action } from "../cloud/protocol.ts";
import { AREAS, type AreaContents, type AreaGroup, type AreaName } from "./areas.ts";
import { DeviceStore, type StoredOutbox } from "./deviceStore.ts";
import { remote } from "./remote.ts";

/**
 * What stays on the phone. Areas are named in one table; a worker behind them encrypts what belongs to a
 * learner and writes it to IndexedDB in blocks.
 */
export interface Area<Stored> {
  get(key: string): Promise<Stored | undefined>;
  all(): Promise<Map<string, Stored>>;
  put(entries: Iterable<readonly [key: string, value: Stored]>): Promise<void>;
  delete(keys: Iterable<string>): Promise<void>;
  clear(): Promise<void>;
}

/** Without data: there is no such document any more. */
export type CopiedDocument = readonly [path: string, data: Data | undefined];

/** The outboxes of one person on this phone. */
export interface OutboxShelf {
  all(): Promise<StoredOutbox[]>;
  /** Makes the outbox, or says from which number on it goes on. */
  keep(outbox: string, next: number): Promise<void>;
  drop(outbox: string): Promise<void>;
  /** Oldest first; null stands for what can't be opened any more. */
  actions(outbox: string): Promise<[number: number, Action | null][]>;
  add(outbox: string, number: number, action: Action): Promise<void>;
  /** Takes actions off the phone, and in the same moment lays into its copy of the cloud what they changed. */
  remove(outbox: string, numbers: readonly number[], copied?: readonly CopiedDocument[]): Promise<void>;
}

type Channels = Readonly<Record<AreaGroup, Pick<DeviceStore, keyof DeviceStore>>>;

/** The storage of this phone: `await phone.keepKey(uid, key)`, then areas of that person. */
export class Phone {
  readonly #lines: Channels;

  constructor(channels: Channels) {
    this.#lines = channels;
  }

  /** Can this person's things be opened here, also without a connection? */
  hasKey(uid: string): Promise<boolean> {
    return this.#lines.person.hasKey(uid);
  }

  keepKey(uid: string, key: readonly number[]): Promise<void> {
    return this.#lines.person.keepKey(uid, key);
  }

  /** Signing out: takes the key and all that the cloud has too. Unsent writes stay behind, sealed. */
  forget(uid: string): Promise<void> {
    return this.#lines.person.forget(uid);
  }

  area<Name extends AreaName>(uid: string, name: Name): Area<AreaContents[Name]> {
    type Stored = AreaContents[Name];
    const store = this.#lines[AREAS[name].group];
    return {
      get: async (key) => (await store.get(uid, name, key)) as Stored | undefined,
      all: async () => new Map((await store.all(uid, name)) as [string, Stored][]),
      put: (entries) => store.change(uid, name, [...entries]),
      delete: (keys) =>
        store.change(
          uid,
          name,
          [...keys].map((key) => [key, undefined]),
        ),
      clear: () => store.clear(uid, name),
    };
  }

  outboxes(uid: string): OutboxShelf {
    const store = this.#lines.cloud;
    return {
      all: () => store.outboxes(uid),
      keep: (outbox, next) => store.keepOutbox(uid, outbox, next),
      drop: (outbox) => store.dropOutbox(outbox),
      actions: (outbox) => store.keptActions(uid, outbox),
      add: (outbox, number, action) => store.keepAction(uid, outbox, number, action),
      remove: (outbox, numbers, documents = []) => store.change(uid, "documents", documents, outbox, numbers),
    };
  }
}

/** Storage without a thread of its own: for tests, and where a browser refuses the worker. */
export function phoneInPage(store = new DeviceStore()): Phone {
  return new Phone({ person: store, texts: store, cloud: store });
}

export function openPhone(): Promise<Phone> {
  const worker = new Worker(new URL("./device.worker.ts", import.meta.url), { type: "module" });
  const channel = () => {
    const { port1, port2 } = new MessageChannel();
    worker.postMessage(port2, [port2]);
    return remote<DeviceStore>(port1);
  };
  // Safari keeps a page that was left as it stood, and its thread amid what it was storing: the next page would wait
  // for that for ever. So the thread ends with its page, and whoever goes back to that gets a fresh one.
  window.addEventListener("pagehide", () => worker.terminate());
  window.addEventListener("pageshow", ({ persisted }) => persisted && location.reload());
  return new Promise((resolve) => {
    worker.addEventListener(
      "message",
      () => resolve(new Phone({ person: channel(), texts: channel(), cloud: channel() })),
      { once: true },
    );
    worker.addEventListener("error", () => resolve(phoneInPage()), { once: true });
  });
}
