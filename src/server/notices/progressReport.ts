import { LONG_AGO } from "../../cloud/documents.ts";
import { addDays, type Day, daysFromTo } from "../../rules/calendar.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { countsOf, dayProgress } from "../../rules/study/dayProgress.ts";
import { textsOfMonth, wordsOfMonth } from "../../rules/study/months.ts";
import { type Span, startOf } from "../../rules/study/progressReports.ts";
import { DAILY_GOAL } from "../../rules/study/streak.ts";
import { reminderPlan } from "../collections/serverDocuments.ts";
import type { Documents, ReadOnlyDocuments } from "../documents/index.ts";
import { timeZoneOf } from "../people/daysOfPerson.ts";
import { studiedByDay } from "../people/studied.ts";
import { momentAt } from "./localTime.ts";
import type { NewNotice } from "./notices.ts";

/** Plans the report that comes on the day `end`, the first one after what it tells of. Each is told once. */
export async function planReport(documents: Documents, uid: string, kind: string, end: Day) {
  const { dailyReminderTime } = userSettings.in(documents, uid);
  const due = momentAt(end, dailyReminderTime, timeZoneOf(documents, uid));
  // Each has a plan of its own: after a rest of the server two may be due.
  const path = reminderPlan.at(uid, `${kind} ${end}`);
  const data = { user_id: uid, kind, due, end };
  // A plan that was carried out is gone, and stays so.
  await documents.put({ do: "merge", path, data, at: LONG_AGO });
  // Who moves hears of it in the morning there.
  if (documents.read(path)) await documents.put({ do: "set", path, data });
}

/** What a learner did in the week or month before `end`. Null: there is nothing to tell. */
export function progressReport(
  documents: ReadOnlyDocuments,
  uid: string,
  span: Span,
  end: Day,
): NewNotice | null {
  const last = addDays(end, -1);
  const days = daysFromTo(startOf(span, last), last);
  const studied = (of: typeof wordsOfMonth | typeof textsOfMonth, named: string) => {
    const byDay = studiedByDay(documents, uid, { of, named, days });
    return new Set(days.flatMap((day) => byDay[day] ?? [])).size;
  };
  const counts = countsOf(dayProgress.in(documents, uid));
  const goalsMet = days.filter((day) => (counts[day]?.studied ?? 0) >= DAILY_GOAL).length;
  const figures = [
    ["Words studied", studied(wordsOfMonth, "studied")],
    ["New among them", studied(wordsOfMonth, "new")],
    ["Lessons and articles completed", studied(textsOfMonth, "completed")],
    [`Days with ${DAILY_GOAL} words or more`, goalsMet],
  ] as const;
  const lines = figures.flatMap(([name, figure]) => (figure > 0 ? [`${name}: ${figure}`] : []));
  if (lines.length === 0) return null;
  return {
    title: `Your ${span} with Vexilo`,
    body: lines.join("\n\n"),
    address: "/user/statistics",
    campaign: { name: "report", key: span },
  };
}
