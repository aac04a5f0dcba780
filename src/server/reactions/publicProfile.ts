import { userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { dayProgress } from "../../rules/study/dayProgress.ts";
import { sumCounts, sumWords, usageSummary, userStatistics } from "../../rules/study/statistics.ts";
import { takingPauses } from "../limits/index.ts";
import { streakOf } from "../people/daysOfPerson.ts";
import { placeOfProfile } from "../people/profileOfAccount.ts";
import type { Reaction } from "./reactions.ts";

/** A figure or a short list: the profile is read by many. */
const LONGEST = 1000;

/** What friends see of a person's progress is taken from documents that only this person may read. */
export const publicProfile: Reaction = {
  name: "public-profile",
  follows: [userStatistics, dayProgress, userSettings, usageSummary],
  // One after the other: what was read before a pause must not replace what came meanwhile.
  person: (_, { uid }) => uid,
  async react(documents, { uid = "" }) {
    // After ten years these documents take some milliseconds each.
    const pause = takingPauses();
    const statistics = userStatistics.in(documents, uid);
    const settings = documents.read(userSettings.at(uid));
    const { birthday, favoriteCategories, hsk } = userSettings.fromCloud(settings);
    const activity = documents.read(usageSummary.at(uid));
    const { usage, timezone } = usageSummary.fromCloud(activity);
    await pause();
    const streak = documents.read(dayProgress.at(uid)) ? streakOf(documents, uid) : undefined;
    await pause();
    const figures = userProfile.part({
      streak,
      totalWordsStudied: statistics.wordsStudied && sumWords(statistics.wordsStudied),
      totalArticlesCompleted: statistics.articlesCompleted && sumCounts(statistics.articlesCompleted),
      articlesCountByCategory: statistics.articlesCountByCategory,
      timeSpent: activity?.usage === undefined ? undefined : sumCounts(usage),
      timeZone: timezone,
      // Who has not chosen a level yet shows none.
      hsk: settings?.hsk === undefined ? undefined : hsk,
      birthday,
      topics: favoriteCategories,
    });
    const short = Object.entries(figures).filter(([, value]) => JSON.stringify(value).length <= LONGEST);
    // After the account was deleted there is nothing to show, and nothing may come back.
    if (short.length === 0) return;
    const data = { user_id: uid, ...Object.fromEntries(short) };
    await documents.put({ do: "merge", path: placeOfProfile(documents, uid), data });
  },
};
