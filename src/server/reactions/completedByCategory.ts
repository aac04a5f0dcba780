import { lastSegment } from "../../cloud/documents.ts";
import { categoryNamed } from "../../content/categories.ts";
import { userStatistics } from "../../content/statistics.ts";
import { textProgress } from "../../content/textProgress.ts";
import { takingPauses } from "../turns/index.ts";
import type { Reaction } from "./reactions.ts";

/** How many texts of each category a learner has completed: the awards ask for it. */
export const completedByCategory: Reaction = {
  name: "completed-by-category",
  follows: ["cn_articles_user_progress/{record}"],
  concerns: ({ before, after }) => (before?.completed_date ?? null) !== (after?.completed_date ?? null),
  person(documents, _, path) {
    const uid = documents.read(path)?.user_id;
    return typeof uid === "string" ? uid : undefined;
  },
  async react(documents, { uid }) {
    if (uid === undefined) return;
    const records = documents.findPaths({
      collection: "cn_articles_user_progress",
      where: [
        ["user_id", "==", uid],
        [textProgress.nameOf("completedDate"), ">", 0],
      ],
    });
    const pause = takingPauses();
    const counts: Record<string, number> = {};
    for (const record of records) {
      await pause();
      const id = lastSegment(record).slice(uid.length + 1);
      const text = documents.read(`cn_articles_lessons/${id}`) ?? documents.read(`cn_articles_private/${id}`);
      if (typeof text?.category !== "string") continue;
      const category = categoryNamed(text.category);
      counts[category] = (counts[category] ?? 0) + 1;
    }
    await documents.put({
      do: "merge",
      path: `users/${uid}/private/data_summary`,
      changes: [userStatistics.change("articlesCountByCategory", "set", counts)],
    });
  },
};
