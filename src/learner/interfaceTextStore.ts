import { makeObservable, observableRef, runInAction } from "mobx";
import { ERROR_TAGS } from "../cloud/errorReport.ts";
import {
  INTERFACE_TEXTS,
  lookUpText,
  replacedTexts,
  textTable,
  type TextTable,
} from "../rules/interfaceTexts.ts";
import type { Learner } from "./learner.ts";
import type { LearnerStore } from "./surroundings.ts";

/** The texts behind short keys: `learner.use(interfaceTexts).lookUp("b94s")`. */
class InterfaceTexts implements LearnerStore {
  /** The texts that ship with the app are always there. */
  readonly ready = Promise.resolve();
  table: TextTable = INTERFACE_TEXTS;
  readonly close: () => void;

  constructor({ cloud, surroundings }: Learner) {
    makeObservable(this, { table: observableRef });
    this.close = cloud.follow(replacedTexts.at(), {
      changed: ({ data }) => runInAction(() => (this.table = textTable(data))),
      failed: (error) => surroundings.reportError(ERROR_TAGS.interfaceTexts, error),
    });
  }

  lookUp(key: string) {
    return lookUpText(this.table, key);
  }
}

export const interfaceTexts = (learner: Learner) => new InterfaceTexts(learner);
