import type { Data } from "../../cloud/documents.ts";
import { userStatistics } from "../../rules/study/statistics.ts";
import { wordProgress, wordProgressFromDocument } from "../../rules/words/wordProgress.ts";
import { SHOWN_LEVELS, shownLevel } from "../../rules/words/wordSchedule.ts";
import type { Documents } from "../documents/index.ts";
import type { Reaction } from "./reactions.ts";

/** Undefined for a word that was never answered rightly: it isn't studied yet. */
function levelsOf(stored: Data | null) {
  const word = wordProgressFromDocument(stored, 0, () => {});
  return word && word.userWordLevel >= 0
    ? { ofLevel: `hsk${word.hskLevel}`, wordLevel: shownLevel(word) }
    : undefined;
}

/** For each HSK level, how many words somebody knows how well. Counted anew when a word has risen, on whatever phone. */
export const countedWords: Reaction = {
  name: "counted-words",
  follows: [wordProgress],
  concerns({ before, after }) {
    const [from, to] = [levelsOf(before), levelsOf(after)];
    return to !== undefined && (from?.ofLevel !== to.ofLevel || from.wordLevel !== to.wordLevel);
  },
  person: (_, { uid }) => uid,
  async react(documents, { uid = "" }, path) {
    if (!documents.readFields(path, ["user_id"])) return;
    await documents.put({
      do: "merge",
      path: userStatistics.at(uid),
      changes: [userStatistics.change("wordsStudied", "set", countWords(documents, uid))],
    });
  },
};

function countWords(documents: Documents, uid: string): Record<string, number[]> {
  const counts: Record<string, number[]> = {};
  for (const { fields, count } of documents.countAlike(wordProgress.collection(), uid)) {
    // Which words they are makes no difference.
    const levels = levelsOf({ ...fields, simplified: "" });
    if (levels) (counts[levels.ofLevel] ??= SHOWN_LEVELS.map(() => 0))[levels.wordLevel]! += count;
  }
  return counts;
}
