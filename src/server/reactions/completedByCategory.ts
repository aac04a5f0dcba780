import { categoryNamed } from "../../content/categories.ts";
import { userStatistics } from "../../content/statistics.ts";
import { textProgress } from "../../content/textProgress.ts";
import type { Reaction } from "./reactions.ts";

/** How many texts of each category a learner has completed: the awards ask for it. */
export const completedByCategory: Reaction = {
  name: "completed-by-category",
  follows: ["cn_articles_user_progress/{record}"],
  concerns: ({ before, after }) => (before?.completed_date ?? null) !== (after?.completed_date ?? null),
  async react(documents, _, path) {
    const uid = documents.read(path)?.user_id;
    if (typeof uid !== "string") return;
    const records = documents.find({
      collection: "cn_articles_user_progress",
      where: [
        ["user_id", "==", uid],
        [textProgress.nameOf("completedDate"), ">", 0],
      ],
    });
    const counts: Record<string, number> = {};
    for (const { data } of records) {
      const id = typeof data.text_id === "string" ? data.text_id : "";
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
