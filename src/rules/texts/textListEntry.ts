/** Lists of lessons and articles: what a card shows of a text without loading it. */

import { address } from "../records/address.ts";
import { ARTICLE_VISIBILITIES, visibilityCode } from "../records/codes.ts";
import {
  anything,
  type Data,
  day,
  flag,
  list,
  mapOf,
  moment,
  type Of,
  oneOf,
  type ReportFault,
  text,
  type Value,
  whole,
  mapFrom,
  upTo,
  textUpTo,
} from "../records/kinds.ts";
import { field, optional, record, recordAt, required } from "../records/record.ts";
import { limitsFor, LONGEST_TITLE } from "./articleLengths.ts";
import { CATEGORIES, categoryNamed } from "./categories.ts";
import { textId } from "./learningPath.ts";
import type { LearningText } from "./texts.ts";

const category = oneOf(CATEGORIES, { phone: CATEGORIES.map((_, index) => String(index)) });

/** The phone keeps this table's form; the cloud keeps rows, see `rowOfEntry`. */
export const textListEntry = record("TextListEntry", {
  id: required([null, "id"], text),
  category: field([null, "0"], category, "miscellaneous"),
  titleWords: required([null, "1"], list(text)),
  /** As its author typed it, if in traditional characters. */
  traditionalTitle: optional([null, "11"], text),
  englishTitle: field([null, "2"], text, ""),
  hskLevel: field([null, "3"], whole, 1),
  date: required([null, "4"], day),
  visibility: optional([null, "6"], list(visibilityCode)),
  /** How many people the text is shared with. */
  userCount: optional([null, "7"], whole),
  /** Its author gave it to a class as a lesson. Nobody else learns of it. */
  isInClass: optional([null, "9"], flag),
  /** Until when a student of a class should be done with it. */
  deadline: optional([null, "10"], moment),
  /** Absent for lessons. */
  creatorId: optional([null, "8"], text),
  /** The review item that the learning path makes up. */
  isReview: optional([null, null], flag),
  state: optional([null, null], oneOf(["inProgress"])),
});
export interface TextListEntry extends Of<typeof textListEntry> {}

/** So many days a text counts as new, with its own. */
export const NEW_DAYS = 3;

/** A row of a list document: head, English title, day, then the words of the title. */
type TextRow = readonly string[];

/** Rows hold days without hyphens. As text they sort like the days. */
const rowDay = (date: string) => date.replaceAll("-", "");

/** In the place of what a row doesn't say, where something follows. */
const UNSAID = "-";

/**
 * The head reads "category|level|2|visibility|users|creator|deadline|title in traditional characters", with 3 in place
 * of 2 for what a class has as a lesson. The creator is left out in the reader's own list, and so is everything at the
 * end that says nothing.
 */
export function rowOfEntry(entry: TextListEntry, reader: string): TextRow {
  const creator = entry.creatorId === reader ? undefined : entry.creatorId;
  const users = entry.userCount ?? (creator === undefined ? undefined : 0);
  const visibility = entry.visibility?.map((one) => ARTICLE_VISIBILITIES.indexOf(one)).join(",");
  const head = [CATEGORIES.indexOf(entry.category), entry.hskLevel, entry.isInClass ? 3 : 2];
  const rest = [visibility ?? (users === undefined ? undefined : "0"), users, creator, entry.deadline];
  const parts = rest.filter((part) => part !== undefined);
  const { traditionalTitle } = entry;
  const titled = traditionalTitle
    ? [
        visibility ?? "0",
        users ?? UNSAID,
        entry.creatorId ?? UNSAID,
        entry.deadline ?? UNSAID,
        traditionalTitle,
      ]
    : parts;
  return [[...head, ...titled].join("|"), entry.englishTitle, rowDay(entry.date), ...entry.titleWords];
}

export const favoriteTexts = recordAt("users/{uid}/favorites/favorite_articles", "FavoriteTexts", {
  ids: field("0", list(textId, 5000), []),
  updated: optional("updated", moment),
});
/** In characters of JSON: the title word by word, as it was typed and in English, which takes most of it. */
const LONGEST_ROW = 20 * LONGEST_TITLE;

