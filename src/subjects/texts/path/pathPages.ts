import { makeAutoObservable } from "mobx";

/** In pixels. */
const NEAR = 50;

/** The page of the path that is in view. Its markers stand beside the tab bar, far from the pages themselves. */
class PathPages {
  readonly ready = Promise.resolve();
  current = 0;
  /** It is scrolled to its end, or has nothing to scroll. */
  isAtEnd = false;
  /** Turns to a page; nothing while the path is out of view. */
  turnTo: (page: number) => void = () => {};

  constructor() {
    makeAutoObservable(this, { ready: false, turnTo: false }, { autoBind: true });
  }

  show(page: number) {
    this.current = page;
  }

  look(page: Element | undefined) {
    if (page) this.isAtEnd = page.scrollHeight - page.clientHeight - page.scrollTop <= NEAR;
  }

  close() {}
}

export const pathPages = () => new PathPages();
