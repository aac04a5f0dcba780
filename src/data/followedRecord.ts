import { makeObservable, observableRef, runInAction } from "mobx";
import type { Change, Data } from "../cloud/documents.ts";
import type { RecordKind } from "../content/record.ts";
import type { Delivery } from "./cloud/cloud.ts";
import { KnowledgeOfStore } from "./knowledge.ts";
import type { LearnerStore, Surroundings } from "./surroundings.ts";

/** Fields that a merging write replaces whole, with the marks that every document of a person carries. */
export const stamped = (uid: string, fields: Data): Change[] => [
  ...Object.entries(fields).map(([field, value]): Change =>
    value === null ? [[field], "delete"] : [[field], "set", value],
  ),
  [["user_id"], "set", uid],
  [["updated"], "now"],
];

/** One record in a document of the cloud, followed as long as the learner is here. */
export class FollowedRecord<T extends object> implements LearnerStore {
  /** The defaults as long as `knowledge` is not "known": then they are no answer. */
  value: T;

  protected readonly path: string;
  readonly #kind: RecordKind<T, never>;
  protected readonly surroundings: Surroundings;
  readonly #knowledge = new KnowledgeOfStore();
  readonly #unfollow: () => void;

  constructor(surroundings: Surroundings, path: string, kind: RecordKind<T, never>) {
    this.path = path;
    this.surroundings = surroundings;
    this.#kind = kind;
    this.value = kind.fromCloud({});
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
    const after = { ...this.value, ...changes };
    const fields = this.#kind.changes(this.value, after);
    runInAction(() => (this.value = after));
    return Object.keys(fields).length > 0 ? this.send(fields) : null;
  }

  close() {
    this.#unfollow();
    this.#knowledge.end();
  }

  protected take(data: Data, _fromServer: boolean) {
    const { reportError } = this.surroundings;
    this.value = this.#kind.fromCloud(data, (fault) => reportError(`read ${this.#kind.name}`, fault));
  }

  protected send(fields: Data): Delivery {
    const { cloud, uid } = this.surroundings;
    return cloud.write({ do: "merge", path: this.path, changes: stamped(uid, fields) });
  }
}
