/** A page of Playwright, or one in another engine. */
export interface Screen {
  evaluate<Result, Given>(look: (given: Given) => Result, given: Given): Promise<Result>;
}

/** Opens a place in the running app, as a tapped notice does. */
export const followNotice = (page: Screen, address: string) =>
  page.evaluate((open) => {
    navigator.serviceWorker.dispatchEvent(new MessageEvent("message", { data: { open } }));
  }, address);
