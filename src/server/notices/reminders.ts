import type { Data, FoundDocument, Query } from "../../cloud/documents.ts";
import { addDays, type Day } from "../../rules/calendar.ts";
import { userSettings, type UserSettings, wantsStudyReports } from "../../rules/people/settings.ts";
import { tellLog } from "../../rules/records/kinds.ts";
import type { CountsByDay } from "../../rules/study/dayProgress.ts";
import { endOf, type Span, PROGRESS_REPORTS } from "../../rules/study/progressReports.ts";
import { DAILY_GOAL, rescueGoal, streakOn } from "../../rules/study/streak.ts";
import { HOUR, pause } from "../../rules/time.ts";
import { counted } from "../../rules/wording.ts";
import { reminderPlan } from "../collections/serverDocuments.ts";
import type { Documents } from "../documents/index.ts";
import { takingPauses } from "../limits/index.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";
import { momentAt, nextAt } from "./localTime.ts";
import type { NewNotice, Notices } from "./notices.ts";
import { planReport, progressReport } from "./progressReport.ts";

const STREAK_TIME = "19:00";
/** Anyone who stays away hears of us every day for a week, and on these days. Then we keep quiet. */
const MOST_DAILY = 7;
const ABSENCES = [10, 20, 40];
const TOO_LATE = HOUR;
/** A mail server may be away, or take only so many an hour: a report is tried again after 1, 2, 4, 8 and 16 hours. */
const MOST_TRIES = 5;
/** At nine o'clock it is the turn of thousands: a few go at a time, and everybody else has the pauses. */
const REMINDERS_AT_ONCE = 10;
const PAUSE = 20;

const PLANNED = ["daily_reminder", "streak_reminder", "absence_reminder"] as const;
type Planned = (typeof PLANNED)[number];
const isPlanned = (kind: unknown): kind is Planned => PLANNED.some((planned) => planned === kind);

const REPORTS: ReadonlyMap<unknown, Span> = new Map(PROGRESS_REPORTS.map(({ kind, span }) => [kind, span]));

interface RemindersNeeds {
  readonly documents: Documents;
  readonly notices: Notices;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** What the server knows of a person when a reminder is due. */
interface Reminded {
  readonly uid: string;
  readonly settings: UserSettings;
  readonly timeZone: string;
  readonly today: Day;
  readonly counts: CountsByDay;
}

/**
 * Plans notices and sends them when their time has come. Plans are documents, "reminders/<uid> <kind>", so they
 * outlast a restart; nobody has a right to them, so only the server sees them.
 */
export class Reminders {
  readonly #needs: RemindersNeeds;

  constructor(needs: RemindersNeeds) {
    this.#needs = needs;
  }

  /** The app tells of a moment in the learner's life. Safe to be told twice. */
  async hear(uid: string, kind: string) {
    const learner = this.#learner(uid);
    const span = REPORTS.get(kind);
    if (span) return planReport(this.#needs.documents, uid, kind, endOf(span, learner.today));
    const path = (planned: Planned) => reminderPlan.at(uid, planned);
    switch (kind) {
      case "app_opened":
      case "daily_reminder":
        return this.#plan(path("daily_reminder"), this.#next(learner, "daily_reminder", 0));
      case "absence_reminder":
        return this.#plan(path(kind), this.#next(learner, kind, 0));
      case "streak_reminder": {
        const due = momentAt(addDays(learner.today, 1), STREAK_TIME, learner.timeZone);
        return this.#plan(path(kind), { user_id: uid, kind, due });
      }
      default:
        tellLog("a moment that nobody knows");
    }
  }

  /** What a notice of this kind would say now, for those who try it. Undefined where there are no such words. */
  exampleOf(uid: string, kind: string): NewNotice | undefined {
    const { today, counts } = this.#learner(uid);
    const span = REPORTS.get(kind);
    if (span) return progressReport(this.#needs.documents, uid, span, endOf(span, today)) ?? undefined;
    // As the app calls them, also those that are misspelt.
    if (kind.startsWith("abscence")) return ABSENCE;
    if (kind === "streak_reminder")
      return streakNotice(Math.max(1, streakOn(today, counts).streak), DAILY_GOAL);
    return kind === "study_goal_reminder" || kind === "second_day_reminder" ? DAILY : undefined;
  }

  async sendDue() {
    const { documents, now } = this.#needs;
    // In this order the index serves; in any other all that is due is read for each few.
    const order = ["due", "up"] as const;
    const query: Query = {
      collection: reminderPlan.collection(),
      where: [["due", "<=", now()]],
      order,
      limit: REMINDERS_AT_ONCE,
    };
    for (let due; (due = documents.find(query)).length > 0;) {
      const reminded: Promise<void>[] = [];
      const letOthersGo = takingPauses();
      for (const reminder of due) {
        // Nobody waits for the mail of the one before.
        reminded.push(this.#remindAlone(reminder));
        await letOthersGo();
      }
      await Promise.all(reminded);
      if (due.length === REMINDERS_AT_ONCE) await pause(PAUSE);
    }
  }

  /** What can't be sent is forgotten, or nobody behind it would ever be reminded. */
  async #remindAlone(reminder: FoundDocument) {
    try {
      await this.#remind(reminder);
    } catch (error) {
      this.#needs.reportError("reminder", error);
      await this.#plan(reminder.path, null);
    }
  }

  async #remind({ path, data }: FoundDocument) {
    const { now, reportError } = this.#needs;
    const { user_id: uid, kind } = data;
    const span = REPORTS.get(kind);
    if (span) return this.#report(path, data, span);
    if (typeof uid !== "string" || !isPlanned(kind)) return this.#forget(path);
    const learner = this.#learner(uid);
    const count = Number(data.count) || 0;
    // A server that was away at that hour wakes nobody later.
    const isMissed = Number(data.due) + TOO_LATE < now();
    // First planned again, then sent: a crash in between costs one reminder, and none ever comes twice.
    await this.#plan(path, this.#next(learner, kind, isMissed ? count : count + 1));
    if (isMissed) return;
    // Nobody waits for somebody else's push service.
    void this.#send(learner, kind).catch((error: unknown) => reportError("reminder", error));
  }

  /** A mail wakes nobody, so it is never too late for one. */
  async #report(path: string, data: Data, span: Span) {
    const { documents, notices, now, reportError } = this.#needs;
    const { user_id: uid, end } = data;
    if (typeof uid !== "string" || typeof end !== "string") return this.#forget(path);
    await this.#plan(path, null);
    if (!wantsStudyReports(userSettings.in(documents, uid))) return;
    const report = progressReport(documents, uid, span, end);
    if (!report) return;
    try {
      await notices.mail(uid, report);
    } catch (error) {
      reportError("report", error);
      const tries = Number(data.tries) || 0;
      if (tries < MOST_TRIES)
        await this.#plan(path, { ...data, due: now() + HOUR * 2 ** tries, tries: tries + 1 });
    }
  }

