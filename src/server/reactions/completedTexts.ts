import { lastSegment } from "../../cloud/documents.ts";
import { userStatistics } from "../../rules/study/statistics.ts";
import { categoryNamed } from "../../rules/texts/categories.ts";
import { completedLessons, textProgress, type TextProgress } from "../../rules/texts/textProgress.ts";
import { lessonText, privateText } from "../../rules/texts/texts.ts";
import type { ChangedDocument, Documents } from "../documents/index.ts";
import { takingPauses } from "../limits/index.ts";
import type { Reaction } from "./reactions.ts";

export const isCompletion = ({ before, after }: ChangedDocument) =>
  (before?.completed_date ?? null) !== (after?.completed_date ?? null) ||
  (before?.completion === 1) !== (after?.completion === 1);

export function writer(documents: Documents, _: unknown, path: string): string | undefined {
  const uid = documents.readFields(path, ["user_id"])?.user_id;
  return typeof uid === "string" ? uid : undefined;
}

/**
 * How many texts of each category a learner has completed, which the awards ask for, and how many lessons of each
 * level, which friends see.
 */
export const completedTexts: Reaction = {
  name: "completed-texts",
  follows: [textProgress],
  concerns: isCompletion,
  person: writer,
  async react(documents, { uid }) {
    if (uid === undefined) return;
    const records = await documents.findManyPaths({
      collection: textProgress.collection(),
      where: [["user_id", "==", uid]],
    });
    const pause = takingPauses();
    const completed: TextProgress[] = [];
    const categories: Record<string, number> = {};
    for (const record of records) {
      await pause();
      const progress = textProgress.fromCloud(documents.read(record));
      if (progress?.completion !== 1) continue;
      completed.push(progress);
      const id = lastSegment(record).slice(uid.length + 1);
      const text =
        documents.readFields(lessonText.at(id), ["category"]) ??
        documents.readFields(privateText.at(id), ["category"]);
      if (typeof text?.category !== "string") continue;
      const category = categoryNamed(text.category);
      categories[category] = (categories[category] ?? 0) + 1;
    }
    const lessons = [...completedLessons(completed)].map(([level, count]) => [`hsk${level}`, count]);
    await documents.put({
      do: "merge",
      path: userStatistics.at(uid),
      changes: [
        userStatistics.change("articlesCountByCategory", "set", categories),
        userStatistics.change("articlesCompleted", "set", Object.fromEntries(lessons)),
      ],
    });
  },
};
