import { computed, makeObservable, observable, runInAction } from "mobx";
import { type Day, dayOf } from "../rules/calendar.ts";
import type { LearnerStore } from "./surroundings.ts";

const LOOKS_EVERY = 10_000;

/** The time as screens follow it: days end, words become due and lessons begin while the app is open. */
export class Clock implements LearnerStore {
  readonly ready = Promise.resolve();
  now: number;
  readonly #phoneTime: () => number;
  readonly #timer = setInterval(() => this.look(), LOOKS_EVERY);

  constructor(now: () => number) {
    this.#phoneTime = now;
    this.now = now();
    makeObservable(this, { now: observable, today: computed });
  }

  get today(): Day {
    return dayOf(this.now);
  }

  /** For what must not be late by a few seconds. */
  look() {
    runInAction(() => (this.now = this.#phoneTime()));
  }

  close() {
    clearInterval(this.#timer);
  }
}
