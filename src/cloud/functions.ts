import { LONGEST_CLASS_NAME } from "../rules/people/classes.ts";
import { USER_ROLES } from "../rules/records/codes.ts";
import {
  day,
  flag,
  type Kind,
  list,
  mapOf,
  moment,
  type Of,
  oneOf,
  text,
  whole,
  textUpTo,
  upTo,
} from "../rules/records/kinds.ts";
import type { WordsByDay } from "../rules/study/dayProgress.ts";
import {
  LONGEST_TITLE,
  LONGEST_OF_EDITORS,
  LONGEST_TRANSLATION,
  MOST_LINES,
} from "../rules/texts/articleLengths.ts";
import { CATEGORIES } from "../rules/texts/categories.ts";
import { lineChange } from "../rules/texts/lineChanges.ts";
import { choiceQuestion, dialogueLine } from "../rules/texts/texts.ts";
import { SECOND } from "../rules/time.ts";
import { HSK_LEVELS } from "../rules/words/hskLevels.ts";
import { fields, id, ids, inOrder, matching, nothing, oneFrom, typed } from "./arguments.ts";
import type { Data } from "./documents.ts";
import type { FrameFromApp, FunctionCall, Ticket } from "./protocol.ts";

export interface CloudFunctionRow {
  /** Its name on the socket. The app before this one calls it so, too, and phones keep it with what is unsent: it stays. */
  readonly code: string;
  /** The server refuses what is not of this kind, and the function gets what it reads. */
  readonly argument: Kind<unknown>;
  /** For the compiler only: its type. */
  readonly reply?: unknown;
  /** A question: `act` doesn't take it, since answers to actions are kept for the phone and nobody needs these later. */
  readonly changesNothing?: true;
}

/** Of those that learners make up in an exercise, in characters. */
export const LONGEST_OWN_SENTENCE = 200;
/** What a language model says of a sentence later than that comes too late: nobody looks at a busy button for longer. */
export const JUDGING_TIMEOUT = 10 * SECOND;

const reply = <T>(): T | undefined => undefined;

/** What the app knows of the phone or browser; empty where it doesn't. */
const device = inOrder({
  device_id: text,
  app_version: text,
  app_build: text,
  system_locale: text,
  manufacturer: text,
  model: text,
  system_name: text,
  node_name: text,
  device_version: text,
  time_zone: text,
});
export type DeviceDetails = Of<typeof device>;

const articleProperties = {
  category: oneFrom(text, CATEGORIES),
  date: day,
  isDialogue: flag,
};
/** Of a text, as somebody edits them or found them. */
const linesUpTo = (most: number) => upTo(300_000, list(dialogueLine, most));
const questions = upTo(50_000, list(choiceQuestion));
const ofStudent = fields({ studentId: id });

type Outcome = { readonly success: true } | { readonly success: false; readonly error: string };

/**
 * The functions that the app calls on the server. A new one adds its line here and a file of the same name in
 * src/server/functions.
 */
