import type { Role } from "./accounts.ts";
import type { Data } from "./documents.ts";

interface Coded<Types extends readonly [argument: unknown, reply: unknown]> {
  /** Its name on the socket. Apps of older builds go on calling it, so it stays. */
  readonly code: string;
  /** For the compiler only. */
  readonly types?: Types;
}

const coded = <Types extends readonly [argument: unknown, reply: unknown]>(code: string): Coded<Types> => ({
  code,
});

export type NewArticle = {
  readonly id: string;
  readonly title: string;
  readonly text: string;
  readonly category: string;
  /** "2027-01-31" */
  readonly date: string;
  readonly isDialogue: boolean;
};

/** Lines and questions as documents hold them. */
export type EditedArticle = Pick<NewArticle, "id" | "category" | "date" | "isDialogue"> & {
  readonly hskLevel: number;
  readonly sentences: readonly Data[];
  /** Left out, they stay as they are. */
  readonly choiceQuestions?: readonly Data[];
  /** For each line what changed, by its place in `SECTION_CHANGES`. Left out, nothing is to be done again. */
  readonly sections?: readonly number[];
};

type InClass = { readonly classId: string };
type OfStudent = { readonly studentId: string };
type WordsByDay = Readonly<Record<string, readonly string[]>>;

type Outcome = { readonly success: true } | { readonly success: false; readonly error: string };

/**
 * The functions that the app calls on the server: the types of argument and reply, and the code.
 * A new function adds its line here and a file of the same name in src/server/functions.
 */
