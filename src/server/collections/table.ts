import { LARGEST_DOCUMENT } from "../../cloud/protocol.ts";
import { HSK_LEVELS } from "../../rules/words/levels.ts";
import { isPicture } from "../../rules/people/profiles.ts";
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
  readonly partOf?: string;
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
  /** Lists to which people only add: the server says in each entry who it is from, in which role and when. */
  readonly signed?: readonly string[];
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
export const COLLECTIONS: Readonly<Record<string, Rule>> = {
  // People
  "users/{uid}": {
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
  "users/{uid}/private/meta": { read: own },
  "users/{uid}/private/notices": { read: own },
  "users/{uid}/private/data_summary": {
    read: own,
    write: both(own, not("articles_count_by_category", "yearly_report_scheduled")),
    lengths: OF_YEARS,
  },
  "users/{uid}/private/progress": { ...ownDocument, lengths: OF_YEARS },
  "users/{uid}/private/{document}": ownDocument,
  // Anyone who is in a class shows the teacher what they learn: only the server enters people.
  "users/{uid}/private/teaching/classes/{class}": { read: own, list: own },
  "users/{uid}/private/teaching/classes/{class}/lessons/{text}": { read: own, list: own },
  "users/{uid}/private/teaching/my_teachers/{teacher}": { read: own, list: own },
  "users/{uid}/articles/{list}": ownDocument,
  "users/{uid}/favorites/{list}": ownDocument,
  "users/{uid}/cn_user_progress_words/{month}": ownMonth,
  "users/{uid}/cn_user_progress_articles/{month}": ownMonth,
  "athena/{uid}": {
    read: either(own, admins),
    write: both(own, not("country", "timezone")),
    lengths: OF_YEARS,
  },
  "shared_profiles/{id}": { read: anyone, owner: "user_id" },
  "families/{id}": {
    read: either(includesMe("family_users"), both(signedIn, isOn("family_invite_link_on"))),
    list: includesMe("family_users"),
    owner: "user_id",
    people: ["family_users"],
  },
  // Who was told already that these people follow them.
  "told_follows/{uid}": { people: ["followers"] },
  "device_keys/{uid}": {},
  // Whose documents are being removed.
  "leaving/{uid}": {},
  "reminders/{uid} {kind}": { indexed: ["due"] },
  // Notices on their way.
  "untold/{uid} {id}": {},

  // What a person learned
  "learning_words/{uid} | {word}": ownRecord,
  "learning_chars/{uid} | {character}": ownRecord,
  "cn_articles_user_progress/{uid}_{text}": ownRecord,
  "cn_articles_user_answers/{uid} | {question}": { ...ownDocument, owner: "userId" },

  // Texts
  "cn_articles_lessons/{id}": { ...content, read: signedIn, list: editors },
  "cn_articles_private/{text}": {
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
  // Needed until the lists of all readers are right: the reaction "text-lists" deletes it.
  "shared_rows/{text}": { owner: null },
  // Who was told already that they may read it.
  "told_readers/{text}": { partOf: "cn_articles_private/{text}", people: ["readers"] },
  "cn_articles_stats/{week}": {
    write: both(signedIn, countsLessons),
    lengths: Object.fromEntries(HSK_LEVELS.map((level) => [`hsk${level}`, 10_000])),
    owner: null,
  },
  "cn_articles_issues/{text}_{sentence}": {
    create: both(
      signedIn,
      only("article_id", "sentence_id", "simplified", "simp_length", "pos_length", "created"),
    ),
    // Who meets the same fault says when, and can't say otherwise.
    change: both(signedIn, only("created")),
    partOf: "cn_articles_private/{text}",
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
  "app_info/word_icons": { ...content, list: undefined, write: admins },
  "app_info/{document}": content,
  "words/{word}": { ...content, write: either(admins, both(editors, not("icon"))) },
  "characters/{character}": content,
  "icons/{key}": content,
  "stats/{region}": { read: signedIn, owner: null },

  // Teachers and support
  "invitation_links/{id}": { read: anyone, owner: "teacher_id" },
  "feedback/{id}": {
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
  "chats/{uid}": {
    read: either(own, admins),
    list: admins,
    change: both(either(own, admins), ownEntryIn("seen")),
    lengths: { seen: 5000 },
  },
  "messages/{uid}/{message}": {
    read: either(own, admins),
    list: either(own, admins),
    create: both(either(own, admins), only("message", "authorId", "date")),
    stamps: { authorId: "writer", date: "arrival" },
    lengths: { message: 4000 },
  },
};
