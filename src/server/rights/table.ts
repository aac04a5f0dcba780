import {
  admins,
  anyone,
  asksFor,
  both,
  countsUp,
  editors,
  either,
  includesMe,
  includesText,
  listedBy,
  mineBy,
  not,
  only,
  own,
  search,
  signedIn,
  teachers,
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
   * Fields that the server fills in whatever the app says: "me" is the person who writes, "author" who made
   * the document, "email" the address of the account, "moment" the time of the tap, "arrival" that of the write,
   * for those who ask what is new since their last visit.
   */
  readonly stamps?: Readonly<Record<string, "me" | "author" | "email" | "moment" | "arrival">>;
}

const ownDocument: Rule = { read: own, list: own, write: own };
const ownRecord: Rule = {
  read: own,
  list: listedBy("user_id"),
  write: own,
  stamps: { user_id: "me", updated: "moment" },
};
const content: Rule = { read: anyone, list: signedIn, write: editors };

/**
 * Who may do what. What isn't named here nobody may, except the server itself. The first line that fits a
 * path counts; "{uid}" stands for the person whose document it is.
 */
export const RIGHTS: Readonly<Record<string, Rule>> = {
  // People
  "users/{uid}": {
    read: signedIn,
    list: both(signedIn, search(10, { whole: ["user_id", "email"], begun: ["name"] })),
    write: both(
      own,
      only(
        "user_id",
        "name",
        "email",
        "photo_url",
        "avatar",
        "imageRotation",
        "last_exercise_time",
        "awards_progress",
        "updated",
      ),
    ),
    hidden: ["email", "birthday", "last_exercise_time"],
    stamps: { user_id: "me", email: "email", updated: "moment" },
  },
  "users/{uid}/private/meta": { read: own },
  "users/{uid}/private/notices": { read: own },
  "users/{uid}/private/data_summary": {
    read: own,
    write: both(own, not("articles_count_by_category", "yearly_report_scheduled")),
  },
  "users/{uid}/private/{document}": ownDocument,
  "users/{uid}/private/teaching/classes/{class}": ownDocument,
  "users/{uid}/private/teaching/classes/{class}/lessons/{text}": ownDocument,
  "users/{uid}/private/teaching/my_teachers/{teacher}": ownDocument,
  "users/{uid}/articles/{list}": ownDocument,
  "users/{uid}/favorites/{list}": ownDocument,
  "users/{uid}/cn_user_progress_words/{month}": ownDocument,
  "users/{uid}/cn_user_progress_articles/{month}": ownDocument,
  "athena/{uid}": { read: either(own, admins), write: both(own, not("country", "timezone")) },
  "shared_profiles/{id}": {
    read: anyone,
    list: listedBy("user_id"),
    create: signedIn,
    stamps: { user_id: "author" },
  },

  // What a person learned
  "learning_words/{uid} | {word}": ownRecord,
  "learning_chars/{uid} | {character}": ownRecord,
  "cn_articles_user_progress/{uid}_{text}": ownRecord,
  "cn_articles_user_answers/{uid} | {question}": {
    read: own,
    list: listedBy("userId"),
    write: own,
    stamps: { userId: "me" },
  },

  // Texts
  "cn_articles_lessons/{id}": { read: signedIn, list: editors, write: editors },
  "cn_articles_private/{id}": {
    read: either(
      mineBy("creator"),
      includesMe("users"),
      both(signedIn, includesText("visibility", "shared", "public")),
      admins,
    ),
    list: either(
      listedBy("creator"),
      listedBy("users", "has"),
      // Whoever has the link of a shared text.
      both(signedIn, asksFor("id", "=="), asksFor("visibility", "has", "shared")),
      admins,
    ),
    create: signedIn,
    change: either(mineBy("creator"), admins),
    stamps: { creator: "author", updated: "arrival" },
  },
  "cn_articles_stats/{week}": { create: both(signedIn, countsUp), change: both(signedIn, countsUp) },
  "cn_articles_issues/{id}": { create: signedIn, change: signedIn },

  // Content for everybody
  "app_info/{document}": content,
  "words/{word}": content,
  "characters/{character}": content,
  "icons/{key}": content,
  "stats/{region}": { read: signedIn },

  // Teachers and support
  "invitation_links/{id}": {
    read: anyone,
    list: listedBy("teacher_id"),
    create: teachers,
    delete: mineBy("teacher_id"),
    stamps: { teacher_id: "author" },
  },
  "feedback/{id}": {
    read: either(mineBy("userId"), admins),
    list: either(listedBy("userId"), admins),
    create: signedIn,
    change: either(
      admins,
      both(
        mineBy("userId"),
        only("messages", "userNamesMap", "userLastUpdated", "userLastViewedChat", "adminLastUpdated"),
      ),
    ),
    delete: admins,
    stamps: { userId: "author" },
  },
};
