import type { Change } from "../../cloud/documents.ts";
import { dayProgress } from "../../rules/study/dayProgress.ts";
import type { Reaction } from "./reactions.ts";

/**
 * A phone counts the words it knows of. Two that study without a connection both add to the lists of the day,
 * and only here both are seen. A count never falls: lists are cut when the next day begins.
 */
export const countedDays: Reaction = {
  name: "counted-days",
  follows: [dayProgress],
  async react(documents, _, path) {
    const { counts, studied, leveled } = dayProgress.fromCloud(documents.read(path));
    const changes = Object.keys(studied).flatMap((day): Change[] => {
      const counted = counts[day] ?? { studied: 0, leveled: 0 };
      const listed = [studied[day]?.length ?? 0, leveled[day]?.length ?? 0] as const;
      const [all, risen] = [Math.max(counted.studied, listed[0]), Math.max(counted.leveled, listed[1])];
      const isRight = all === counted.studied && risen === counted.leveled;
      return isRight ? [] : [dayProgress.change(["counts", day], "set", { studied: all, leveled: risen })];
    });
    if (changes.length > 0) await documents.put({ do: "merge", path, changes });
  },
};
