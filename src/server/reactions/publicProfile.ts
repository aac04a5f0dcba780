import type { Data, Value } from "../../cloud/documents.ts";
import { sumCounts, sumWords, usageSummary, userStatistics } from "../../content/statistics.ts";
import type { Reaction } from "./reactions.ts";

/** What friends see of a person's progress is taken from documents that only this person may read. */
export const publicProfile: Reaction = {
  name: "public-profile",
  follows: ["users/{uid}/private/data_summary", "users/{uid}/private/data", "athena/{uid}"],
  async react(documents, { uid = "" }) {
    const own = (name: string) => documents.read(`users/${uid}/private/${name}`);
    const statistics = userStatistics.fromCloud(own("data_summary"));
    const settings = own("data");
    const activity = documents.read(`athena/${uid}`);
    const figures: Record<string, Value | undefined> = {
      streak: statistics.streak?.streak,
      total_words_studied: statistics.wordsStudied && sumWords(statistics.wordsStudied),
      total_articles_completed: statistics.articlesCompleted && sumCounts(statistics.articlesCompleted),
      articles_count_by_category: statistics.articlesCountByCategory,
      time_spent: activity?.usage && sumCounts(usageSummary.fromCloud(activity).usage),
      time_zone: activity?.timezone,
      hsk: settings?.hsk,
      birthday: settings?.birthday,
      topics: settings?.favorite_categories,
    };
    const data = Object.fromEntries(
      Object.entries(figures).filter(([, value]) => value !== undefined),
    ) as Data;
    // After the account was deleted there is nothing to show, and nothing may come back.
    if (Object.keys(data).length === 0) return;
    await documents.put({ do: "merge", path: `users/${uid}`, data: { user_id: uid, ...data } });
  },
};
