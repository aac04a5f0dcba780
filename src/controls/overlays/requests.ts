/**
 * What code anywhere asks to be shown: dialogs, notices, tours. They wait here until the place that shows them is
 * there; it loads after the first paint.
 */
export class Requests<Request> {
  #waiting: Request[] = [];
  #show: ((request: Request) => void) | undefined;

  add(request: Request) {
    if (this.#show) this.#show(request);
    else this.#waiting.push(request);
  }

  /** Returns how to stop. */
  serve(show: (request: Request) => void) {
    this.#show = show;
    for (const request of this.#waiting.splice(0)) show(request);
    return () => {
      if (this.#show === show) this.#show = undefined;
    };
  }
}