/** Texts that somebody opened through a link, each with the row that it last had: it stays when the text goes. */
export const linkedTexts = recordAt("users/{uid}/private/shared_articles_by_link", "LinkedTexts", {
  ids: field("0", list(textId, 300), []),
  rows: field("1", mapFrom(textId, upTo(LONGEST_ROW, list(textUpTo(LONGEST_ROW))), 300), {}),
  updated: optional("updated", moment),
});
/** Others hold a row for each text, by its id. */
export const textRows = record("TextRows", {
  rows: field("0", mapOf(anything), {}),
  updated: optional("updated", moment),
});
/** The lessons of a level, and the words that each of them teaches. */
export const lessonRows = address("app_info/lessons_{level}");
export const lessonWords = address("app_info/words_{level}");
/** What somebody wrote, and what was shared with them. */
export const writtenRows = address("users/{uid}/articles/private_1");
export const sharedRows = address("users/{uid}/articles/shared_1");

/** Without a row the text leaves the list. */
export const rowChange = (id: string, row: Value | undefined) =>
  row === undefined ? textRows.change(["rows", id], "delete") : textRows.change(["rows", id], "set", row);

/** Undefined for a row that can't be read. `creatorId` and `level` replace what the row says. */
export function entryFromRow(
  id: string,
  row: unknown,
  report: ReportFault,
  common: { readonly creatorId?: string; readonly hskLevel?: number } = {},
): TextListEntry | undefined {
  const [head = "", englishTitle, date, ...titleWords] = list(text).read(row, "cloud", report) ?? [];
  const parts = head.split("|");
  // Somebody may have typed a "|".
  const title = parts.splice(7).join("|");
  const [place, level, use, visibility, users, creator, deadline] = parts.map((part) =>
    part === UNSAID ? undefined : part,
  );
  const stored: Record<string, unknown> = {
    id,
    0: place,
    1: titleWords,
    2: englishTitle,
    3: common.hskLevel ?? level,
    4: date,
    6: visibility?.split(","),
    7: users,
    9: use === "3" || undefined,
    10: deadline === undefined ? undefined : Number(deadline),
    8: common.creatorId ?? creator,
    11: title || undefined,
  };
  return textListEntry.fromPhone(stored, report);
}

/** The entries of a list document, in the order of the ids. */
export function entriesFromRows(
  ids: Iterable<string>,
  rows: Data,
  report: ReportFault,
  common: Parameters<typeof entryFromRow>[3] = {},
): TextListEntry[] {
  return [...ids].flatMap((id) => {
    const entry = Object.hasOwn(rows, id) ? entryFromRow(id, rows[id], report, common) : undefined;
    return entry ?? [];
  });
}

/** Lists hold hundreds of titles, and somebody may have found a way to write an endless one. */
function withEnd(titleWords: readonly string[]): readonly string[] {
  let left = LONGEST_TITLE;
  return titleWords.filter((word) => (left -= word.length || 1) >= 0);
}

export function entryOfText(text: LearningText): TextListEntry {
  const [titleLine] = text.sentences;
  const english = titleLine && !titleLine.failed ? titleLine.translation : text.title;
  return {
    id: text.textId,
    category: categoryNamed(text.category),
    titleWords: withEnd(titleLine?.tTyped ?? titleLine?.tSimplified ?? [text.title]),
    traditionalTitle: titleLine?.tTraditional?.join("").slice(0, LONGEST_TITLE),
    // Meanings of single words are no title.
    englishTitle: english.slice(0, limitsFor("user").titleTranslation),
    hskLevel: text.hskLevel,
    date: text.date,
    visibility: text.visibility,
    userCount: text.users.length || undefined,
    creatorId: text.learningTextType === "lesson" ? undefined : text.creator,
    state: text.state,
  };
}

/** Ids of recent texts that the learner had not opened. What is new today the lists tell by `isNew`. */
export const unreadTexts = record("UnreadTexts", {
  unreadLessons: field("lessons", list(text), []),
  unreadPrivate: field("private", list(text), []),
  unreadShared: field("shared", list(text), []),
});
