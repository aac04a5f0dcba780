import { makeObservable, observableRef, runInAction } from "mobx";
import type { ReactNode } from "react";
import type { LearnerStore } from "../../learner/surroundings.ts";

/** The sheet that opened by itself in this visit. `Root` shows it over every page. */
class OpeningSheet implements LearnerStore {
  readonly ready = Promise.resolve();
  sheet: ReactNode = null;

  constructor() {
    makeObservable(this, { sheet: observableRef });
  }

  /** Resolves when the person has closed it. */
  show(sheet: (close: () => void) => ReactNode): Promise<void> {
    return new Promise((closed) => {
      runInAction(() => {
        this.sheet = sheet(closed);
      });
    });
  }

  close() {}
}

export const openingSheet = () => new OpeningSheet();