export const CLOUD_FUNCTIONS = {
  /** An app has opened, on this device. The first truth: the account is known; the second: it is up to date. */
  introduceDevice: {
    code: "kratos",
    argument: device,
    reply: reply<readonly [boolean, boolean]>(),
  },
  /** Asks for the account's deletion: a guest's at once, otherwise after `DELETION_GRACE` without signing in. */
  deleteAccount: { code: "lethe_v1", argument: nothing, reply: reply<null>() },
  /** The check at the start of a session. The version before takes from it what the account service now tells as `phoneKey`. */
  startVisit: {
    code: "hercules_v3",
    argument: nothing,
    reply: reply<readonly [isValid: boolean, isReady: boolean, isNew: boolean, key: readonly number[]]>(),
  },
  /** Tells that a moment of the app's life has come; the server decides whether a notice or mail follows. */
  announceMoment: { code: "message_initiate", argument: text, reply: reply<null>() },
  /** For administrators. False: nobody has confirmed this address. */
  setRole: {
    code: "set_role",
    argument: fields({ email: text, role: oneOf(USER_ROLES) }),
    reply: reply<boolean>(),
  },
  /** With this key browsers register for Web Push; null where the server is not set up for it. */
  pushKey: { code: "push_key", argument: nothing, reply: reply<string | null>(), changesNothing: true },
  /** Whether the server has a language model, which judges sentences that the phone's own rules can't tell. */
  hasLanguageModel: {
    code: "has_language_model",
    argument: nothing,
    reply: reply<boolean>(),
    changesNothing: true,
  },
  /**
   * Judges a sentence that the learner put in order, written in simplified characters. Refuses with "deadline-exceeded"
   * where nobody can tell. The server doesn't go by `sentence`, but reads the line by its id, since nobody may say what is
   * right.
   */
  judgeWordOrder: {
    code: "forseti_v4",
    // Sentences to put in order are short.
    argument: inOrder({ answer: text, sentenceId: text, sentence: textUpTo(1000), isSimplified: flag }),
    reply: reply<readonly [answer: string, explanation: string, isAccepted: boolean, isJudged: boolean]>(),
    changesNothing: true,
  },
  /**
   * Judges a sentence that the learner made up with given words. `model` is one that is right. The phone has
   * looked for the `words` already. Not judged: nobody can tell.
   */
  judgeSentence: {
    code: "themis_v5",
    argument: inOrder({
      answer: textUpTo(LONGEST_OWN_SENTENCE),
      isSimplified: flag,
      words: upTo(500, list(text)),
      model: textUpTo(300),
    }),
    reply: reply<readonly [isJudged: boolean, isCorrect: boolean, correction: string, explanation: string]>(),
    changesNothing: true,
  },
  /** Who follows is the person who is signed in. */
  followUser: { code: "follow_user", argument: fields({ profileUserId: id }), reply: reply<Outcome>() },
  unfollowUser: { code: "unfollow_user", argument: fields({ profileUserId: id }), reply: reply<Outcome>() },
  followAndUnfollow: {
    code: "follow_unfollow_users",
    argument: fields({ followUserIds: ids, unFollowUserIds: ids }),
    reply: reply<Outcome>(),
  },
  /** The id for links to somebody's profile. */
  shareProfile: { code: "share_profile", argument: id, reply: reply<string>() },
  /**
   * For the administrator of a family. What is left out stays as it is. Answers with the people who could not be
   * added.
   */
  updateFamily: {
    code: "updateFamily_v1",
    argument: fields({}, { inviteLink: flag, add: ids, remove: ids }),
    reply: reply<readonly string[]>(),
  },
  /** "administrator": this person has a family of others to look after. */
  joinFamily: {
    code: "join_family",
    argument: id,
    reply: reply<"joined" | "closed" | "full" | "administrator">(),
  },
  /** Begins an article under an id that the phone has chosen. Answers with the tokens left this month. */
  createArticle: {
    code: "create_article",
    argument: fields({
      ...articleProperties,
      // Never like that of a lesson or a course.
      id: matching(/^[A-Za-z]{20}$/, "NewefghijKlmnopqrstu"),
      title: typed(LONGEST_TITLE),
      text: typed(LONGEST_OF_EDITORS),
    }),
    reply: reply<number>(),
  },
  /**
   * Saves what was edited in an article, or by editors in a lesson. Answers with the tokens left this month.
   * What is left out stays as it is. `sections` says for each line what changed; without it nothing is to be done
   * again. `begun` is what the person found: what somebody else changed meanwhile stays, and when both changed the same
   * line or question it refuses with "failed-precondition".
   */
  updateArticle: {
    code: "update_article",
    argument: fields(
      { id, sentences: linesUpTo(MOST_LINES) },
      {
        ...articleProperties,
        hskLevel: oneFrom(whole, HSK_LEVELS),
        choiceQuestions: questions,
        sections: list(lineChange, MOST_LINES),
        // Some articles have more lines than one may save, and can still be shortened.
        begun: linesUpTo(LONGEST_OF_EDITORS),
        begunQuestions: questions,
      },
    ),
    reply: reply<number>(),
  },
  /** Fills in translations where there are none yet, by the ids of the lines. Costs no token. */
  translateArticle: {
    code: "translate_article",
    argument: fields({
      id,
      translations: upTo(LONGEST_TRANSLATION, mapOf(textUpTo(LONGEST_TRANSLATION), MOST_LINES)),
    }),
    reply: reply<null>(),
  },
  /** For teachers. The app makes up the id, so that a call that is repeated opens one class. */
  openClass: {
    code: "open_class",
    argument: fields({ classId: id, name: typed(LONGEST_CLASS_NAME) }),
    reply: reply<null>(),
  },
  deleteClass: { code: "delete_class", argument: fields({ classId: id }), reply: reply<null>() },
  /** Gives an article of one's own to a class, or changes the dates of one that was given. */
  assignLesson: {
    code: "assign_lesson",
    argument: fields({ classId: id, textId: id, startingDate: moment, deadline: moment, isNew: flag }),
    reply: reply<Outcome>(),
  },
  removeLesson: {
    code: "remove_lesson",
    argument: fields({ classId: id, textId: id }),
    reply: reply<null>(),
  },
  /**
   * By an invitation with this key. `name` is that of the class. Not a success: the class is full or gone, or somebody was
   * removed since the link was sent, and there is a newer one.
   */
  joinClass: {
    code: "addStudentToClass",
    argument: fields({ classId: id, teacherId: id }, { key: id }),
    reply: reply<
      | { readonly success: true; readonly name: string }
      | { readonly success: false; readonly needsNewLink?: true }
    >(),
  },
  /** The rest is for teachers, about the students of their own classes. */
  /** The server doesn't go by `teacherId`, but takes the person who asks. */
  removeStudent: {
    code: "removeStudentFromClass",
    argument: fields({ classId: id, teacherId: id, studentId: id }),
    reply: reply<{ readonly success: boolean }>(),
  },
  studentsOfClass: {
    code: "getStudentsForTeacher",
    argument: fields({ classId: id }),
    reply: reply<
      readonly {
        readonly userId: string;
        readonly name: string;
        readonly email: string;
        readonly hsk: number;
      }[]
    >(),
    changesNothing: true,
  },
  /** The words of this week and the weeks before, by day. */
  daysOfStudent: {
    code: "getUserDayProgress",
    argument: ofStudent,
    reply: reply<{ readonly wordsStudiedProgress: WordsByDay; readonly wordsLeveledProgress: WordsByDay }>(),
    changesNothing: true,
  },
  /** The lessons that the student has begun; null: not completed yet. */
  completionsOfStudent: {
    code: "getLessonsCompletedByUser",
    argument: ofStudent,
    reply: reply<readonly { readonly textId: string; readonly completedDate: number | null }[]>(),
    changesNothing: true,
  },
  wordsOfStudent: {
    code: "fetchStudentProgress",
    argument: fields({ studentId: id, textId: id }),
    reply: reply<{ readonly words: readonly string[] }>(),
    changesNothing: true,
  },
  /** How many words stand at each word level: of all, and by HSK level. */
  summaryOfStudent: {
    code: "fetchUserDataSummary",
    argument: ofStudent,
    reply: reply<{
      readonly totalWordsStudied: readonly number[];
      readonly hskWordsStudiedMap: Readonly<Record<string, readonly number[]>>;
    }>(),
    changesNothing: true,
  },
  /** For administrators: what support needs to know of a person, as `supportUserDetails` reads it. */
  describePerson: { code: "charites", argument: id, reply: reply<Data>(), changesNothing: true },
  /** For administrators: the last place holds the bytes that open the drawings of the icon tool. */
  iconKey: {
    code: "icons",
    argument: nothing,
    reply: reply<readonly [null, null, null, key: readonly number[]]>(),
    changesNothing: true,
  },
  /** For administrators: deletes a thread of feedback with all its pictures. */
  deleteFeedback: { code: "delete_feedback", argument: id, reply: reply<null>() },
} satisfies Readonly<Record<string, CloudFunctionRow>>;

