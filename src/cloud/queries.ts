/**
 * The lists that the app asks for, by name, like its functions: which documents, what of them is compared, and in which
 * order. The server answers these and no others. It finds them by an index: that of the first condition, or that of the
 * collection. Who may ask is said in the table of collections.
 *
 *     cloud.followAll(QUERIES.ownWords(uid), …)
 */

import { classLessonArticle, teacherClass } from "../rules/people/classes.ts";
import { family } from "../rules/people/families.ts";
import { userProfile } from "../rules/people/profiles.ts";
import type { Address } from "../rules/records/address.ts";
import { collectionOf } from "../rules/records/address.ts";
import { chatMessage, supportChatSummary } from "../rules/support/chats.ts";
import { feedbackThread } from "../rules/support/feedback.ts";
import { textProgress } from "../rules/texts/textProgress.ts";
import { characterProgress } from "../rules/words/characterProgress.ts";
import { wordProgress } from "../rules/words/wordProgress.ts";
import type { Comparison, Query } from "./documents.ts";

/** "begins": with this text, and not with nothing, or anybody could read through all people. */
type Compared = readonly [field: string, comparison: Comparison | "begins"];
type Rest = Pick<Query, "order" | "limit">;

type Condition = NonNullable<Query["where"]>[number];

/** Comes after every letter and every emoji. */
const LAST_LETTER = "\u{10FFFF}";

const conditions = ([field, comparison]: Compared, value: string): readonly Condition[] =>
  comparison === "begins"
    ? [
        [field, ">=", value],
        [field, "<=", value + LAST_LETTER],
      ]
    : [[field, comparison, value]];

/** Asked with what stands in braces in the address of the collection, then with a value for each condition. */
function question<Pattern extends string, const Compares extends readonly Compared[]>(
  of: Address<Pattern>,
  compares: Compares,
  rest: Rest = {},
) {
  type Keys = Parameters<Address<Pattern>["collection"]>;
  type Values = { [Place in keyof Compares]: string };
  const collection = collectionOf(of.address);
  const keys = collection.split("{").length - 1;
  const ask = (...given: [...Keys, ...Values]): Query => ({
    collection: of.collection(...(given.slice(0, keys) as Keys)),
    where: compares.flatMap((one, index) => conditions(one, String(given[keys + index]))),
    ...rest,
  });
  return Object.assign(ask, {
    /** "messages/{uid}" */
    address: collection,
    compares,
  });
}

/** Enough to find somebody. Nobody reads through all people by one name after the other. */
const SOME_PEOPLE = { order: ["name", "up"], limit: 10 } as const;

/**
 * The server refuses a question that differs in anything, the limit too. So whoever changes one keeps the old one beside it
 * while the app before is in use.
 */
export const QUERIES = {
  ownWords: question(wordProgress, [["user_id", "=="]]),
  ownCharacters: question(characterProgress, [["user_id", "=="]]),
  ownTexts: question(textProgress, [["user_id", "=="]]),
  ownFamily: question(family, [[family.nameOf("members"), "has"]]),
  ownClasses: question(teacherClass, []),
  lessonsOfClass: question(classLessonArticle, []),
  peopleBySoughtName: question(userProfile, [["sought_name", "begins"]], {
    ...SOME_PEOPLE,
    order: ["sought_name", "up"],
  }),
  peopleByAddress: question(userProfile, [["email", "=="]], SOME_PEOPLE),
  ownReports: question(feedbackThread, [["userId", "=="]]),
  reportsByTab: question(feedbackThread, [["tabState", "=="]]),
  supportChats: question(supportChatSummary, []),
  messages: question(chatMessage, []),
};
