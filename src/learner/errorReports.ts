import { AccountError } from "../cloud/account.ts";
import { LARGEST_REPORT, type ErrorReport, REPORTS_ADDRESS, withoutSecrets } from "../cloud/errorReport.ts";
import { isOutOfReach } from "../cloud/errors.ts";
import { APP_VERSION } from "../rules/version.ts";

const STEPS_KEPT = 30;
const LONGEST_TEXT = 2000;
const LONGEST_STACK = 4000;

const OUT_OF_REACH =
  /failed to fetch|networkerror|load failed|network connection|internet connection|dynamically imported module|importing a module|line is dead/i;

/** A missing connection is the phone's daily life, not a fault. */
const isNetworkTrouble = (error: unknown) =>
  isOutOfReach(error) ||
  (error instanceof AccountError && error.code === "network-request-failed") ||
  (error instanceof DOMException && ["NetworkError", "TimeoutError", "AbortError"].includes(error.name)) ||
  // A worker tells of its errors in words, and so does each browser.
  (error instanceof Error && OUT_OF_REACH.test(error.message));

/**
 * Error reporting: tells the server's log what went wrong here. Never anything personal: each text is cleaned before it
 * leaves the phone. Nobody waits for a report, and a failed one disturbs nobody.
 */
export class ErrorReports {
  readonly #steps: string[] = [];
  readonly #sentTexts = new Set<string>();
  readonly #send: (report: string) => Promise<unknown>;
  readonly #now: () => number;

  constructor(send: (report: string) => Promise<unknown> = sendReport, now: () => number = Date.now) {
    this.#send = send;
    this.#now = now;
  }

  /** `tag`: a short word for the place in the code, the same for its steps and its errors. */
  reportError = (tag: string, error: unknown) => {
    if (isNetworkTrouble(error)) return;
    const { message, stack } = error instanceof Error ? error : new Error(String(error));
    this.#report({
      kind: "error",
      tag,
      text: message,
      ...(stack && { stack: stack.slice(0, LONGEST_STACK) }),
    });
  };

  /** A step worth knowing when something fails later. */
  logBreadcrumb = (tag: string) => {
    this.#steps.push(`${new Date(this.#now()).toISOString().slice(11, 19)} ${tag}`);
    if (this.#steps.length > STEPS_KEPT) this.#steps.shift();
  };

  /** Faults that no code of ours caught. */
  watch(window: Pick<Window, "addEventListener">) {
    window.addEventListener("error", ({ error }) => {
      // Browsers also tell of harmless things here, such as an observer that was called too often, without an error.
      if (error) this.reportError("uncaught", error);
    });
    window.addEventListener("unhandledrejection", ({ reason }) => this.reportError("unhandled", reason));
  }

  #report(report: ErrorReport) {
    const text = withoutSecrets(report.text).slice(0, LONGEST_TEXT);
    // The same fault in a loop says nothing new.
    const name = `${report.tag} ${text}`;
    if (this.#sentTexts.has(name)) return;
    this.#sentTexts.add(name);
    const clean: ErrorReport = {
      ...report,
      text,
      ...(report.stack && { stack: withoutSecrets(report.stack) }),
      steps: [...this.#steps],
      version: APP_VERSION,
      ...(typeof location === "object" && { page: location.pathname.split("/", 2).join("/") }),
    };
    const body = JSON.stringify(clean);
    // In a tunnel nobody hears of it: when it happens again it is told again.
    if (body.length <= LARGEST_REPORT) this.#send(body).catch(() => this.#sentTexts.delete(name));
  }
}

const sendReport = (report: string) =>
  fetch(REPORTS_ADDRESS, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: report,
    keepalive: true,
  });
