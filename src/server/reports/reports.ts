import type { FastifyInstance } from "fastify";
import { appendFile, mkdir, readdir, rm, stat } from "node:fs/promises";
import { join } from "node:path";
import { LARGEST_REPORT, REPORTS_ADDRESS, withoutSecrets } from "../../cloud/reports.ts";

/** One file a day. A phone that reports without end fills no disk. */
const LARGEST_DAY = 5_000_000;
const DAYS_KEPT = 30;

type Fields = Readonly<Record<string, string | readonly string[]>>;

/** Only known fields, each cleaned and cut: whoever sends it, the log stays readable and harmless. */
function cleanReport(report: unknown): Fields | null {
  if (typeof report !== "object" || report === null) return null;
  const sent = new Map<string, unknown>(Object.entries(report));
  const text = (name: string, longest: number) => {
    const value = sent.get(name);
    return typeof value === "string" ? { [name]: withoutSecrets(value).slice(0, longest) } : {};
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
      steps: steps.slice(-50).map((step) => withoutSecrets(String(step)).slice(0, 60)),
    }),
  };
}

/** The log on this machine: one line of JSON for each report. */
export class ReportLog {
  readonly #folder: string;
  readonly #now: () => number;

  constructor(folder: string, now: () => number) {
    this.#folder = folder;
    this.#now = now;
  }

  async write(report: unknown): Promise<void> {
    const fields = cleanReport(report);
    if (!fields) return;
    const time = new Date(this.#now()).toISOString();
    const file = join(this.#folder, `${time.slice(0, 10)}.jsonl`);
    const size = await stat(file).then(
      (found) => found.size,
      () => null,
    );
    if (size === null) await this.#startDay();
    if ((size ?? 0) < LARGEST_DAY)
      await appendFile(file, `${JSON.stringify({ time, ...fields })}\n`, { mode: 0o600 });
  }

  /** For the server's own failures. */
  error = (tag: string, error: unknown) => {
    const { message, stack = "" } = error instanceof Error ? error : new Error(String(error));
    console.error(`${tag}: ${withoutSecrets(message)}`);
    this.write({ kind: "error", tag: `server ${tag}`, text: message, stack }).catch(() => {});
  };

  async #startDay() {
    await mkdir(this.#folder, { recursive: true, mode: 0o700 });
    const days = (await readdir(this.#folder)).sort();
    await Promise.all(days.slice(0, -DAYS_KEPT).map((day) => rm(join(this.#folder, day), { force: true })));
  }
}

export function addReports(app: FastifyInstance, log: ReportLog) {
  app.post(REPORTS_ADDRESS, { bodyLimit: 3 * LARGEST_REPORT }, async (request, reply) => {
    await log.write(request.body);
    return reply.code(204).send();
  });
}
