import { LARGEST_DOCUMENT } from "../../cloud/protocol.ts";
import { HSK_LEVELS } from "../../rules/words/levels.ts";
import { isPicture, sharedProfile, userProfile } from "../../rules/people/profiles.ts";
import {
  addsTo,
  admins,
  anyone,
  atMost,
  both,
  countsUp,
  editors,
  either,
  fits,
  includesMe,
  includesText,
  isOn,
  not,
  only,
  own,
  ownEntryIn,
  search,
  signedIn,
  type Condition,
} from "./conditions.ts";
import { answers, counted, growing, type Hearing, writing } from "./heard.ts";
import type { Addressed } from "../../rules/records/address.ts";
import { address } from "../../rules/records/address.ts";
import { answersTo } from "../../rules/texts/answers.ts";
import { articleTokens } from "../../rules/texts/articleQuota.ts";
import { campaignClicks } from "../../rules/people/campaigns.ts";
import { characterProgress } from "../../rules/words/characterProgress.ts";
import { chatMessage, supportChatSummary } from "../../rules/support/chats.ts";
import { chosenPictures, wordDetails } from "../../rules/words/words.ts";
import { classLessonArticle, invitation, teacherClass } from "../../rules/people/classes.ts";
import { dayProgress } from "../../rules/study/dayProgress.ts";
import {
  deviceKey,
  deviceList,
  leavingPerson,
  reminderPlan,
  rowHolders,
  teaching,
  toldFollowers,
  toldReaders,
  untoldNotice,
  ownTeacher,
} from "./notes.ts";
import { family } from "../../rules/people/families.ts";
import {
  favoriteTexts,
  lessonRows,
  lessonWords,
  linkedTexts,
  sharedRows,
  writtenRows,
} from "../../rules/texts/articles.ts";
import { feedbackThread } from "../../rules/support/feedback.ts";
import { learningPath } from "../../rules/texts/learningPath.ts";
import { lessonFigures } from "../../rules/texts/lessonFigures.ts";
import { lessonText, privateText } from "../../rules/texts/texts.ts";
import { localPreferences } from "../../rules/people/preferences.ts";
import { noticeList, pushAccess } from "../../rules/people/notice.ts";
import { regionStandings } from "../../rules/study/standings.ts";
import { replacedTexts } from "../../rules/interfaceTexts.ts";
import { textProgress } from "../../rules/texts/textProgress.ts";
import { textsOfMonth, wordsOfMonth } from "../../rules/study/months.ts";
import { timingIssue } from "../../rules/texts/timingIssues.ts";
import { usageSummary, userStatistics } from "../../rules/study/statistics.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { versionList } from "../../rules/version.ts";
import { wordProgress } from "../../rules/words/wordProgress.ts";

export interface Rule {
  /** One document by its path. */
  readonly read?: Condition;
  /** Several, by a query. */
  readonly list?: Condition;
  /** Stands for `create`, `change` and `delete` where these are missing. */
  readonly write?: Condition;
  readonly create?: Condition;
  readonly change?: Condition;
  readonly delete?: Condition;
  /** Left out for everybody but the person whose document it is, and administrators. */
  readonly hidden?: readonly string[];
  /**
   * The field that names whose document it is; null where it belongs to nobody. The server fills it in, whatever
   * the app says. The document is deleted with its person, as is all that has "{uid}" right behind its collection.
   */
  readonly owner?: string | null;
  /** Belongs to a document of this other line, which has a name in braces in common, and is deleted with it. */
  readonly partOf?: Addressed;
  /** Lists of people. Quickly searched with "has"; who deletes the account is taken out. */
  readonly people?: readonly string[];
  /** Lists by the owner are quick, however many documents there are, and by these fields too. */
  readonly indexed?: readonly string[];
  /**
   * Other fields that the server fills in: "writer" is who wrote last, "email" the address of their account,
   * "moment" the time of the tap, "arrival" that of the write, for those who ask what is new since their last
   * visit, "creation" that of the first one.
   */
  readonly stamps?: Readonly<Record<string, "writer" | "email" | "moment" | "arrival" | "creation">>;
  /**
   * How long people may make a field: a text in characters, all else in characters of JSON. Others and the server read
   * it, and what is long for one is long for all of them. Fields that aren't named here end at `longest`.
   */
  readonly lengths?: Readonly<Record<string, number>>;
  /** Otherwise `USUAL_LENGTH`. */
  readonly longest?: number;
  /** What a person's write means, where others may know more than this phone did. */
  readonly heard?: Hearing;
  /** Lists to which people only add: the server says in each entry who it is from, in which role and when. */
  readonly signed?: readonly string[];
}

