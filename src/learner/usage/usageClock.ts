import { makeObservable, observable, runInAction } from "mobx";
import { ERROR_TAGS } from "../../cloud/errorReport.ts";
import { type Day, dayOf } from "../../rules/calendar.ts";
import { latestActivity, usageSummary } from "../../rules/study/statistics.ts";
import { MINUTE } from "../../rules/time.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore } from "../surroundings.ts";
import { addUse, splitByDay, type HalfHours } from "./halfHours.ts";

const SENT_EVERY = 30 * MINUTE;
/** Without a tap, a key or a sound for so long nobody is there, and wasn't since the last one. */
const RESTS_AFTER = 5 * MINUTE;
/** Beside the days: up to which moment use was counted. */
const COUNTED_UP_TO = "counted";

export type Stretch = readonly [from: number, to: number];

/** How long the app is used: while it is in front and somebody is there. */
class UsageClock implements LearnerStore {
  readonly ready = Promise.resolve();
  /** The latest day on which somebody was there. */
  lastDay: Day | undefined;
  readonly #learner: Learner;
  #since: number | undefined;
  #lastSign = 0;
  #sentAt = 0;
  /** Each pause waits for the one before: both change the same day. */
  #saving = Promise.resolve();

  constructor(learner: Learner) {
    this.#learner = learner;
    makeObservable(this, { lastDay: observable });
    this.resume();
  }

  /** The stretch that has not been counted yet. */
  get running(): Stretch | undefined {
    if (this.#since === undefined) return undefined;
    const now = this.#learner.surroundings.now();
    return [this.#since, now - this.#lastSign > RESTS_AFTER ? this.#lastSign : now];
  }

  /** Nobody looks at a page that was left open at home. */
  get isSomebodyThere() {
    // A sign to come was noted before the phone's clock was set right.
    return Math.abs(this.#learner.surroundings.now() - this.#lastSign) <= RESTS_AFTER;
  }

  resume() {
    if (this.#since === undefined) this.#begin();
  }

  /** Somebody taps, types or listens. */
  noteSign = () => {
    if (this.#since === undefined) return;
    const now = this.#learner.surroundings.now();
    if (now < this.#lastSign || !this.isSomebodyThere) {
      void this.pause();
      this.#begin();
    } else this.#see(now);
  };

  pause(): Promise<void> {
    const { running } = this;
    this.#since = undefined;
    return running ? this.count(running) : this.#saving;
  }

  /** The same stretch counts once, however often it is told. */
  count([from, to]: Stretch): Promise<void> {
    this.#saving = this.#saving
      .then(() => this.#add(from, to))
      .catch((error: unknown) => this.#learner.surroundings.reportError(ERROR_TAGS.timeOfUse, error));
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

  #begin() {
    this.#since = this.#learner.surroundings.now();
    this.#see(this.#since);
  }

  #see(now: number) {
    this.#lastSign = now;
    runInAction(() => (this.lastDay = dayOf(now)));
  }

  async #add(from: number, to: number) {
    const { surroundings } = this.#learner;
    const days = surroundings.area("usage");
    const { until = 0 } = (await days.get(COUNTED_UP_TO)) ?? {};
    // The phone's clock was far ahead then: nobody waits until that moment has come.
    const counted = until - surroundings.now() > RESTS_AFTER ? 0 : until;
    for (const [day, start, end] of splitByDay(Math.max(from, counted), to)) {
      const slots = addUse((await days.get(day)) ?? {}, start, end);
      await days.put([
        [day, slots],
        [COUNTED_UP_TO, { until: end }],
      ]);
    }
    if (Math.abs(to - this.#sentAt) < SENT_EVERY) return;
    this.#sentAt = to;
    const all = new Map(await days.all());
    all.delete(COUNTED_UP_TO);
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
    await cloud.write({ do: "merge", path: latestActivity.at(uid), changes: [...changes, ...stamps] }).kept;
    const today = dayOf(surroundings.now());
    await surroundings.area("usage").delete([...days.keys()].filter((day) => day < today));
  }
}

export const usageClock = (learner: Learner) => new UsageClock(learner);
