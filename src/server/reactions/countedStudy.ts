import type { Change } from "../../cloud/documents.ts";
import { addDays, type Day, dayOf } from "../../rules/calendar.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { type DayCounts, dayProgress } from "../../rules/study/dayProgress.ts";
import { wordsOfMonth } from "../../rules/study/months.ts";
import { latestActivity, userStatistics } from "../../rules/study/statistics.ts";
import { countsOf, DAILY_GOAL, FLAMES, NO_WORDS, streakOn } from "../../rules/study/studyDays.ts";
import { wordProgress, wordProgressFromDocument } from "../../rules/words/wordProgress.ts";
import { SHOWN_LEVELS, shownLevel } from "../../rules/words/wordSchedule.ts";
import { leavingPerson } from "../collections/notes.ts";
import type { Documents } from "../documents/index.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";
import { studiedByDay } from "../people/studied.ts";
import { takingPauses } from "../limits/index.ts";
import type { Reaction } from "./reactions.ts";

/** Whoever flies home over midnight studies on the same day again. */
const STILL_OPEN = 2;
/** What tells a word's level. Documents of long ago only count answers. */
const LEVEL_FIELDS = ["simplified", "level", "userWordLevel", "timesCorrect", "timesIncorrect"];

/**
 * Phones only say which words were studied on which day. When somebody ends a session, or their tablet comes out of
 * its drawer, all figures are counted from that: no phone has to know what was done on another one.
 */
export const countedStudy: Reaction = {
  name: "counted-study",
  // Earlier versions only tell the time of the last exercise.
  follows: [dayProgress, userProfile],
  concerns: ({ before, after }) =>
    before?.sittings !== after?.sittings || before?.last_exercise_time !== after?.last_exercise_time,
  person: (_, { uid }) => uid,
  async react(documents, { uid = "" }) {
    if (!hasStudied(documents, uid)) return;
    await documents.put({ do: "merge", path: dayProgress.at(uid), changes: countDays(documents, uid) });
    const { today, counts } = studyDaysOf(documents, uid);
    const { streak, flames } = streakOn(today, counts);
    const wordsStudied = await countWords(documents, uid);
    if (!hasStudied(documents, uid)) return;
    await documents.put(
      {
        do: "merge",
        path: userStatistics.at(uid),
        changes: [
          userStatistics.change("wordsStudied", "set", wordsStudied),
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

/** When an account is deleted, nothing may come back. */
const hasStudied = (documents: Documents, uid: string) =>
  documents.readFields(dayProgress.at(uid), ["sittings"]) !== null &&
  documents.read(leavingPerson.at(uid)) === null;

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

/** For each HSK level, how many words stand at each word level. */
async function countWords(documents: Documents, uid: string): Promise<Record<string, number[]>> {
  const counts: Record<string, number[]> = {};
  const pause = takingPauses();
  const where = [["user_id", "==", uid]] as const;
  for (const path of await documents.findManyPaths({ collection: wordProgress.collection(), where })) {
    await pause();
    const word = wordProgressFromDocument(documents.readFields(path, LEVEL_FIELDS), 0, () => {});
    if (!word || word.userWordLevel < 0) continue;
    const ofLevel = (counts[`hsk${word.hskLevel}`] ??= SHOWN_LEVELS.map(() => 0));
    ofLevel[shownLevel(word)]! += 1;
  }
  return counts;
}