interface Collection extends Rule {
  /** The records that it holds, or only where these lie. */
  readonly of: Addressed;
}

/** A list of a few thousand ids. */
export const USUAL_LENGTH = 20_000;
/** What grows every day, after ten years. */
const OF_YEARS = {
  usage: 500_000,
  day_progress: 200_000,
  days_used: 100_000,
  learning_path_progress: 200_000,
};

const ownDocument: Rule = { read: own, list: own, write: own };
const ownRecord: Rule = { ...ownDocument, owner: "user_id", stamps: { updated: "moment" } };
/** "hsk1": { "read": { "8031": 5 } } */
const countsLessons = countsUp(/^hsk[1-7]$/, /^(completed|favorites|read)$/, /^\d{1,6}$/);
/** Editors write long lists for everybody. */
const content: Rule = {
  read: anyone,
  list: signedIn,
  write: editors,
  longest: LARGEST_DOCUMENT,
  owner: null,
};
/** The words of a month, by level and day. */
const ownMonth: Rule = { ...ownDocument, longest: 200_000 };

/**
 * All collections, and who may do what. What isn't allowed here only the server may. The first line that fits a
 * path counts; "{uid}" stands for the person whose document it is.
 */
export const COLLECTIONS: readonly Collection[] = [
  // People
  {
    of: userProfile,
    read: signedIn,
    list: both(signedIn, search(10, { whole: ["user_id", "email"], begun: ["name"] })),
    write: both(
      own,
      only("user_id", "name", "email", "avatar", "imageRotation", "last_exercise_time", "updated"),
      fits("avatar", isPicture),
    ),
    hidden: ["email", "birthday", "last_exercise_time", "time_zone", "time_spent", "topics"],
    owner: "user_id",
    people: ["followers", "following"],
    indexed: ["email", "name", "streak"],
    stamps: { email: "email", updated: "moment" },
    lengths: { name: 60, avatar: 200, imageRotation: 20, last_exercise_time: 20 },
  },
  { of: articleTokens, read: own },
  { of: noticeList, read: own },
  {
    of: userStatistics,
    read: own,
    write: both(own, not("articles_count_by_category", "yearly_report_scheduled")),
    heard: counted("words_studied", "articles_completed", "learning_path_progress", "streak"),
    lengths: OF_YEARS,
  },
  { of: dayProgress, ...ownDocument, heard: growing("day_progress"), lengths: OF_YEARS },
  { of: userSettings, ...ownDocument },
  { of: localPreferences, ...ownDocument },
  { of: pushAccess, ...ownDocument },
  { of: linkedTexts, ...ownDocument },
  { of: learningPath, ...ownDocument },
  { of: deviceList, ...ownDocument },
  { of: teaching, ...ownDocument },
  { of: campaignClicks, ...ownDocument },
  // Anyone who is in a class shows the teacher what they learn: only the server enters people.
  { of: teacherClass, read: own, list: own },
  { of: classLessonArticle, read: own, list: own },
  { of: ownTeacher, read: own, list: own },
  { of: writtenRows, ...ownDocument },
  { of: sharedRows, ...ownDocument },
  { of: favoriteTexts, ...ownDocument },
  { of: wordsOfMonth, ...ownMonth },
  { of: textsOfMonth, ...ownMonth },
  {
    of: usageSummary,
    read: either(own, admins),
    write: both(own, not("country", "timezone")),
    heard: counted("streak", "day_progress"),
    lengths: OF_YEARS,
  },
  { of: sharedProfile, read: anyone, owner: "user_id" },
  {
    of: family,
    read: either(includesMe("family_users"), both(signedIn, isOn("family_invite_link_on"))),
    list: includesMe("family_users"),
    owner: "user_id",
    people: ["family_users"],
  },
  { of: toldFollowers, people: ["followers"] },
  { of: deviceKey },
  { of: leavingPerson },
  { of: reminderPlan, indexed: ["due"] },
  { of: untoldNotice },

  // What a person learned
  { of: wordProgress, ...ownRecord, heard: answers },
  { of: characterProgress, ...ownRecord, heard: writing },
  { of: textProgress, ...ownRecord, heard: growing("completion", "dialogue_progress") },
  { of: answersTo, ...ownDocument, owner: "userId" },

  // Texts
  { of: lessonText, ...content, read: signedIn, list: editors },
  {
    of: privateText,
    read: either(
      own,
      includesMe("users"),
      includesMe("students"),
      both(signedIn, includesText("visibility", "shared", "public")),
      admins,
    ),
    // Others know a text by its id. By a query they would find out who else reads it.
    list: either(own, admins),
    // What it says is changed by functions, which count the tokens.
    change: both(either(own, admins), only("users", "visibility", "active", "updated"), atMost(100, "users")),
    // Who else may read it, also in classes, when the next class begins with it, and when the last one did.
    hidden: ["users", "students", "next_start", "begun", "in_class"],
    owner: "creator",
    people: ["users", "students"],
    indexed: ["next_start"],
    stamps: { updated: "arrival" },
    lengths: { users: 5000, visibility: 100, active: 5 },
  },
  { of: rowHolders, owner: null },
  { of: toldReaders, partOf: privateText, people: ["readers"] },
  {
    of: lessonFigures,
    write: both(signedIn, countsLessons),
    lengths: Object.fromEntries(HSK_LEVELS.map((level) => [`hsk${level}`, 10_000])),
    owner: null,
  },
  {
    of: timingIssue,
    create: both(
      signedIn,
      only("article_id", "sentence_id", "simplified", "simp_length", "pos_length", "created"),
    ),
    // Who meets the same fault says when, and can't say otherwise.
    change: both(signedIn, only("created")),
    partOf: privateText,
    lengths: {
      article_id: 100,
      sentence_id: 100,
      simplified: 2000,
      simp_length: 20,
      pos_length: 20,
      created: 20,
    },
  },

  // Content for everybody
  // Which word has which picture: editors correct words, administrators choose the pictures.
  { of: chosenPictures, ...content, list: undefined, write: admins },
  { of: lessonRows, ...content },
  { of: lessonWords, ...content },
  { of: versionList, ...content },
  { of: replacedTexts, ...content },
  { of: wordDetails, ...content, write: either(admins, both(editors, not("icon"))) },
  { of: address("characters/{character}"), ...content },
  { of: address("icons/{key}"), ...content },
  { of: regionStandings, read: signedIn, owner: null },

  // Teachers and support
  { of: invitation, read: anyone, owner: "teacher_id" },
  {
    of: feedbackThread,
    read: either(own, admins),
    list: either(own, admins),
    create: both(
      signedIn,
      only("feedback", "type", "screen", "data", "userId", "imageUrl", "created", "tabState"),
    ),
    change: both(
      addsTo("messages"),
      either(admins, both(own, only("messages", "userLastViewedChat", "imageUrl"))),
    ),
    owner: "userId",
    indexed: ["tabState"],
    stamps: { created: "creation" },
    lengths: {
      feedback: 1000,
      data: 20_000,
      messages: 100_000,
      userLastViewedChat: 20,
      type: 40,
      screen: 200,
      imageUrl: 200,
      tabState: 40,
    },
    signed: ["messages"],
  },
  {
    of: supportChatSummary,
    read: either(own, admins),
    list: admins,
    change: both(either(own, admins), ownEntryIn("seen")),
    lengths: { seen: 5000 },
  },
  {
    of: chatMessage,
    read: either(own, admins),
    list: either(own, admins),
    create: both(either(own, admins), only("message", "authorId", "date")),
    stamps: { authorId: "writer", date: "arrival" },
    lengths: { message: 4000 },
  },
];
