import { makeAutoObservable } from "mobx";

/** The page of the path that is in view. Its markers stand beside the tab bar, far from the pages themselves. */
class PathPages {
  readonly ready = Promise.resolve();
  current = 0;
  /** Turns to a page; nothing while the path is out of view. */
  turnTo: (page: number) => void = () => {};

  constructor() {
    makeAutoObservable(this, { ready: false, turnTo: false }, { autoBind: true });
  }

  show(page: number) {
    this.current = page;
  }

  close() {}
}

export const pathPages = () => new PathPages();
