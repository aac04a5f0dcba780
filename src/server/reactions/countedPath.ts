import type { Change } from "../../cloud/documents.ts";
import { dayOf, weekKey } from "../../rules/calendar.ts";
import { sectionsOfPath, userStatistics } from "../../rules/study/statistics.ts";
import { learningPath } from "../../rules/texts/learningPath.ts";
import { pathSectionsOf } from "../../rules/texts/pathSections.ts";
import { lessonRows, textRows } from "../../rules/texts/textListEntry.ts";
import { textProgress, typeOfTextId } from "../../rules/texts/textProgress.ts";
import { HSK_LEVELS } from "../../rules/words/hskLevels.ts";
import { takingPauses } from "../limits/index.ts";
import { timeZoneOf } from "../people/daysOfPerson.ts";
import { isCompletion, writer } from "./completedTexts.ts";
import type { Reaction } from "./reactions.ts";

const COMPLETION = [textProgress.nameOf("textId"), "completion", "completed_date"];

/**
 * How far somebody is in the sections of the learning path. Lessons completed on any phone count, and what a section
 * had reached stays.
 */
export const countedPath: Reaction = {
  name: "counted-path",
  follows: [learningPath, textProgress],
  concerns: (change) => isCompletion(change) || change.path.includes("/learning_path_"),
  person: writer,
  async react(documents, { uid }) {
    if (uid === undefined) return;
    const pause = takingPauses();
    const completionOf = (id: string) =>
      textProgress.fromCloud(documents.readFields(textProgress.at(uid, id), COMPLETION), () => {})
        ?.completion;
    const week = weekKey(dayOf(documents.now, timeZoneOf(documents, uid))).replace("-", "_");
    const counted = sectionsOfPath(userStatistics.in(documents, uid));
    for (const level of HSK_LEVELS) {
      const path = learningPath.in(documents, uid, level);
      if (path.pathIds.length === 0) continue;
      const completed = new Set<string>();
      for (const id of path.pathIds) {
        if (completionOf(id) === 1) completed.add(id);
        await pause();
      }
      const { rows } = textRows.fromCloud(documents.read(lessonRows.at(level)));
      // One that was withdrawn has no ring.
      const isThere = (id: string) => Object.hasOwn(rows, id) || typeOfTextId(id) === "intro";
      await pause();
      const changes = pathSectionsOf(path, level, (id) => completed.has(id))
        .filter(({ isOpen }) => isOpen)
        .flatMap(({ number, ids }): Change[] => {
          const lessons = ids.filter(isThere);
          const studied = lessons.filter((id) => completed.has(id)).length;
          const missing = lessons.length - studied;
          const before = counted.get(`${level}_${number}`) ?? { studied: 0, missing: Infinity };
          // The last one that was missing can also have been withdrawn.
          const isFurther =
            studied > before.studied || (studied === before.studied && missing < before.missing);
          if (studied === 0 || !isFurther) return [];
          const keys = ["learningPathProgress", week, `hsk${level}`, String(number)] as const;
          return [userStatistics.change(keys, "set", { studied, missing })];
        });
      if (changes.length === 0) continue;
      await documents.put({
        do: "merge",
        path: userStatistics.at(uid),
        changes: [...changes, userStatistics.change("updated", "now")],
      });
    }
  },
};
