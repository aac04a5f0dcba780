/**
 * Choices and small counters of a learner that other devices take over late or never. The phone numbers them;
 * "users/<uid>/private/data_background" names them. A field without a name there stays on the phone.
 */
import { unreadArticles } from "./articles.ts";
import { CATEGORIES } from "./categories.ts";
import { flag, type Kind, list, mapOf, type Of, switches, text, whole } from "./kinds.ts";
import { field, record } from "./record.ts";

/** How the reader shows a text. The third place holds 0, 1 or 2. */
type ArticleSettings = readonly [boolean, boolean, number, boolean, boolean];
const ARTICLE_SETTINGS: ArticleSettings = [true, true, 1, true, true];

const articleSettings: Kind<ArticleSettings> = {
  read: (stored) =>
    Array.isArray(stored)
      ? (ARTICLE_SETTINGS.map((usual, place) =>
          typeof stored[place] === typeof usual ? stored[place] : usual,
        ) as unknown as ArticleSettings)
      : undefined,
  write: (value) => value,
};

/** Topics to choose from: categories without those that the app itself uses. */
export const TOPICS = CATEGORIES.filter((name) => !["lesson", "start", "review"].includes(name));

const on = (count: number) => Array.from({ length: count }, () => true);

/** The word filters have a switch for each HSK level 1 to 7 and one for words without a level. */
export const localPreferences = record("LocalPreferences", {
  articleSettings: field(["article_settings", "0"], articleSettings, ARTICLE_SETTINGS),
  introLearningPathShown: field(["intro_learning_path_shown", "1"], list(flag), [false]),
  /** Guided tours, by their ids: true once they were played. */
  playedShowcase: field(["played_showcase", "2"], mapOf(flag), {}),
  readingSpeed: field(["reading_speed", "3"], text, "0.8"),
  savedListHskLevels: field(["saved_list_hsk_levels", "4"], switches(8), on(8)),
  savedListOn: field(["saved_list_on", "5"], flag, false),
  savedListWordLevels: field(["saved_list_word_levels", "6"], switches(6), on(6)),
  savedHskLevels: field(["saved_hsk_levels", "7"], switches(8), on(8)),
  savedOn: field(["saved_on", "8"], flag, true),
  savedWordLevels: field(["saved_word_levels", "9"], switches(6), on(6)),
  showReadingMenu: field(["show_reading_menu", "10"], flag, true),
  textSizeSmall: field(["text_size_small", "11"], flag, true),
  unreadArticles: field(["unread_articles", "12"], unreadArticles, {
    unreadLessons: [],
    unreadPrivate: [],
    unreadShared: [],
  }),
  todaySpeakingMillis: field([null, "13"], whole, 0),
  /** The section last open on each tab: the key of its title in the table of texts. */
  lessonsSection: field(["home_screen", "14"], text, "g764"),
  selectedTopics: field(["selected_topics", "15"], list(text), TOPICS),
  userSection: field(["user_screen", "16"], text, "pj31"),
  articlesSection: field(["upload_screen", "17"], text, "b92x"),
  practiceSection: field(["treasure_screen", "18"], text, "ljo8"),
  reviewLastReviewed: field(["review_last_reviewed", "19"], text, ""),
  reviewTimestamp: field(["review_timestamp", "20"], whole, 0),
  reviewDaysBefore: field(["review_days_before", "21"], whole, 7),
});
export interface LocalPreferences extends Of<typeof localPreferences> {}

export const DEFAULT_PREFERENCES: LocalPreferences = localPreferences.fromPhone({}, () => {});
