import type { FastifyInstance } from "fastify";
import { LARGEST_REPORT, REPORTS_ADDRESS, withoutSecrets } from "../../cloud/errorReport.ts";
import { aDay, Buckets, type Ledger } from "../limits/index.ts";
import { DayLog } from "./dayLog.ts";

type Fields = Readonly<Record<string, string | readonly string[]>>;

/** Only known fields, each cleaned and cut: no matter who sends it, the log stays readable and harmless. */
function cleanReport(report: unknown): Fields | null {
  if (typeof report !== "object" || report === null) return null;
  const sent = new Map<string, unknown>(Object.entries(report));
  const text = (name: string, longest: number) => {
    const value = sent.get(name);
    return typeof value === "string" ? { [name]: withoutSecrets(value, longest) } : {};
  };
  if (typeof sent.get("tag") !== "string") return null;
  const steps = sent.get("steps");
  return {
    kind: sent.get("kind") === "message" ? "message" : "error",
    ...text("tag", 40),
    ...text("text", 1000),
    ...text("stack", 4000),
    ...text("page", 100),
    ...text("version", 40),
    ...(Array.isArray(steps) && {
      steps: steps.slice(-50).map((step) => withoutSecrets(String(step), 60)),
    }),
  };
}

/** Of the same fault so many are noted in a day, and leave room for others. */
const MOST_ALIKE = aDay(100);

/** What went wrong. Phones have a log of their own: anybody can fill it. */
export class ErrorLog {
  readonly #log: DayLog;
  readonly #alike: Buckets;

  constructor(folder: string, now: () => number, ledger: Pick<Ledger, "pay">) {
    this.#log = new DayLog(folder, now, ledger);
    this.#alike = new Buckets(now);
  }

  async write(report: unknown): Promise<void> {
    const fields = cleanReport(report);
    if (fields) await this.#log.write([fields]);
  }

  /** For the server's own failures. */
  error = (tag: string, error: unknown) => {
    const { message, stack = "" } = error instanceof Error ? error : new Error(String(error));
    if (!this.#alike.take([`${tag}: ${message.slice(0, 40)}`, MOST_ALIKE])) return;
    console.error(`${tag}: ${withoutSecrets(message)}`);
    this.write({ kind: "error", tag: `server ${tag}`, text: message, stack }).catch(() => {});
  };
}

export function addErrorReports(app: FastifyInstance, log: ErrorLog) {
  app.post(REPORTS_ADDRESS, { bodyLimit: 3 * LARGEST_REPORT }, async (request, reply) => {
    await log.write(request.body);
    return reply.code(204).send();
  });
}
