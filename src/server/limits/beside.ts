import { CloudError } from "../../cloud/errors.ts";
import { MINUTE } from "../../rules/time.ts";
import { whoPays } from "./payer.ts";
import { Queues } from "./queues.ts";

/** A program or thread that runs beside the server. */
export interface SideWorker<Request> {
  /** Where it has to get ready first: that takes its time on a busy machine, and is nobody's fault. */
  readonly ready?: Promise<void>;
  ask(request: Request): void;
  stop(): void;
}

/** What it has to say. After "ended" a new one takes its place. */
export interface WorkerEvents<Answer> {
  answered(answer: Answer): void;
  failed(reason: string): void;
  ended(reason: string): void;
}

interface Waiting<Request, Answer> {
  readonly request: Request;
  readonly done: (answer: Answer) => void;
  readonly fail: (error: Error) => void;
}

const LONGEST_START = 2 * MINUTE;

interface Options {
  /** So many milliseconds one thing may take. */
  readonly patience: number;
  /** Of all people together. What is too much leaves the longest queue. */
  readonly mostWaiting?: number;
  /** So long it stays ready for the next one. */
  readonly idle?: number;
}

/**
 * A worker process or thread for what depends in time or memory on what people wrote: it is done beside the server, one
 * thing after the other, and what takes too long is ended. Started when somebody needs it, and stopped when nobody has
 * for a while.
 */
export class WorkBeside<Request, Answer> {
  readonly #start: (events: WorkerEvents<Answer>) => SideWorker<Request>;
  readonly #options: Required<Options>;
  readonly #waiting = new Queues<Waiting<Request, Answer>>();
  #current: Waiting<Request, Answer> | undefined;
  #running: SideWorker<Request> | undefined;
  #timer: NodeJS.Timeout | undefined;
  #pay = () => {};
  #isClosed = false;

  constructor(start: (events: WorkerEvents<Answer>) => SideWorker<Request>, options: Options) {
    this.#options = { mostWaiting: 2000, idle: MINUTE, ...options };
    this.#start = start;
  }

  /** Rejects when it fails or takes too long; with "unavailable" when another time may be better. */
  ask(request: Request): Promise<Answer> {
    return new Promise((done, fail) => {
      if (this.#isClosed) return fail(new CloudError("unavailable"));
      this.#waiting.add(whoPays(), { request, done, fail });
      if (this.#waiting.size > this.#options.mostWaiting)
        this.#waiting.dropLast().fail(new CloudError("unavailable"));
      if (!this.#current) this.#next();
    });
  }

  /** With the server. */
  close() {
    this.#isClosed = true;
    this.#stop();
    const unfinished = [this.#current];
    while (this.#waiting.size > 0) unfinished.push(this.#waiting.next()?.item);
    for (const one of unfinished) one?.fail(new CloudError("unavailable"));
  }

  #stop() {
    clearTimeout(this.#timer);
    this.#running?.stop();
    this.#running = undefined;
  }

  #next() {
    clearTimeout(this.#timer);
    const next = this.#waiting.next();
    this.#current = next?.item;
    const start = performance.now();
    this.#pay = () => next?.pay(performance.now() - start);
    if (!next) {
      this.#timer = setTimeout(() => this.#stop(), this.#options.idle).unref();
      return;
    }
    const running = (this.#running ??= this.#begin());
    running.ask(next.item.request);
    this.#endAfter(running.ready ? LONGEST_START : this.#options.patience);
    void running.ready?.then(() => this.#current === next.item && this.#endAfter(this.#options.patience));
  }

  #endAfter(time: number) {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.#end("It took too long."), time).unref();
  }

  #begin(): SideWorker<Request> {
    const isCurrent = () => this.#running === running;
    const running: SideWorker<Request> = this.#start({
      answered: (answer) => isCurrent() && this.#settle(({ done }) => done(answer)),
      failed: (reason) => isCurrent() && this.#settle(({ fail }) => fail(new Error(reason))),
      ended: (reason) => isCurrent() && this.#end(reason),
    });
    return running;
  }

  #end(reason: string) {
    this.#stop();
    this.#settle(({ fail }) => fail(new Error(reason)));
  }

  #settle(tell: (current: Waiting<Request, Answer>) => void) {
    const current = this.#current;
    if (!current) return;
    this.#pay();
    this.#next();
    tell(current);
  }
}
