import { applyWrite, sameValue } from "../../cloud/apply.ts";
import type { Data, NewWrite, Query, Write } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { Argument, ActionName, FunctionName, Reply } from "../../cloud/functions.ts";
import { arranged, matches } from "../../cloud/match.ts";
import { askAgain } from "../asking.ts";
import type { Cloud, Delivery, Follower, SeenDocuments } from "../cloud/cloud.ts";

export type Answers = {
  [Name in FunctionName]?: (argument: Argument<Name>) => Reply<Name> | Promise<Reply<Name>>;
};

/** Looks again, at all documents or at these. */
type Look = (changed?: ReadonlySet<string>) => void;

/** A cloud that lives in memory and answers at once: for tests, and for screens built before their server. */
export class MemoryCloud implements Cloud {
  readonly documents = new Map<string, Data>();
  /** What functions answer. */
  readonly answers: Answers;
  /** All writes, in order. */
  readonly written: Write[] = [];
  online = true;
  /** A line that has just come back tells of one document after the other. */
  isCurrent: Cloud["isCurrent"] = () => true;
  readonly waiting = 0;
  readonly unsent = 0;
  /** Set it to have the next writes refused. */
  refusal: CloudError | null = null;

  /** A line that has only begun to bring something: what it says nothing about, not even that there is nothing. */
  keepsBack: (path: string) => boolean = () => false;

  #reachable = true;
  readonly #now: () => number;
  readonly #noticed = new Set<(notice: Data) => void>();
  readonly #looks = new Set<Look>();

  constructor(documents: Readonly<Record<string, Data>> = {}, answers: Answers = {}, now = Date.now) {
    for (const [path, data] of Object.entries(documents)) this.documents.set(path, data);
    this.answers = { hasLanguageModel: () => false, ...answers };
    this.#now = now;
  }

  now() {
    return this.#now();
  }

  /** False: a new phone in a tunnel, which knows nothing of the cloud. */
  set reachable(reachable: boolean) {
    this.#reachable = reachable;
    this.online = reachable;
    this.#lookAll();
    if (reachable) askAgain();
  }

  async read(path: string) {
    await this.#told(path);
    this.#mustKnow();
    return this.documents.get(path) ?? null;
  }

  async find(query: Query) {
    await this.#told(query.collection);
    this.#mustKnow();
    return this.#found(query);
  }

  follow(path: string, follower: Follower<{ data: Data | null; fromServer: boolean }>) {
    let seen: Data | null | undefined;
    return this.#look(path, (changed) => {
      if (changed?.has(path) === false) return;
      const data = this.documents.get(path) ?? null;
      if (data === seen) return;
      seen = data;
      follower.changed({ data, fromServer: this.online });
    });
  }

  followAll(query: Query, follower: Follower<SeenDocuments>) {
    let shownDocuments: Map<string, Data> | undefined;
    return this.#look(query.collection, (changedPaths) => {
      const isWhole =
        !shownDocuments || !changedPaths || query.limit !== undefined || query.order !== undefined;
      const matching = isWhole
        ? this.#found(query)
        : [...changedPaths].flatMap((path) => {
            const data = this.documents.get(path);
            return data && matches(query, path, data) ? [{ path, data }] : [];
          });
      const paths = new Set(matching.map(({ path }) => path));
      const checkedPaths = isWhole ? [...(shownDocuments?.keys() ?? [])] : [...changedPaths];
      const removed = checkedPaths.filter((path) => shownDocuments?.has(path) && !paths.has(path));
      const added = matching.filter(({ path }) => !shownDocuments?.has(path));
      const modified = matching.filter(
        ({ path, data }) => shownDocuments?.has(path) && shownDocuments.get(path) !== data,
      );
      if (shownDocuments && added.length + modified.length + removed.length === 0) return;
      const documents = isWhole ? new Map<string, Data>() : shownDocuments!;
      for (const { path, data } of matching) documents.set(path, data);
      for (const path of removed) documents.delete(path);
      shownDocuments = documents;
      follower.changed({ documents, added, modified, removed, known: true, fromServer: this.online });
    });
  }

  write(...writes: NewWrite[]): Delivery {
    const kept = Promise.resolve();
    if (this.refusal) {
      const delivered = Promise.reject(this.refusal);
      delivered.catch(() => {});
      return { kept, delivered, cancel: () => {} };
    }
    const now = this.now();
    const changed = new Set(writes.map(({ path }) => path));
    for (const newWrite of writes) {
      const write: Write = { at: now, ...newWrite };
      const old = this.documents.get(write.path) ?? null;
      const data = applyWrite(old, write, now);
      this.written.push(write);
      if (!data) this.documents.delete(write.path);
      else if (!sameValue(data, old ?? undefined)) this.documents.set(write.path, data);
    }
    this.#lookAll(changed);
    return { kept, delivered: kept, cancel: () => {} };
  }

  /** Offline it waits until it is taken back. */
  act<Name extends ActionName>(name: Name, argument: Argument<Name>): Delivery<Reply<Name>> {
    let cancel = () => {};
    const cancelled = new Promise<never>((_, reject) => (cancel = () => reject(new CloudError("cancelled"))));
    const delivered = this.online ? this.call(name, argument) : cancelled;
    delivered.catch(() => {});
    return { kept: Promise.resolve(), delivered, cancel };
  }

  async call<Name extends FunctionName>(name: Name, argument: Argument<Name>): Promise<Reply<Name>> {
    const answer = this.answers[name];
    if (!answer || !this.online) throw new CloudError("unavailable", `No answer for "${name}"`);
    return answer(argument);
  }

  notices(noticed: (notice: Data) => void) {
    this.#noticed.add(noticed);
    return () => void this.#noticed.delete(noticed);
  }

  /** As if the server had sent it. */
  notice(notice: Data) {
    for (const noticed of this.#noticed) noticed(notice);
  }

  hurry() {}
  view() {}

  async flush() {}

  async close() {
    this.#looks.clear();
  }

  #told(path: string) {
    return this.keepsBack(path) ? new Promise(() => {}) : undefined;
  }

  #mustKnow() {
    if (!this.#reachable) throw new CloudError("unavailable");
  }

  #lookAll(changed?: ReadonlySet<string>) {
    for (const look of this.#looks) look(changed);
  }

  #found(query: Query) {
    const found = [...this.documents].map(([path, data]) => ({ path, data }));
    return arranged(
      query,
      found.filter(({ path, data }) => matches(query, path, data)),
    );
  }

  /** Followers hear the state soon, never inside the call that starts them. */
  #look(path: string, look: Look) {
    let ended = false;
    let hasMissed = false;
    const guarded: Look = (changed) => {
      if (ended) return;
      const isSilent = !this.#reachable || this.keepsBack(path);
      if (!isSilent) look(hasMissed ? undefined : changed);
      hasMissed = isSilent;
    };
    this.#looks.add(guarded);
    queueMicrotask(() => guarded());
    return () => {
      ended = true;
      this.#looks.delete(guarded);
    };
  }
}
