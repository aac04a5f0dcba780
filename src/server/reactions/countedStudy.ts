import type { Change } from "../../cloud/documents.ts";
import { addDays, type Day, dayOf, startOfMonth } from "../../rules/calendar.ts";
import { TEN_YEARS } from "../../rules/records/shape.ts";
import {
  type DayCounts,
  type DayProgress,
  dayProgress,
  countsOf,
  NO_COUNTS,
} from "../../rules/study/dayProgress.ts";
import { wordsOfMonth } from "../../rules/study/months.ts";
import { latestActivity, userStatistics } from "../../rules/study/statistics.ts";
import { DAILY_GOAL, FLAMES, streakOn } from "../../rules/study/streak.ts";
import type { Documents } from "../documents/index.ts";
import { takingPauses } from "../limits/index.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";
import { studiedByDay } from "../people/studied.ts";
import type { Reaction } from "./reactions.ts";

/** In days. Whoever flies home over midnight studies on the same day again. */
const LISTS_STAY = 2;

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
    const path = dayProgress.at(uid);
    const progress = withoutImpossible(dayProgress.in(documents, uid), dayOf(documents.now, "UTC"));
    if (progress.changes.length > 0) void documents.put({ do: "merge", path, changes: progress.changes });
    // Whoever was away for weeks tells of several months, and each of them may be long.
    const pause = takingPauses();
    for (const month of new Set(progress.days.map(startOfMonth))) {
      void documents.put({ do: "merge", path, changes: countMonth(documents, uid, month) });
      await pause();
    }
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
          latestActivity.change(["counts", today], "set", counts[today] ?? NO_COUNTS),
        ],
      },
    );
  },
};

const hasStudied = (documents: Documents, uid: string) =>
  documents.readFields(dayProgress.at(uid), [dayProgress.nameOf("studied")]) !== null;

const LISTS = ["studied", "leveled", "fresh"] as const;
const listedDays = (progress: DayProgress) => [
  ...new Set(LISTS.flatMap((list) => Object.keys(progress[list]))),
];

/** Nobody studied more than ten years ago, nor after tomorrow, which may have begun where they are. */
function withoutImpossible(progress: DayProgress, today: Day): { days: readonly Day[]; changes: Change[] } {
  const [first, last] = [addDays(today, -TEN_YEARS.days), addDays(today, 1)];
  const isPossible = (day: Day) => first <= day && day <= last;
  const tooMany = Object.keys(progress.counts).toSorted().slice(0, -TEN_YEARS.days);
  return {
    days: listedDays(progress).filter(isPossible),
    changes: [
      ...LISTS.flatMap((list) =>
        Object.keys(progress[list])
          .filter((day) => !isPossible(day))
          .map((day) => dayProgress.change([list, day], "delete")),
      ),
      ...tooMany.map((day) => dayProgress.change(["counts", day], "delete")),
    ],
  };
}

/** Counts the days of a month that have lists, and takes these away when nobody can add to the day any more. */
function countMonth(documents: Documents, uid: string, month: Day): Change[] {
  const progress = dayProgress.in(documents, uid);
  const days = listedDays(progress).filter((day) => startOfMonth(day) === month);
  const wordsIn = (named: "studied" | "leveled") =>
    studiedByDay(documents, uid, { of: wordsOfMonth, named, days: [month] });
  const [studied, leveled] = [wordsIn("studied"), wordsIn("leveled")];
  const counts = countsOf(progress);
  const count = (day: Day): DayCounts => ({
    studied: Math.max(counts[day]!.studied, new Set(studied[day]).size),
    leveled: Math.max(counts[day]!.leveled, new Set(leveled[day]).size),
  });
  const lastOpen = addDays(dayOf(documents.now, "UTC"), -LISTS_STAY);
  return days.flatMap((day) => [
    ...(Object.hasOwn(progress.studied, day) ? [dayProgress.change(["counts", day], "set", count(day))] : []),
    ...LISTS.filter((list) => day < lastOpen && Object.hasOwn(progress[list], day)).map((list) =>
      dayProgress.change([list, day], "delete"),
    ),
  ]);
}
