import { AccountError } from "../cloud/accounts.ts";
import { isCloudError } from "../cloud/errors.ts";
import { LARGEST_REPORT, REPORTS_ADDRESS, withoutSecrets, type Report } from "../cloud/reports.ts";

const STEPS_KEPT = 50;
/** A fault in a loop must not keep the phone busy with telling of it. */
const MOST_REPORTS = 50;

const isNetworkTrouble = (error: unknown) =>
  isCloudError(error, "unavailable") ||
  isCloudError(error, "deadline-exceeded") ||
  (error instanceof AccountError && error.code === "network-request-failed") ||
  (error instanceof DOMException && error.name === "AbortError") ||
  (error instanceof TypeError && /fetch|network|load failed/i.test(error.message));

async function toServer(report: Report) {
  await fetch(REPORTS_ADDRESS, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify(report),
    // So that the last words of a closing page arrive.
    keepalive: true,
  });
}

/** Tells the people behind the app what went wrong, with the steps that led there. Never throws, never waits. */
export class Reporter {
  readonly #send: (report: Report) => Promise<void>;
  readonly #steps: string[] = [];
  #sent = 0;

  constructor(send = toServer) {
    this.#send = send;
  }

  /** The tag is a short word that stands at one place of the code only. Lost connections are no fault. */
  reportError = (tag: string, error: unknown) => {
    if (isNetworkTrouble(error)) return;
    const { name, message, stack } = error instanceof Error ? error : new Error(String(error));
    this.#report({ kind: "error", tag, text: `${name}: ${message}`, ...(stack && { stack }) });
  };

  reportMessage = (tag: string, text: string) => this.#report({ kind: "message", tag, text });

  /** Remembers a step, to go along with the next report. `detail` is an id or a number, never a text of a person. */
  logBreadcrumb = (tag: string, detail: string | number = "") => {
    this.#steps.push(`[${tag}] ${detail}`.trim());
    if (this.#steps.length > STEPS_KEPT) this.#steps.shift();
  };

  #report(report: Report) {
    if (this.#sent++ >= MOST_REPORTS) return;
    const clean: Report = {
      ...report,
      text: withoutSecrets(report.text).slice(0, 1000),
      ...(report.stack && { stack: withoutSecrets(report.stack).slice(0, 4000) }),
      steps: [...this.#steps],
      page: globalThis.location?.pathname ?? "",
    };
    if (JSON.stringify(clean).length > LARGEST_REPORT) return;
    this.#send(clean).catch(() => {});
  }
}
