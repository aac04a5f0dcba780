import { dayOf } from "../../content/calendar.ts";
import { latestActivity, usageSummary } from "../../content/statistics.ts";
import { MINUTE } from "../../content/time.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore } from "../surroundings.ts";
import { addUse, splitByDay, type HalfHours } from "./halfHours.ts";

const SENT_EVERY = 30 * MINUTE;
/** Beside the days: up to which moment use was counted. */
const COUNTED = "counted";

export type Stretch = readonly [from: number, to: number];

/** How long the app is used, from its coming to the front until it leaves. */
class UsageClock implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  #since: number | undefined;
  #sentAt = 0;
  /** Each pause waits for the one before: both change the same day. */
  #saving = Promise.resolve();

  constructor(learner: Learner) {
    this.#learner = learner;
    this.resume();
  }

  /** The stretch that has not been counted yet. */
  get running(): Stretch | undefined {
    return this.#since === undefined ? undefined : [this.#since, this.#learner.surroundings.now()];
  }

  resume() {
    this.#since ??= this.#learner.surroundings.now();
  }

  pause(): Promise<void> {
    const { running } = this;
    this.#since = undefined;
    return running ? this.count(running) : this.#saving;
  }

  /** The same stretch counts once, however often it is told. */
  count([from, to]: Stretch): Promise<void> {
    this.#saving = this.#saving
      .then(() => this.#add(from, to))
      .catch((error: unknown) => this.#learner.surroundings.reportError("vnxg7v", error));
    return this.#saving;
  }

  flush() {
    return this.pause();
  }

  leave() {
    this.#sentAt = 0;
    return this.pause();
  }

  close() {
    this.#since = undefined;
  }

  async #add(from: number, to: number) {
    const { surroundings } = this.#learner;
    const days = surroundings.area("usage");
    const counted = (await days.get(COUNTED))?.until ?? 0;
    for (const [day, start, end] of splitByDay(Math.max(from, counted), to)) {
      const slots = addUse((await days.get(day)) ?? {}, start, end);
      await days.put([
        [day, slots],
        [COUNTED, { until: end }],
      ]);
    }
    if (to - this.#sentAt < SENT_EVERY) return;
    this.#sentAt = to;
    const all = new Map(await days.all());
    all.delete(COUNTED);
    await this.#send(all);
  }

  /** Slots hold totals, so sending one again changes nothing. Past days go once they are safe in the outbox. */
  async #send(days: ReadonlyMap<string, HalfHours>) {
    const { cloud, uid, surroundings } = this.#learner;
    const changes = [...days.values()]
      .flatMap((slots) => Object.entries(slots))
      .map(([slot, seconds]) => usageSummary.change(["usage", slot], "set", seconds));
    if (changes.length === 0) return;
    const stamps = [latestActivity.change("lastOnline", "now"), latestActivity.change("updated", "now")];
    await cloud.write({ do: "merge", path: `athena/${uid}`, changes: [...changes, ...stamps] }).kept;
    const today = dayOf(surroundings.now());
    await surroundings.area("usage").delete([...days.keys()].filter((day) => day < today));
  }
}

export const usageClock = (learner: Learner) => new UsageClock(learner);
