import type { Change } from "../../cloud/documents.ts";
import {
  entryOfText,
  rowOfEntry,
  rowChange,
  lessonRows,
  lessonWords,
} from "../../rules/texts/textListEntry.ts";
import { learningTextFromDocument, lessonText } from "../../rules/texts/texts.ts";
import { HSK_LEVELS } from "../../rules/words/hskLevels.ts";
import type { Reaction } from "./reactions.ts";

/** The lists of lessons, and of the words they teach, follow the lessons. */
export const lessonLists: Reaction = {
  name: "lesson-lists",
  follows: [lessonText],
  react(documents, { text: id = "" }, path) {
    const data = documents.read(path);
    // While a lesson is done again, its rows stay as they are.
    if (data?.stable === false && data.active !== false) return;
    const lesson = data?.active === false ? undefined : learningTextFromDocument(id, "lesson", data);
    for (const level of HSK_LEVELS) {
      const isHere = lesson?.hskLevel === level;
      const keep = (list: string, change: Change) => {
        if (!isHere && documents.read(list) === null) return;
        void documents.put({ do: "merge", path: list, changes: [change] });
      };
      const row = isHere ? rowOfEntry(entryOfText(lesson), "") : undefined;
      keep(lessonRows.at(level), rowChange(id, row));
      keep(lessonWords.at(level), rowChange(id, row && lesson!.words));
    }
  },
};
