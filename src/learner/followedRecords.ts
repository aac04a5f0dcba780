import { computed, makeObservable, observable, runInAction } from "mobx";
import { type Change, type Data, LONG_AGO, type NewWrite, type Query } from "../cloud/documents.ts";
import type { ReportFault } from "../rules/records/kinds.ts";
import { stamped } from "./followedRecord.ts";
import { type Known, KnowledgeOfStore } from "./knowledge.ts";
import type { LearnerStore, Surroundings } from "./surroundings.ts";

interface RecordsFrom<T> {
  readonly name: string;
  readonly query: Query;
  /** Undefined for a document that makes no sense: it is reported and skipped. */
  read(data: Data, report: ReportFault, path: string): T | undefined;
  keyOf(record: T): string;
}

/**
 * Many records, each in a document of its own, followed as long as the learner is here. A screen that looks at
 * one record is drawn again only when that one changes.
 */
export class FollowedRecords<T extends object> implements LearnerStore {
  /** Those that have come so far. */
  protected readonly here = observable.map<string, T>([], { deep: false });
  protected readonly surroundings: Surroundings;
  readonly #keys = new Map<string, string>();
  readonly #knowledge = new KnowledgeOfStore();
  readonly #unfollow: () => void;

  constructor(surroundings: Surroundings, from: RecordsFrom<T>) {
    this.surroundings = surroundings;
    makeObservable(this, { all: computed, soFar: computed });
    const { cloud, reportError } = surroundings;
    const report: ReportFault = (fault) => reportError(`read ${from.name}`, fault);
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
            this.here.set(key, record);
            this.filed(key, record);
          }
          if (known) this.#knowledge.known();
          else if (added.length > 0) this.#knowledge.partCame();
        }),
      failed: (error) => reportError(`follow ${from.name}`, error),
    });
  }

  /** One record, as soon as it is here; others may still be on their way. */
  get records(): Pick<ReadonlyMap<string, T>, "get"> {
    return this.here;
  }

  get all(): Known<ReadonlyMap<string, T>> {
    return this.knowledge === "known" ? this.here : undefined;
  }

  /** What has come, where a part is better than nothing: an empty list is still an answer. */
  get soFar(): Known<ReadonlyMap<string, T>> {
    return this.here.size > 0 ? this.here : this.all;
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

  /**
   * What the learner did with one record: fields that are replaced whole, and other changes. `ifNone` stands where no
   * phone has written anything else, whether this one knows of it or not.
   */
  protected writes(path: string, fields: Data, changes: readonly Change[], ifNone: Data): NewWrite[] {
    const { uid } = this.surroundings;
    const write: NewWrite = { do: "merge", path, changes: [...stamped(uid, fields), ...changes] };
    if (Object.keys(ifNone).length === 0) return [write];
    return [{ do: "merge", path, data: { ...ifNone, user_id: uid }, at: LONG_AGO }, write];
  }

  /** Called for each record that came, changed or went. */
  protected filed(_key: string, _record: T | undefined) {}

  #remove(path: string) {
    const key = this.#keys.get(path);
    if (key === undefined) return;
    this.#keys.delete(path);
    this.here.delete(key);
    this.filed(key, undefined);
  }
}
