import { addDays, dayOf, type Day } from "../../content/calendar.ts";
import { userSettings, type UserSettings } from "../../content/settings.ts";
import { userStatistics, sumCounts, type UserStatistics } from "../../content/statistics.ts";
import type { Documents } from "../documents/index.ts";
import { momentAt, nextAt } from "./localTime.ts";
import type { Notice, Notices } from "./notices.ts";

const STREAK_TIME = "19:00";
/** Days without a visit after which somebody is asked back. Then we keep quiet. */
const ABSENCES = [3, 10, 30];

const PLANNED = ["daily_reminder", "streak_reminder", "absence_reminder"] as const;
type Planned = (typeof PLANNED)[number];
const isPlanned = (kind: unknown): kind is Planned => PLANNED.some((planned) => planned === kind);

interface RemindersNeeds {
  readonly documents: Documents;
  readonly notices: Notices;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** What the server knows of a person when a reminder is due. */
interface Learner {
  readonly uid: string;
  readonly settings: UserSettings;
  readonly statistics: UserStatistics;
  readonly timeZone: string;
  readonly today: Day;
  readonly studiedToday: boolean;
}

/**
 * Plans notices and sends them when their time has come. Plans are documents, "reminders/<uid> <kind>", so they
 * outlast a restart; no right names them, so only the server sees them.
 */
export class Reminders {
  readonly #needs: RemindersNeeds;

  constructor(needs: RemindersNeeds) {
    this.#needs = needs;
  }

  /** The app tells of a moment in the learner's life. Safe to be told twice. */
  async hear(uid: string, kind: string) {
    const learner = this.#learner(uid);
    switch (kind) {
      case "app_opened":
      case "daily_reminder":
        return this.#planDaily(learner);
      case "absence_reminder":
        return this.#plan(learner, "absence_reminder", addDays(learner.today, ABSENCES[0]!), 0);
      case "streak_reminder":
        return this.#plan(learner, "streak_reminder", addDays(learner.today, 1));
      case "progress_report_week":
      case "progress_report_month":
        return this.#report(learner, kind === "progress_report_week" ? "week" : "month");
      default:
    }
  }

  /** Every minute. */
  async sendDue() {
    const { documents, now, reportError } = this.#needs;
    const due = documents.find({ collection: "reminders", where: [["due", "<=", now()]], limit: 500 });
    for (const { path, data } of due) {
      // First forgotten, then sent: a crash in between costs one reminder, not a reminder every minute.
      await documents.put({ do: "delete", path });
      const { user_id: uid, kind, absences } = data;
      if (typeof uid !== "string" || !isPlanned(kind)) continue;
      await this.#send(this.#learner(uid), kind, Number(absences) || 0).catch((error: unknown) =>
        reportError("reminder", error),
      );
    }
  }

  async #send(learner: Learner, kind: Planned, absences: number) {
    const { notices } = this.#needs;
    const { uid, settings, studiedToday, statistics, today } = learner;
    const ways = settings.sendReminders;
    if (kind === "daily_reminder") {
      await this.#planDaily(learner);
      if (!settings.dailyReminder || (settings.sendIfNoStreak && studiedToday)) return;
      await notices.tell(uid, DAILY, ways);
    } else if (kind === "streak_reminder") {
      const days = statistics.streak?.streak ?? 0;
      if (!studiedToday && days > 0) await notices.tell(uid, streakNotice(days), ways);
    } else {
      await notices.tell(uid, ABSENCE, ways);
      const next = ABSENCES[absences + 1];
      if (next === undefined) return;
      await this.#plan(learner, kind, addDays(today, next - ABSENCES[absences]!), absences + 1);
    }
  }

  async #planDaily({ uid, settings, timeZone }: Learner) {
    const path = `reminders/${uid} daily_reminder`;
    const due = nextAt(settings.dailyReminderTime, this.#needs.now(), timeZone);
    await this.#needs.documents.put(
      settings.dailyReminder
        ? { do: "set", path, data: { user_id: uid, kind: "daily_reminder", due } }
        : { do: "delete", path },
    );
  }

  async #plan({ uid, settings, timeZone }: Learner, kind: Planned, day: Day, absences = 0) {
    const time = kind === "streak_reminder" ? STREAK_TIME : settings.dailyReminderTime;
    const data = { user_id: uid, kind, due: momentAt(day, time, timeZone), absences };
    await this.#needs.documents.put({ do: "set", path: `reminders/${uid} ${kind}`, data });
  }

  async #report({ uid, settings, statistics }: Learner, span: "week" | "month") {
    if (!settings.sendStudyReport) return;
    // An app that asks again after a break must not bring a second mail.
    const { documents, notices, now } = this.#needs;
    const path = `reminders/${uid} report ${span}`;
    const last = Number(documents.read(path)?.sent ?? 0);
    const pause = (span === "week" ? 6 : 25) * 86_400_000;
    if (last + pause > now()) return;
    await documents.put({ do: "set", path, data: { user_id: uid, sent: now() } });
    await notices.mail(uid, progressReport(statistics, span));
  }

  #learner(uid: string): Learner {
    const { documents, now } = this.#needs;
    const ignore = () => {};
    const settings = userSettings.fromCloud(documents.read(`users/${uid}/private/data`) ?? {}, ignore);
    const statistics = userStatistics.fromCloud(
      documents.read(`users/${uid}/private/data_summary`) ?? {},
      ignore,
    );
    // Checked when the app told it.
    const zone = documents.read(`athena/${uid}`)?.timezone;
    const timeZone = typeof zone === "string" ? zone : "UTC";
    const today = dayOf(now(), timeZone);
    const { streak } = statistics;
    const studiedToday = Boolean(streak?.todayAchieved) && dayOf(streak!.streakDate, timeZone) === today;
    return { uid, settings, statistics, timeZone, today, studiedToday };
  }
}

const DAILY: Notice = {
  title: "Time for some Chinese",
  body: "A few minutes today keep your words fresh.",
  address: "/practice/review",
};
const ABSENCE: Notice = {
  title: "Your words are waiting",
  body: "It has been a few days. One short lesson brings you back in.",
};
const streakNotice = (days: number): Notice => ({
  title: `Keep your streak of ${days} ${days === 1 ? "day" : "days"}`,
  body: "Ten words today are enough. There is still time!",
  address: "/practice/review",
});

function progressReport(
  { wordsStudied = {}, articlesCompleted, streak }: UserStatistics,
  span: string,
): Notice {
  const words = Object.values(wordsStudied)
    .flat()
    .reduce((sum, count) => sum + count, 0);
  const lines = [
    `Words studied so far: ${words}`,
    `Lessons and articles completed: ${sumCounts(articlesCompleted)}`,
    `Days in a row: ${streak?.streak ?? 0}`,
  ];
  return { title: `Your ${span} with Vexilo`, body: lines.join("\n\n"), address: "/user/statistics" };
}