export const CLOUD_FUNCTIONS = {
  /** An app has opened, on this device. The first truth: the account is known; the second: it is up to date. */
  introduceDevice: coded<[device: readonly string[], reply: readonly [boolean, boolean]]>("kratos"),
  /** Asks for the account's deletion: a guest's at once, otherwise after seven days without signing in. */
  deleteAccount: coded<[argument: null, reply: null]>("lethe_v1"),
  keepAccount: coded<[argument: null, reply: null]>("cancel_delete"),
  /** The check at the start of a session. `key`: 32 bytes that seal the person's things on their phones. */
  startVisit:
    coded<
      [
        device: readonly string[],
        reply: readonly [isValid: boolean, isReady: boolean, isNew: boolean, key: readonly number[]],
      ]
    >("hercules_v3"),
  /** Tells that a moment of the app's life has come; the server decides whether a notice or mail follows. */
  announceMoment: coded<[kind: string, reply: null]>("message_initiate"),
  /** For administrators. False: nobody has confirmed this address. */
  setRole: coded<[argument: { readonly email: string; readonly role: Role }, reply: boolean]>("set_role"),
  /** With this key browsers register for Web Push; null where the server is not set up for it. */
  pushKey: coded<[argument: null, reply: string | null]>("push_key"),
  /**
   * Judges a sentence that the learner put in order. The third place of the reply says whether it is accepted,
   * the last whether it could be judged at all.
   */
  judgeWordOrder:
    coded<
      [
        argument: readonly [answer: string, sentenceId: string, sentence: string, isSimplified: boolean],
        reply: readonly [answer: string, sentenceId: string, isAccepted: boolean, isJudged: boolean],
      ]
    >("forseti_v4"),
  /** Judges a sentence that the learner made up with given words. `model` is one that is right. */
  judgeSentence:
    coded<
      [
        argument: readonly [answer: string, isSimplified: boolean, words: readonly string[], model: string],
        reply: readonly [isJudged: boolean, isCorrect: boolean, correction: string, explanation: string],
      ]
    >("themis_v5"),
  /** Who follows is the person who is signed in. */
  followUser: coded<[argument: { readonly profileUserId: string }, reply: Outcome]>("follow_user"),
  unfollowUser: coded<[argument: { readonly profileUserId: string }, reply: Outcome]>("unfollow_user"),
  followAndUnfollow:
    coded<
      [
        argument: { readonly followUserIds: readonly string[]; readonly unFollowUserIds: readonly string[] },
        reply: Outcome,
      ]
    >("follow_unfollow_users"),
  /** The id for links to somebody's profile. */
  shareProfile: coded<[uid: string, reply: string]>("share_profile"),
  /** For the administrator of a family. Answers with the people who could not be added. */
  updateFamily: coded<
    [
      argument: {
        /** Left out, it stays as it is. */
        readonly inviteLink?: boolean;
        readonly add?: readonly string[];
        readonly remove?: readonly string[];
      },
      reply: readonly string[],
    ]
  >("updateFamily_v1"),
  /** "administrator": this person has a family of others to look after. */
  joinFamily: coded<[id: string, reply: "joined" | "closed" | "full" | "administrator"]>("join_family"),
  /** Begins an article under an id that the phone has chosen. Answers with the tokens left this month. */
  createArticle: coded<[article: NewArticle, reply: number]>("create_article"),
  /** Saves what was edited in an article, or by editors in a lesson. Answers with the tokens left this month. */
  updateArticle: coded<[article: EditedArticle, reply: number]>("update_article"),
  /** Fills in translations where there are none yet, by the ids of the lines. Costs no token. */
  translateArticle:
    coded<
      [
        argument: { readonly id: string; readonly translations: Readonly<Record<string, string>> },
        reply: null,
      ]
    >("translate_article"),
  /** For teachers. The app makes up the id, so that a call that is repeated opens one class. */
  openClass:
    coded<[argument: { readonly classId: string; readonly name: string }, reply: null]>("open_class"),
  deleteClass: coded<[argument: InClass, reply: null]>("delete_class"),
  /** Gives an article of one's own to a class, or changes the dates of one that was given. */
  assignLesson: coded<
    [
      argument: InClass & {
        readonly textId: string;
        readonly startingDate: number;
        readonly deadline: number;
        readonly isNew: boolean;
      },
      reply: Outcome,
    ]
  >("assign_lesson"),
  removeLesson: coded<[argument: InClass & { readonly textId: string }, reply: null]>("remove_lesson"),
  /** By an invitation. Not a success: the class is full or gone. */
  joinClass:
    coded<[argument: InClass & { readonly teacherId: string }, reply: { readonly success: boolean }]>(
      "addStudentToClass",
    ),
  /** The rest is for teachers, about the students of their own classes. */
  removeStudent:
    coded<
      [
        argument: InClass & { readonly teacherId: string; readonly studentId: string },
        reply: { readonly success: boolean },
      ]
    >("removeStudentFromClass"),
  studentsOfClass: coded<
    [
      argument: InClass,
      reply: readonly {
        readonly userId: string;
        readonly name: string;
        readonly email: string;
        readonly hsk: number;
      }[],
    ]
  >("getStudentsForTeacher"),
  /** The words of this week and the weeks before, by day. */
  daysOfStudent:
    coded<
      [
        argument: OfStudent,
        reply: { readonly wordsStudiedProgress: WordsByDay; readonly wordsLeveledProgress: WordsByDay },
      ]
    >("getUserDayProgress"),
  /** The lessons that the student has begun; null: not completed yet. */
  completionsOfStudent:
    coded<
      [
        argument: OfStudent,
        reply: readonly { readonly textId: string; readonly completedDate: number | null }[],
      ]
    >("getLessonsCompletedByUser"),
  wordsOfStudent:
    coded<[argument: OfStudent & { readonly textId: string }, reply: { readonly words: readonly string[] }]>(
      "fetchStudentProgress",
    ),
  /** How many words stand at each word level: of all, and by HSK level. */
  summaryOfStudent: coded<
    [
      argument: OfStudent,
      reply: {
        readonly totalWordsStudied: readonly number[];
        readonly hskWordsStudiedMap: Readonly<Record<string, readonly number[]>>;
      },
    ]
  >("fetchUserDataSummary"),
  /** For administrators: what support needs to know of a person, as `supportUserDetails` reads it. */
  describePerson: coded<[uid: string, reply: Data]>("charites"),
  /** For administrators: the last place holds the bytes that open the drawings of the icon tool. */
  iconKey: coded<[argument: null, reply: readonly [null, null, null, key: readonly number[]]]>("icons"),
  /** For administrators: deletes a thread of feedback with all its pictures. */
  deleteFeedback: coded<[id: string, reply: null]>("delete_feedback"),
} as const;

export type FunctionName = keyof typeof CLOUD_FUNCTIONS;
type Types<Name extends FunctionName> = NonNullable<(typeof CLOUD_FUNCTIONS)[Name]["types"]>;
export type Argument<Name extends FunctionName> = Types<Name>[0];
export type Reply<Name extends FunctionName> = Types<Name>[1];

/** Calls functions of the server by name: `cloud.call("keepAccount", null)`. */
export interface CloudFunctionsClient {
  /** Rejects with a `CloudError`; "unavailable" and "deadline-exceeded" mean that another try may help. */
  call<Name extends FunctionName>(name: Name, argument: Argument<Name>): Promise<Reply<Name>>;
}

/** All drawings for words, sealed. */
export const DRAWINGS_ADDRESS = "/api/drawings";

/** What `introduceDevice` is told of a device, in this order. */
export const DEVICE_FIELDS = [
  "device_id",
  "app_version",
  "app_build",
  "system_locale",
  "manufacturer",
  "model",
  "system_name",
  "node_name",
  "device_version",
  "time_zone",
] as const;
