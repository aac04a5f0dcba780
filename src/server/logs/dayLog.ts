import { appendFile, mkdir, readdir, rm, stat } from "node:fs/promises";
import { join } from "node:path";
import { type Ledger, whoPays } from "../limits/index.ts";

/** One file a day. A phone that writes without end fills no disk. */
const LARGEST_DAY = 5_000_000;
const DAYS_KEPT = 30;

/** A log on this machine: one line of JSON for each entry. */
export class DayLog {
  readonly #folder: string;
  readonly #now: () => number;
  readonly #ledger: Pick<Ledger, "pay">;

  constructor(folder: string, now: () => number, ledger: Pick<Ledger, "pay">) {
    this.#folder = folder;
    this.#now = now;
    this.#ledger = ledger;
  }

  async write(entries: readonly object[]): Promise<void> {
    const time = new Date(this.#now()).toISOString();
    const file = join(this.#folder, `${time.slice(0, 10)}.jsonl`);
    const size = await stat(file).then(
      ({ size }) => size,
      () => null,
    );
    if (size === null) await this.#startDay();
    const lines = entries.map((entry) => `${JSON.stringify({ time, ...entry })}\n`).join("");
    const isTooMuch = (size ?? 0) >= LARGEST_DAY || !this.#ledger.pay("log", whoPays(), lines.length);
    if (!isTooMuch) await appendFile(file, lines, { mode: 0o600 });
  }

  async #startDay() {
    await mkdir(this.#folder, { recursive: true, mode: 0o700 });
    const days = (await readdir(this.#folder)).sort();
    await Promise.all(days.slice(0, -DAYS_KEPT).map((day) => rm(join(this.#folder, day), { force: true })));
  }
}