export type FunctionName = keyof typeof CLOUD_FUNCTIONS;
type RowOf<Name extends FunctionName> = (typeof CLOUD_FUNCTIONS)[Name];
/** Functions that change something, and so can wait for the line. */
export type ActionName = {
  [Name in FunctionName]: RowOf<Name> extends { changesNothing: true } ? never : Name;
}[FunctionName];
export type Argument<Name extends FunctionName> = Of<RowOf<Name>["argument"]>;
export type Reply<Name extends FunctionName> = Exclude<RowOf<Name>["reply"], undefined>;

export function functionCall<Name extends FunctionName>(name: Name, argument: Argument<Name>): FunctionCall {
  const { code, argument: kind }: CloudFunctionRow = CLOUD_FUNCTIONS[name];
  return { call: code, argument: kind.write(argument, "cloud") };
}

/** What the app says on the socket to ask a function. */
export const callFrame =
  <Name extends FunctionName>(name: Name, argument: Argument<Name>) =>
  (ticket: Ticket): FrameFromApp => {
    const { call, argument: written } = functionCall(name, argument);
    return ["call", ticket, call, written];
  };

/** Calls functions of the server by name: `cloud.call("deleteAccount", null)`. */
export interface CloudFunctionsClient {
  /** Rejects with a `CloudError`; "unavailable" and "deadline-exceeded" mean that another try may help. */
  call<Name extends FunctionName>(name: Name, argument: Argument<Name>): Promise<Reply<Name>>;
}

/** All drawings for words, sealed. */
export const DRAWINGS_ADDRESS = "/api/drawings";