  async #send({ uid, settings, today, counts }: Reminded, kind: Planned) {
    const { notices } = this.#needs;
    const ways = settings.sendReminders;
    const studiedToday = (counts[today]?.studied ?? 0) >= DAILY_GOAL;
    if (kind === "absence_reminder") await notices.notify(uid, ABSENCE, ways);
    else if (kind === "streak_reminder") {
      const { streak } = streakOn(today, counts);
      const rescue = rescueGoal(today, counts);
      const isSafe = streak === 0 || (studiedToday && rescue === undefined);
      if (!isSafe) await notices.notify(uid, streakNotice(streak, rescue ?? DAILY_GOAL), ways);
    } else if (settings.dailyReminder && !(settings.sendIfNoStreak && studiedToday)) {
      await notices.notify(uid, DAILY, ways);
    }
  }

  /** What follows the reminders that were sent since the last visit; null: nothing before the next visit. */
  #next({ uid, settings, timeZone, today }: Reminded, kind: Planned, count: number): Data | null {
    const time = settings.dailyReminderTime;
    const plan = (due: number): Data => ({ user_id: uid, kind, due, count });
    if (kind === "daily_reminder") {
      const isWanted = settings.dailyReminder && count < MOST_DAILY;
      return isWanted ? plan(nextAt(time, this.#needs.now(), timeZone)) : null;
    }
    const days = ABSENCES[count];
    if (kind === "streak_reminder" || days === undefined) return null;
    return plan(momentAt(addDays(today, days - (ABSENCES[count - 1] ?? 0)), time, timeZone));
  }

  /** A spoiled plan. */
  async #forget(path: string) {
    tellLog(reminderPlan.address);
    await this.#plan(path, null);
  }

  async #plan(path: string, data: Data | null) {
    await this.#needs.documents.put(data ? { do: "set", path, data } : { do: "delete", path });
  }

  #learner(uid: string): Reminded {
    const { documents } = this.#needs;
    const settings = userSettings.in(documents, uid);
    const { timeZone, today, counts } = studyDaysOf(documents, uid);
    return { uid, settings, timeZone, today, counts };
  }
}

const DAILY: NewNotice = {
  title: "Time for some Chinese",
  body: "A few minutes today keep your words fresh.",
  address: "/practice/review",
  campaign: { name: "practice" },
};
const ABSENCE: NewNotice = {
  title: "Your words are waiting",
  body: "It has been a few days. One short lesson brings you back in.",
  address: "/lessons/path",
  campaign: { name: "absence", key: "reminder" },
};
const streakNotice = (days: number, words: number): NewNotice => ({
  title: `Keep your streak of ${counted(days, "day")}`,
  body: `${words} words today are enough. There is still time!`,
  address: "/practice/review",
  campaign: { name: "streak", key: "reminder" },
});
