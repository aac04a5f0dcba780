/** Choices of a learner that other devices take over late or never. */

import {
  flag,
  type Kind,
  list,
  mapOf,
  type Of,
  switches,
  text,
  whole,
  like,
  mapFrom,
} from "../records/kinds.ts";
import { field, optional, recordAt } from "../records/record.ts";
import { CATEGORIES } from "../texts/categories.ts";
import { unreadTexts } from "../texts/textListEntry.ts";
import { HSK_NAMES } from "../words/hskLevels.ts";
import { SHOWN_LEVELS } from "../words/wordSchedule.ts";

/** How the reader shows a text. The third place holds 0, 1 or 2. */
type ArticleSettings = readonly [boolean, boolean, number, boolean, boolean];
export const ARTICLE_SETTINGS: ArticleSettings = [true, true, 1, true, true];

const articleSettings: Kind<ArticleSettings> = {
  shape: { is: "places", of: [flag.shape, flag.shape, whole.shape, flag.shape, flag.shape] },
  read: (stored) =>
    Array.isArray(stored)
      ? (ARTICLE_SETTINGS.map((usual, index) =>
          typeof stored[index] === typeof usual ? stored[index] : usual,
        ) as unknown as ArticleSettings)
      : undefined,
  write: (value) => value,
};

/** Topics to choose from: categories without those that the app itself uses. */
export const TOPICS = CATEGORIES.filter((name) => !["lesson", "start", "review"].includes(name));

/** That many switches, all on. */
const on = (count: number) => Array.from({ length: count }, () => true);

/** The word filters have a switch for each HSK level and one for words without a level … */
const HSK_SWITCHES = HSK_NAMES.length;
/** … and one for words never practised before that of each word level. */
const WORD_LEVEL_SWITCHES = SHOWN_LEVELS.length + 1;

/** Of reading aloud, until a learner chooses another. */
export const USUAL_SPEED = "0.8";

export const localPreferences = recordAt("users/{uid}/private/data_background", "LocalPreferences", {
  articleSettings: field("article_settings", articleSettings, ARTICLE_SETTINGS),
  introLearningPathShown: field("intro_learning_path_shown", list(flag), [false]),
  /** Guided tours, by their ids: true once they were played. */
  playedShowcase: field("played_showcase", mapOf(flag), {}),
  readingSpeed: field("reading_speed", text, USUAL_SPEED),
  savedHskLevels: field("saved_hsk_levels", switches(HSK_SWITCHES), on(HSK_SWITCHES)),
  savedOn: field("saved_on", flag, true),
  savedWordLevels: field("saved_word_levels", switches(WORD_LEVEL_SWITCHES), on(WORD_LEVEL_SWITCHES)),
  showReadingMenu: field("show_reading_menu", flag, true),
  textSizeSmall: field("text_size_small", flag, true),
  unreadTexts: field("unread_articles", unreadTexts, {
    unreadLessons: [],
    unreadPrivate: [],
    unreadShared: [],
  }),
  /**
   * The section last open on each tab, if one was chosen: the key of its title in the table of texts. Asked
   * for by the tab's name, `${tab}Section`.
   */
  lessonsSection: optional("home_screen", text),
  selectedTopics: field("selected_topics", list(text), TOPICS),
  userSection: optional("user_screen", text),
  articlesSection: optional("upload_screen", text),
  practiceSection: optional("treasure_screen", text),
});
export interface LocalPreferences extends Of<typeof localPreferences> {}

/** In the same document, but always up to date. */
export const speakingTime = recordAt(localPreferences.address, "SpeakingTime", {
  /** Milliseconds of speaking exercises: "20270131". */
  byDay: field("audio_exercises", mapFrom(like("20270131"), whole, 1000), {}),
});
export interface SpeakingTime extends Of<typeof speakingTime> {}
