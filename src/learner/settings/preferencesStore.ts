import { makeObservable, observableRef, runInAction } from "mobx";
import type { Data } from "../../cloud/documents.ts";
import { type Day, dayOf } from "../../rules/calendar.ts";
import {
  localPreferences,
  type LocalPreferences,
  speakingTime,
  type SpeakingTime,
} from "../../rules/people/preferences.ts";
import { FollowedChoices, stamped } from "../followedRecord.ts";
import type { Clock } from "../clock.ts";
import type { Surroundings } from "../surroundings.ts";

const keyOf = (day: Day) => day.replaceAll("-", "");

/**
 * How someone uses this phone: `preferences.value.readingSpeed`, `preferences.change({ readingSpeed: "1.0" })`.
 * Another phone's choices are taken over at the start only: nothing may jump under the learner's finger. What was
 * explained there needn't be explained here.
 */
export class PreferencesStore extends FollowedChoices<LocalPreferences> {
  /** Milliseconds of speaking exercises, by day: "20270131". */
  spoken: SpeakingTime["byDay"] = {};

  readonly #clock: Pick<Clock, "today">;
  #taken = false;

  constructor(surroundings: Surroundings, clock: Pick<Clock, "today">) {
    super(surroundings, localPreferences.at(surroundings.uid), localPreferences);
    this.#clock = clock;
    makeObservable(this, { spoken: observableRef });
  }

  /** Milliseconds of speaking exercises today, on all devices. */
  get spokenToday(): number {
    return this.spoken[keyOf(this.#clock.today)] ?? 0;
  }

  /** Earlier days go: nobody asks for them, and after years there would be no room for another one. */
  addSpoken(milliseconds: number) {
    const today = keyOf(dayOf(this.surroundings.now()));
    const earlier = Object.keys(this.spoken).filter((day) => day < today);
    return this.surroundings.cloud.write({
      do: "merge",
      path: this.path,
      changes: [
        speakingTime.change(["byDay", today], "inc", Math.round(milliseconds)),
        ...earlier.map((day) => speakingTime.change(["byDay", day], "delete")),
      ],
    });
  }

  /** Marks only this tour: the marks of other phones stay. */
  markTourPlayed(tour: string) {
    const playedShowcase = { ...this.value.playedShowcase, [tour]: true };
    runInAction(() => (this.value = { ...this.value, playedShowcase }));
    return this.surroundings.cloud.write({
      do: "merge",
      path: this.path,
      changes: [
        localPreferences.change(["playedShowcase", tour], "set", true),
        ...stamped(this.surroundings.uid, {}),
      ],
    });
  }

  protected override take(data: Data, fromServer: boolean) {
    this.spoken = speakingTime.fromCloud(data).byDay;
    if (this.#taken) {
      const { playedShowcase, introLearningPathShown } = localPreferences.fromCloud(data);
      this.value = { ...this.value, playedShowcase, introLearningPathShown };
      return;
    }
    this.#taken = fromServer;
    super.take(data, fromServer);
  }
}
