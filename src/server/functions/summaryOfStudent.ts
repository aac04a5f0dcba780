import { userStatistics } from "../../rules/study/statistics.ts";
import { SHOWN_LEVELS } from "../../rules/words/wordSchedule.ts";
import type { CloudFunction } from "../functionContext.ts";
import { mustTeach } from "../people/classMembers.ts";

export const summaryOfStudent: CloudFunction<"summaryOfStudent"> = ({ studentId }, context) => {
  mustTeach(studentId, context);
  const stored = context.documents.read(userStatistics.at(studentId));
  const { wordsStudied = {} } = userStatistics.fromCloud(stored);
  const counts = Object.values(wordsStudied);
  return {
    totalWordsStudied: SHOWN_LEVELS.map((level) => counts.reduce((sum, of) => sum + (of[level] ?? 0), 0)),
    hskWordsStudiedMap: Object.fromEntries(
      Object.entries(wordsStudied).map(([level, of]) => [level.replace("hsk", ""), of]),
    ),
  };
};
