import { replacedTexts } from "../../rules/interfaceTexts.ts";
import { campaignClicks } from "../../rules/people/campaigns.ts";
import { classLessonArticle, invitation, teacherClass } from "../../rules/people/classes.ts";
import { family } from "../../rules/people/families.ts";
import { noticeList, pushAccess } from "../../rules/people/notice.ts";
import { localPreferences, speakingTime } from "../../rules/people/preferences.ts";
import { isPicture, sharedProfile, userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import type { Addressed } from "../../rules/records/address.ts";
import type { Shape } from "../../rules/records/shape.ts";
import { dayProgress } from "../../rules/study/dayProgress.ts";
import { textsOfMonth, wordsOfMonth } from "../../rules/study/months.ts";
import { regionStandings } from "../../rules/study/standings.ts";
import { usageSummary, userStatistics, latestActivity, pathCounts } from "../../rules/study/statistics.ts";
import { chatMessage, supportChatSummary } from "../../rules/support/chats.ts";
import { feedbackThread } from "../../rules/support/feedback.ts";
import { answersTo } from "../../rules/texts/answers.ts";
import { articleTokens } from "../../rules/texts/articleQuota.ts";
import { learningPath } from "../../rules/texts/learningPath.ts";
import { lessonFigures } from "../../rules/texts/lessonFigures.ts";
import {
  favoriteTexts,
  lessonRows,
  lessonWords,
  linkedTexts,
  sharedRows,
  writtenRows,
} from "../../rules/texts/textListEntry.ts";
import { textProgress } from "../../rules/texts/textProgress.ts";
import { lessonText, privateText } from "../../rules/texts/texts.ts";
import { timingIssue } from "../../rules/texts/timingIssues.ts";
import { versionList } from "../../rules/version.ts";
import { characterProgress } from "../../rules/words/characterProgress.ts";
import { wordProgress } from "../../rules/words/wordProgress.ts";
import { chosenPictures, wordDetails } from "../../rules/words/words.ts";
import type { CostName } from "../limits/index.ts";
import {
  addsTo,
  admins,
  anyone,
  both,
  countsUp,
  editors,
  either,
  fits,
  includesMe,
  includesText,
  isOfLine,
  isOn,
  not,
  only,
  own,
  ownEntryIn,
  signedIn,
  staysDeleted,
  type AccessCondition,
  wasDeleted,
} from "./conditions.ts";
import { joinWordAnswers, onlyGrowing, type JoinWrite, joinCharacterAnswers } from "./joinedWrites.ts";
import {
  asideProfile,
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
} from "./serverDocuments.ts";

export interface CollectionRule {
  /** One document by its path. */
  readonly read?: AccessCondition;
  /** Several, by a query. */
  readonly list?: AccessCondition;
  /** Stands for `create` and `change` where these are missing. Nobody deletes a document but the server. */
  readonly write?: AccessCondition;
  readonly create?: AccessCondition;
  readonly change?: AccessCondition;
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
  /** The server itself looks for documents by these fields. What the app asks by has an index already. */
  readonly indexed?: readonly string[];
  /** The fields in which documents of a person are alike when `documents.countAlike` counts them together. */
  readonly countedBy?: readonly string[];
  /**
   * Other fields that the server fills in: "writer" is who wrote last, "moment" the time of the tap, "arrival" that of
   * the write, for those who ask what is new since their last visit, "creation" that of the first one.
   */
  readonly stamps?: Readonly<Record<string, "writer" | "moment" | "arrival" | "creation">>;
  /** What a person's write means, where others may know more than this phone did. */
  readonly join?: JoinWrite;
  /** What each write costs others. Support pays nothing. */
  readonly costs?: CostName;
  /** Lists to which people only add: the server says in each entry who it is from, in which role and when. */
  readonly signed?: readonly string[];
}

/** A record with its address, or only where something of the server lies. */
interface Kept extends Addressed {
  readonly shape?: Shape;
}

interface Collection extends CollectionRule {
  /** What it holds. People write the fields of this record, and no others. */
  readonly of: Kept;
  /** Other records that have a part in the same documents. */
  readonly with?: readonly Pick<Kept, "shape">[];
}

const ownDocument: CollectionRule = { read: own, write: own };
const ownRecord: CollectionRule = {
  ...ownDocument,
  list: own,
  owner: "user_id",
  stamps: { updated: "moment" },
};
/** For everybody. */
const content: CollectionRule = { read: anyone, owner: null };

/**
 * All collections, and who may do what. What isn't allowed here only the server may. The first line that fits a
 * path counts; "{uid}" stands for the person whose document it is.
 */
export const COLLECTIONS: readonly Collection[] = [
  // People
  {
    of: userProfile,
    read: signedIn,
    list: signedIn,
    write: both(own, fits("avatar", isPicture)),
    hidden: ["email", "birthday", "last_exercise_time", "time_zone", "time_spent", "topics"],
    owner: "user_id",
    people: ["followers", "following"],
    indexed: ["streak"],
    stamps: { updated: "moment" },
  },
  { of: asideProfile, people: ["followers", "following"] },
  { of: articleTokens, read: own },
  { of: noticeList, read: own },
  { of: userStatistics, ...ownDocument },
  { of: dayProgress, ...ownDocument },
  { of: userSettings, ...ownDocument },
  { of: localPreferences, with: [speakingTime], ...ownDocument },
  { of: pushAccess, ...ownDocument },
  { of: linkedTexts, ...ownDocument },
  { of: learningPath, ...ownDocument },
  { of: deviceList },
  { of: teaching },
  { of: campaignClicks, ...ownDocument },
  // Anyone who is in a class shows the teacher what they learn: only the server enters people.
  { of: teacherClass, read: own, list: own },
  { of: classLessonArticle, read: own, list: own },
  { of: ownTeacher },
  { of: writtenRows, read: own },
  { of: sharedRows, read: own },
  { of: favoriteTexts, ...ownDocument },
  { of: wordsOfMonth, ...ownDocument },
  { of: textsOfMonth, ...ownDocument },
  {
    // The account's record, from which support and statistics work: it also has a copy of the settings.
    of: usageSummary,
    with: [latestActivity, pathCounts, userSettings],
    read: own,
    write: own,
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
  {
    of: wordProgress,
    ...ownRecord,
    join: joinWordAnswers,
    // Some words are stored without a level, only with their answers.
    countedBy: ["level", "userWordLevel", "timesCorrect", "timesIncorrect"],
  },
  { of: characterProgress, ...ownRecord, join: joinCharacterAnswers },
  { of: textProgress, ...ownRecord, join: onlyGrowing("completion") },
  { of: answersTo, ...ownDocument, owner: "userId" },

  // Texts
  { of: lessonText, read: signedIn, change: both(editors, staysDeleted), owner: null },
  {
    of: privateText,
    read: either(
      own,
      includesMe("users"),
      includesMe("students"),
      both(signedIn, either(includesText("visibility", "shared", "public"), wasDeleted)),
      admins,
    ),
    // What it says is changed by functions, which count the tokens.
    change: both(either(own, admins), staysDeleted),
    // Who else may read it, also in classes, when the next class begins with it, and when the last one did.
    hidden: ["users", "students", "next_start", "begun", "in_class"],
    owner: "creator",
    people: ["users", "students"],
    indexed: ["next_start"],
    stamps: { updated: "arrival" },
  },
  { of: rowHolders, owner: null },
  { of: toldReaders, partOf: privateText, people: ["readers"] },
  { of: lessonFigures, write: both(signedIn, countsUp), owner: null },
  {
    of: timingIssue,
    create: both(signedIn, isOfLine),
    // Who meets the same fault says when, and can't say otherwise.
    change: both(signedIn, only("created")),
    partOf: privateText,
  },

  // Content for everybody
  // Which word has which picture: editors correct words, administrators choose the pictures.
  { of: chosenPictures, ...content, write: admins },
  { of: lessonRows, ...content },
  { of: lessonWords, ...content },
  { of: versionList, ...content },
  { of: replacedTexts, ...content },
  { of: wordDetails, ...content, write: either(admins, both(editors, not("icon"))) },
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
    stamps: { created: "creation" },
    signed: ["messages"],
    costs: "messages",
  },
  {
    of: supportChatSummary,
    read: either(own, admins),
    list: admins,
    change: both(either(own, admins), ownEntryIn("seen")),
  },
  {
    of: chatMessage,
    read: either(own, admins),
    list: either(own, admins),
    create: either(own, admins),
    stamps: { authorId: "writer", date: "arrival" },
    costs: "messages",
  },
];
