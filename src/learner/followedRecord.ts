import { makeObservable, observableRef, runInAction } from "mobx";
import type { Change, Data } from "../cloud/documents.ts";
import type { RecordKind } from "../rules/records/record.ts";
import type { Delivery } from "./cloud/cloud.ts";
import { type Known, KnowledgeOfStore } from "./knowledge.ts";
import type { LearnerStore, Surroundings } from "./surroundings.ts";

export type Places = ReturnType<RecordKind<object>["places"]>;

/**
 * Fields that a merging write replaces whole, with the marks that every document of a person carries. Of the lists in
 * `before` it sets only the places that differ.
 */
export const stamped = (uid: string, fields: Data, before: Places = {}): Change[] => [
  ...Object.entries(fields).map(([field, value]): Change => {
    if (value === null) return [[field], "delete"];
    const list = before[field];
    return list ? [[field], "places", value as typeof list, list] : [[field], "set", value];
  }),
  [["user_id"], "set", uid],
  [["updated"], "now"],
];

/** One record in a document of the cloud, followed as long as the learner is here. */
export class FollowedRecord<T extends object> implements LearnerStore {
  value: Known<T> = undefined;

  protected readonly path: string;
  readonly #kind: RecordKind<T, never>;
  protected readonly surroundings: Surroundings;
  readonly #knowledge = new KnowledgeOfStore();
  readonly #unfollow: () => void;

  constructor(surroundings: Surroundings, path: string, kind: RecordKind<T, never>) {
    this.path = path;
    this.surroundings = surroundings;
    this.#kind = kind;
    makeObservable(this, { value: observableRef });
    this.#unfollow = surroundings.cloud.follow(path, {
      changed: ({ data, fromServer }) => {
        runInAction(() => this.take(data ?? {}, fromServer));
        this.#knowledge.known();
      },
      failed: (error) => surroundings.reportError(`follow ${kind.name}`, error),
    });
  }

  get knowledge() {
    return this.#knowledge.state;
  }

  get ready() {
    return this.#knowledge.ready;
  }

  /** Sends only what changed: whatever else the document holds stays as it is, known here or not. */
  change(changes: Partial<T>): Delivery | null {
    const before = this.value;
    const fields =
      before && this.knowledge === "known"
        ? this.#kind.changes(before, { ...before, ...changes })
        : this.#named(changes);
    if (before) runInAction(() => (this.value = { ...before, ...changes }));
    if (Object.keys(fields).length === 0) return null;
    return this.send(fields, before ? this.#kind.places(before) : {});
  }

  close() {
    this.#unfollow();
    this.#knowledge.end();
  }

  protected take(data: Data, _fromServer: boolean) {
    const { reportError } = this.surroundings;
    this.value = this.#kind.fromCloud(data, (fault) => reportError(`read ${this.#kind.name}`, fault));
  }

  /** Nobody knows what they were: what equals a default may be a change, too. */
  #named(changes: Partial<T>): Data {
    const fields = this.#kind.part(changes);
    const names = (Object.keys(changes) as (keyof T & string)[]).map(this.#kind.nameOf);
    return Object.fromEntries(names.map((name) => [name, fields[name] ?? null]));
  }

  protected send(fields: Data, before: Places): Delivery {
    const { cloud, uid } = this.surroundings;
    return cloud.write({ do: "merge", path: this.path, changes: stamped(uid, fields, before) });
  }
}

/** What somebody chose. As long as nobody knows it, the app goes by the defaults, which are no answer. */
export class FollowedChoices<T extends object> extends FollowedRecord<T> {
  declare value: T;

  constructor(surroundings: Surroundings, path: string, kind: RecordKind<T, never>) {
    super(surroundings, path, kind);
    this.value = kind.fromCloud({});
  }
}
