import {
  MOST_EVENTS,
  USAGE_ADDRESS,
  type SentEvent,
  type UsageEventName,
  type UsageEvents,
} from "../../cloud/usageEvents.ts";

const SENT_EVERY = 30_000;

/** Collects usage events and sends them now and then. One that gets lost is no loss. */
export class EventLog {
  #waiting: SentEvent[] = [];
  readonly #send: (body: string) => void;
  readonly #logBreadcrumb: (step: string) => void;

  constructor(
    logBreadcrumb: (step: string) => void,
    send = (body: string) => void navigator.sendBeacon(USAGE_ADDRESS, jsonBody(body)),
  ) {
    this.#logBreadcrumb = logBreadcrumb;
    this.#send = send;
  }

  log = <Name extends UsageEventName>(name: Name, details: UsageEvents[Name]) => {
    this.#logBreadcrumb([name, ...Object.values(details)].join(" "));
    if (this.#waiting.length < MOST_EVENTS) this.#waiting.push({ name, details });
  };

  /** Sends what waits, from time to time and when the person leaves. */
  start() {
    setInterval(this.flush, SENT_EVERY);
    document.addEventListener("visibilitychange", this.flush);
  }

  flush = () => {
    if (this.#waiting.length === 0 || !navigator.onLine) return;
    this.#send(JSON.stringify(this.#waiting));
    this.#waiting = [];
  };
}

const jsonBody = (body: string) => new Blob([body], { type: "application/json" });
