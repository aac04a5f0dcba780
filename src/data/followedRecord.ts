import { makeObservable, observable, observableRef, runInAction } from "mobx";
import type { Change, Data } from "../cloud/documents.ts";
import type { RecordKind } from "../content/record.ts";
import type { Delivery } from "./cloud/cloud.ts";
import type { LearnerStore, Surroundings } from "./surroundings.ts";

/**
 * - "loading": wait a moment;
 * - "known": the phone or the server has said what there is, or that there is nothing yet;
 * - "unreachable": nobody knows; the defaults that show meanwhile are no answer. It turns to "known" by itself.
 */
export type Knowledge = "loading" | "known" | "unreachable";

/** How long a screen waits for a server that doesn't answer, before it offers a way on. */
const PATIENCE = 11_000;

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
  value: T;
  knowledge: Knowledge = "loading";
  readonly ready: Promise<void>;

  readonly path: string;
  readonly #kind: RecordKind<T, never>;
  readonly #surroundings: Surroundings;
  readonly #end: () => void;

  constructor(surroundings: Surroundings, path: string, kind: RecordKind<T, never>) {
    this.path = path;
    this.#surroundings = surroundings;
    this.#kind = kind;
    this.value = kind.fromCloud({}, () => {});
    makeObservable(this, { value: observableRef, knowledge: observable });

    let settled = () => {};
    this.ready = new Promise((resolve) => (settled = resolve));
    const patience = setTimeout(() => {
      runInAction(() => (this.knowledge = "unreachable"));
      settled();
    }, PATIENCE);
    const unfollow = surroundings.cloud.follow(path, {
      changed: ({ data, fromServer }) => {
        clearTimeout(patience);
        runInAction(() => {
          this.take(data ?? {}, fromServer);
          this.knowledge = "known";
        });
        settled();
      },
      failed: (error) => surroundings.reportError(`follow ${kind.name}`, error),
    });
    this.#end = () => {
      clearTimeout(patience);
      unfollow();
      settled();
    };
  }

  /** Sends only what changed: whatever else the document holds stays as it is, known here or not. */
  change(changes: Partial<T>): Delivery | null {
    const after = { ...this.value, ...changes };
    const fields = this.#kind.changes(this.value, after);
    if (Object.keys(fields).length === 0) return null;
    runInAction(() => (this.value = after));
    return this.send(fields);
  }

  close() {
    this.#end();
  }

  protected take(data: Data, _fromServer: boolean) {
    this.value = this.#kind.fromCloud(data, (fault) =>
      this.#surroundings.reportError(`read ${this.#kind.name}`, new Error(fault)),
    );
  }

  protected send(fields: Data): Delivery {
    const { cloud, uid } = this.#surroundings;
    return cloud.write({ do: "merge", path: this.path, changes: stamped(uid, fields) });
  }
}
