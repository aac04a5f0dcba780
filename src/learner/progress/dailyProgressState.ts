import { computed, makeObservable } from "mobx";
import { type Day, dayOf, weekKey } from "../../rules/calendar.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import type { UserSettings } from "../../rules/people/settings.ts";
import {
  dayProgress,
  type DayProgress,
  countsOf,
  lastSevenDays,
  NO_COUNTS,
  noteWord,
  wordsFromProgress,
  type CountsByDay,
  type DayWords,
} from "../../rules/study/dayProgress.ts";
import { textsOfMonth, wordsOfMonth } from "../../rules/study/months.ts";
import { latestActivity, userStatistics } from "../../rules/study/statistics.ts";
import { DAILY_GOAL, rescueGoal, streakOn } from "../../rules/study/streak.ts";
import type { TextProgress } from "../../rules/texts/textProgress.ts";
import type { WordProgress } from "../../rules/words/wordProgress.ts";
import type { Clock } from "../clock.ts";
import { FollowedRecord } from "../followedRecord.ts";
import type { Known } from "../knowledge.ts";
import type { Surroundings } from "../surroundings.ts";

/** The lists of a day: in its own document, and in that of the month. */
const LISTS = [
  { name: "studied", inMonth: "studied" },
  { name: "leveled", inMonth: "leveled" },
  { name: "fresh", inMonth: "new" },
] as const;

/** Where a month's words and texts are counted: "2027_01", and within it the day, "31". */
const monthOf = (day: Day) => day.slice(0, 7).replace("-", "_");
const dateOf = (day: Day) => day.slice(8);

/** What the learner did each day, and the streak that grows from it: `learner.days.streak`. */
export class DailyProgressState extends FollowedRecord<DayProgress> {
  readonly #settings: { readonly value: Pick<UserSettings, "sendReminders"> };
  readonly #clock: Clock;
  /** The server hears of a streak once a day, and when it changes. */
  #toldResult = "";

  constructor(
    surroundings: Surroundings,
    clock: Clock,
    settings: { readonly value: Pick<UserSettings, "sendReminders"> },
  ) {
    super(surroundings, dayProgress.at(surroundings.uid), dayProgress);
    this.#settings = settings;
    this.#clock = clock;
    makeObservable<this, "result">(this, {
      words: computed,
      counts: computed,
      week: computed,
      rescueGoal: computed,
      goal: computed,
      result: computed,
    });
  }

  /** Today's words: studied, risen a level, and new. */
  get words(): Known<DayWords> {
    return this.value && wordsFromProgress(this.value, this.#today);
  }

  get counts(): Known<CountsByDay> {
    return this.value && { [this.#today]: NO_COUNTS, ...countsOf(this.value) };
  }

  /** Days in a row with ten words or more. */
  get streak(): Known<number> {
    return this.result?.streak;
  }

  /** The last seven days, oldest first. */
  get week() {
    const { counts, result } = this;
    if (!counts || !result) return undefined;
    return lastSevenDays(this.#today).map((day, index) => ({
      day,
      counts: counts[day] ?? NO_COUNTS,
      flame: result.flames[6 - index] ?? "none",
    }));
  }

  /** How many words today would save the streak after a missed day; undefined when there is nothing to save. */
  get rescueGoal(): number | undefined {
    return this.counts && rescueGoal(this.#today, this.counts);
  }

  /** How far today is. Its goal is higher while more words would save the streak. */
  get goal(): Known<{ readonly words: number; readonly studied: number; readonly isMet: boolean }> {
    if (!this.counts) return undefined;
    const words = this.rescueGoal ?? DAILY_GOAL;
    const { studied } = this.counts[this.#today]!;
    return { words, studied, isMet: studied >= words };
  }

  protected get result() {
    return this.counts && streakOn(this.#today, this.counts);
  }

  /** Counts an answer for today, at once, also on the server: nothing waits for the end of a session. */
  noteAnswer(before: WordProgress | undefined, after: WordProgress, isCorrect: boolean) {
    this.#clock.look();
    const [today, listed] = [this.#today, this.words];
    // Trainings begin only when it is known.
    if (!listed) return;
    const words = noteWord(listed, before, after, isCorrect, today);
    const joined = LISTS.filter(({ name }) => words[name].length > listed[name].length);
    if (joined.length === 0) return;
    const word = after.simplified;
    const { cloud, uid } = this.surroundings;
    // Words join, so that two phones can study on the same day. The server counts them.
    cloud.write(
      {
        do: "merge",
        path: this.path,
        changes: joined.map(({ name }) => dayProgress.change([name, today], "union", [word])),
      },
      {
        do: "merge",
        path: wordsOfMonth.at(uid, monthOf(today)),
        changes: joined.map(({ inMonth }) => [
          [`hsk${after.hskLevel}`, inMonth, dateOf(today)],
          "union",
          [word],
        ]),
      },
      {
        do: "merge",
        path: latestActivity.at(uid),
        changes: [latestActivity.change("lastOnline", "now"), latestActivity.change("updated", "now")],
      },
      { do: "merge", path: userProfile.at(uid), changes: [userProfile.change("lastExerciseTime", "now")] },
    );
    const isDone = this.goal!.studied >= DAILY_GOAL;
    if (isDone && this.#settings.value.sendReminders.includes(true)) this.#tellStreak(this.streak!);
  }

  /** Counts a text that was practised, and one that was completed by it. */
  noteText({
    textId,
    hskLevel,
    completion,
    completedDate,
  }: Pick<TextProgress, "textId" | "hskLevel" | "completion" | "completedDate">) {
    const isCompletedToday =
      completion === 1 && completedDate !== undefined && dayOf(completedDate) === this.#today;
    const lists = isCompletedToday ? ["studied", "completed"] : ["studied"];
    this.surroundings.cloud.write({
      do: "merge",
      path: textsOfMonth.at(this.surroundings.uid, monthOf(this.#today)),
      changes: lists.map((list) => [[`hsk${hskLevel}`, list, dateOf(this.#today)], "union", [textId]]),
    });
  }

  /** Counts a session that came to its end. */
  noteSession() {
    this.#clock.look();
    const { cloud, uid } = this.surroundings;
    const change = userStatistics.change(["exerciseSessionsCompleted", weekKey(this.#today)], "inc", 1);
    cloud.write({ do: "merge", path: userStatistics.at(uid), changes: [change] });
  }

  /** Lists and counts of today end with it. */
  get #today() {
    return this.#clock.today;
  }

  /** The server plans the reminder of tomorrow by it. */
  #tellStreak(streak: number) {
    const news = `${this.#today} ${streak}`;
    if (news === this.#toldResult) return;
    this.#toldResult = news;
    // Also from a phone on which the app is closed right after the last word.
    this.surroundings.cloud.act("announceMoment", "streak_reminder");
  }
}
