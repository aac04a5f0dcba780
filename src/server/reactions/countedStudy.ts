import type { Change } from "../../cloud/documents.ts";
import { addDays, type Day, dayOf } from "../../rules/calendar.ts";
import { type DayCounts, dayProgress, countsOf, NO_WORDS } from "../../rules/study/dayProgress.ts";
import { wordsOfMonth } from "../../rules/study/months.ts";
import { latestActivity, userStatistics } from "../../rules/study/statistics.ts";
import { DAILY_GOAL, FLAMES, streakOn } from "../../rules/study/streak.ts";
import type { Documents } from "../documents/index.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";
import { studiedByDay } from "../people/studied.ts";
import type { Reaction } from "./reactions.ts";

/** Whoever flies home over midnight studies on the same day again. */
const STILL_OPEN = 2;

/**
 * Phones only say which words were studied on which day, with each answer or when they come out of a drawer. All figures
 * are counted from that: no phone has to know what was done on another one.
 */
export const countedStudy: Reaction = {
  name: "counted-study",
  follows: [wordsOfMonth],
  person: (_, { uid }) => uid,
  async react(documents, { uid = "" }) {
    if (!hasStudied(documents, uid)) return;
    await documents.put({ do: "merge", path: dayProgress.at(uid), changes: countDays(documents, uid) });
    const { today, counts } = studyDaysOf(documents, uid);
    const { streak, flames } = streakOn(today, counts);
    await documents.put(
      {
        do: "merge",
        path: userStatistics.at(uid),
        changes: [
          userStatistics.change("streak", "set", {
            todayAchieved: (counts[today]?.studied ?? 0) >= DAILY_GOAL,
            streak,
            streakDate: documents.now,
            flameStatesStart: today,
            flameStates: flames.map((flame) => FLAMES.indexOf(flame)),
          }),
        ],
      },
      {
        do: "merge",
        path: latestActivity.at(uid),
        changes: [
          latestActivity.change("streak", "set", streak),
          latestActivity.change(["counts", today], "set", counts[today] ?? NO_WORDS),
        ],
      },
    );
  },
};

const hasStudied = (documents: Documents, uid: string) =>
  documents.readFields(dayProgress.at(uid), [dayProgress.nameOf("studied")]) !== null;

/** Counts the days that have lists, and takes away those of days to which nobody can add any more. */
function countDays(documents: Documents, uid: string): Change[] {
  const progress = dayProgress.in(documents, uid);
  const days = Object.keys(progress.studied);
  const wordsIn = (named: "studied" | "leveled") =>
    studiedByDay(documents, uid, { of: wordsOfMonth, named, days });
  const [studied, leveled] = [wordsIn("studied"), wordsIn("leveled")];
  const counts = countsOf(progress);
  const count = (day: Day): DayCounts => ({
    studied: Math.max(counts[day]!.studied, new Set(studied[day]).size),
    leveled: Math.max(counts[day]!.leveled, new Set(leveled[day]).size),
  });
  const lastOpen = addDays(dayOf(documents.now, "UTC"), -STILL_OPEN);
  return [
    ...days.map((day) => dayProgress.change(["counts", day], "set", count(day))),
    ...(["studied", "leveled", "fresh"] as const).flatMap((list) =>
      Object.keys(progress[list])
        .filter((day) => day < lastOpen)
        .map((day) => dayProgress.change([list, day], "delete")),
    ),
  ];
}
