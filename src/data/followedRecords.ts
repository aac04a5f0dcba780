import { observable, runInAction } from "mobx";
import type { Data, Query } from "../cloud/documents.ts";
import type { Report } from "../content/kinds.ts";
import { KnowledgeOfStore } from "./knowledge.ts";
import type { LearnerStore, Surroundings } from "./surroundings.ts";

interface RecordsFrom<T> {
  readonly name: string;
  readonly query: Query;
  /** Undefined for a document that makes no sense: it is reported and skipped. */
  read(data: Data, report: Report, path: string): T | undefined;
  keyOf(record: T): string;
}

/**
 * Many records, each in a document of its own, followed as long as the learner is here. A screen that looks at
 * one record is drawn again only when that one changes.
 */
export class FollowedRecords<T extends object> implements LearnerStore {
  readonly records = observable.map<string, T>([], { deep: false });

  protected readonly surroundings: Surroundings;
  readonly #keys = new Map<string, string>();
  readonly #knowledge = new KnowledgeOfStore();
  readonly #unfollow: () => void;

  constructor(surroundings: Surroundings, from: RecordsFrom<T>) {
    this.surroundings = surroundings;
    const { cloud, reportError } = surroundings;
    const report: Report = (fault) => reportError(`read ${from.name}`, fault);
    this.#unfollow = cloud.followAll(from.query, {
      changed: ({ added, modified, removed, known }) =>
        runInAction(() => {
          for (const path of removed) this.#remove(path);
          for (const { path, data } of [...added, ...modified]) {
            const record = from.read(data, report, path);
            if (!record) {
              this.#remove(path);
              continue;
            }
            const key = from.keyOf(record);
            this.#keys.set(path, key);
            this.records.set(key, record);
            this.filed(key, record);
          }
          if (known) this.#knowledge.known();
        }),
      failed: (error) => reportError(`follow ${from.name}`, error),
    });
  }

  get knowledge() {
    return this.#knowledge.state;
  }

  get ready() {
    return this.#knowledge.ready;
  }

  close() {
    this.#unfollow();
    this.#knowledge.end();
  }

  /** Called for each record that came, changed or went. */
  protected filed(_key: string, _record: T | undefined) {}

  #remove(path: string) {
    const key = this.#keys.get(path);
    if (key === undefined) return;
    this.#keys.delete(path);
    this.records.delete(key);
    this.filed(key, undefined);
  }
}
