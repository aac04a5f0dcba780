import { makeObservable, observableRef, runInAction } from "mobx";
import type { Data } from "../../cloud/documents.ts";
import { type Day, dayOf } from "../../rules/calendar.ts";
import {
  localPreferences,
  type LocalPreferences,
  speakingTime,
  type SpeakingTime,
} from "../../rules/people/preferences.ts";
import type { Clock } from "../clock.ts";
import { FollowedChoices, stamped } from "../followedRecord.ts";
import { LOCAL_KEYS } from "../local.ts";
import type { Surroundings } from "../surroundings.ts";

const SECTIONS = ["lessonsSection", "articlesSection", "practiceSection", "userSection"] as const;
type Sections = Partial<Record<(typeof SECTIONS)[number], string>>;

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
  #hasTakenOver = false;
  /** Whatever another phone shows, this one opens on what was last in view here. */
  #sections: Sections = {};
  readonly #isRead: Promise<void>;

  constructor(surroundings: Surroundings, clock: Pick<Clock, "today">) {
    super(surroundings, localPreferences.at(surroundings.uid), localPreferences);
    this.#clock = clock;
    makeObservable(this, { spoken: observableRef });
    this.#isRead = this.#readSections();
  }

  override get ready() {
    return Promise.all([super.ready, this.#isRead]).then(() => {});
  }

  override change(changes: Partial<LocalPreferences>) {
    const chosen = SECTIONS.flatMap((tab) => (changes[tab] ? [[tab, changes[tab]] as const] : []));
    if (chosen.length > 0) {
      this.#sections = { ...this.#sections, ...Object.fromEntries(chosen) };
      this.surroundings
        .area("local")
        .put([[LOCAL_KEYS.sections, { ...this.#sections }]])
        .catch((error: unknown) => this.surroundings.reportError("keep sections", error));
    }
    return super.change(changes);
  }

  async #readSections() {
    const storedSections = await this.surroundings
      .area("local")
      .get(LOCAL_KEYS.sections)
      .catch(() => undefined);
    this.#sections = { ...sectionsIn(storedSections), ...this.#sections };
    runInAction(() => (this.value = { ...this.value, ...this.#sections }));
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
    if (this.#hasTakenOver) {
      const { playedShowcase, introLearningPathShown } = localPreferences.fromCloud(data);
      this.value = { ...this.value, playedShowcase, introLearningPathShown };
      return;
    }
    this.#hasTakenOver = fromServer;
    super.take(data, fromServer);
    this.value = { ...this.value, ...this.#sections };
  }
}

/** What the phone kept, which may be spoiled. */
function sectionsIn(stored: unknown): Sections {
  const found = SECTIONS.map((tab) => [tab, (stored as Sections | undefined)?.[tab]] as const);
  return Object.fromEntries(found.filter(([, section]) => typeof section === "string"));
}
