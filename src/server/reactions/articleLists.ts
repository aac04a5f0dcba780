import { sameValue } from "../../cloud/apply.ts";
import { CloudError } from "../../cloud/errors.ts";
import { type Day, dayOf } from "../../rules/calendar.ts";
import { classLessonArticle } from "../../rules/people/classes.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { isData, tellLog, type Value } from "../../rules/records/kinds.ts";
import {
  entryFromRow,
  entryOfText,
  rowOfEntry,
  rowChange,
  textRows,
  sharedRows,
  writtenRows,
} from "../../rules/texts/textListEntry.ts";
import { learningTextFromDocument, type LearningText, privateText } from "../../rules/texts/texts.ts";
import { rowHolders } from "../collections/serverDocuments.ts";
import type { Documents } from "../documents/index.ts";
import { eachAlone, type Ledger, takingPauses, whoPays } from "../limits/index.ts";
import { datesByStudent } from "../people/classMembers.ts";
import { timeZoneOf } from "../people/daysOfPerson.ts";
import { placeOfProfile } from "../people/profileOfAccount.ts";
import type { Reaction } from "./reactions.ts";

const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((item) => typeof item === "string") : [];

/** The lists in which a text stands: that of its author, and those of the people it is shared with. */
const listsOf = (creator: unknown, readers: readonly string[]) => [
  ...(typeof creator === "string" && creator ? [writtenRows.at(creator)] : []),
  ...readers.map((uid) => sharedRows.at(uid)),
];

/** Anybody can share texts with anybody. From people whom the reader doesn't follow only so many find a place. */
const MOST_FROM_STRANGERS = 50;

function hasRoom(documents: Documents, reader: string, author: string | undefined, id: string): boolean {
  const place = placeOfProfile(documents, reader);
  const profile = documents.readFields(place, ["following"]);
  // Nobody is called like that, or not any more.
  if (!profile) return false;
  const following = textsOf(profile.following);
  const { rows } = textRows.fromCloud(documents.read(sharedRows.at(reader)));
  if (Object.hasOwn(rows, id)) return true;
  // Whoever is leaving keeps what they have, and gets nothing new.
  if (place !== userProfile.at(reader)) return false;
  if (following.includes(author ?? "")) return true;
  const isStrangers = ([other, row]: [string, unknown]) =>
    !following.includes(entryFromRow(other, row, tellLog)?.creatorId ?? "");
  return Object.entries(rows).filter(isStrangers).length < MOST_FROM_STRANGERS;
}

/**
 * Homework is new from the day on which the lesson began, whenever its text was written. What others share doesn't stand
 * above it since they say that it is from next year.
 */
function dateFor(documents: Documents, reader: string, date: Day, start?: number): Day {
  const latest = dayOf(start ?? documents.now, timeZoneOf(documents, reader));
  return start === undefined && date < latest ? date : latest;
}

/** Not how many people it was sent to besides: that is nobody's business. */
function showInProfile(documents: Documents, text: LearningText | undefined, id: string, author: unknown) {
  const path = placeOfProfile(documents, String(author));
  const profile = documents.read(path);
  const shared = isData(profile?.shared_articles) ? profile.shared_articles : {};
  const isForAll = text?.visibility?.some((one) => one === "shared" || one === "public") === true;
  // The profile of somebody whose account is gone must not come back.
  if (!profile || (!isForAll && !Object.hasOwn(shared, id))) return;
  const row = isForAll && rowOfEntry({ ...entryOfText(text), userCount: undefined }, text.creator);
  const change = row
    ? userProfile.change(["sharedArticles", id], "set", row)
    : userProfile.change(["sharedArticles", id], "delete");
  void documents.put({ do: "merge", path, changes: [change] });
}

/**
 * Authors find their texts in their own list, and the people whom a text is shared with find it there, until it is
 * deleted or the sharing ends. The document in "shared_rows" says who has the row, which the text itself no
 * longer tells then. What anybody with the link may open also stands in the author's profile.
 */
export const articleLists = (ledger?: Pick<Ledger, "pay">): Reaction => ({
  // A new name makes it look at all documents once more, for what older versions didn't write.
  name: "text-lists-2",
  // A teacher may change nothing but the deadline.
  follows: [privateText, classLessonArticle],
  async react(documents, { text: id = "" }) {
    const path = privateText.at(id);
    const data = documents.read(path);
    // While a text is done again, its rows stay as they are.
    if (data?.stable === false && data.active !== false) return;
    const isReady = data?.stable === true && data.active !== false;
    const text = isReady ? learningTextFromDocument(id, "private", data) : undefined;
    const isReader = (uid: string) => uid !== text?.creator && hasRoom(documents, uid, text?.creator, id);
    const students = textsOf(data?.students);
    const chosenReaders: string[] = [];
    const pause = takingPauses();
    for (const uid of text ? textsOf(data?.users) : []) {
      if (isReader(uid)) chosenReaders.push(uid);
      await pause();
    }
    const readers = text ? [...new Set([...chosenReaders, ...students])] : [];
    const notePath = rowHolders.at(id);
    const oldNote = documents.read(notePath);
    const inProfile = () => showInProfile(documents, text, id, text?.creator ?? oldNote?.creator);
    const lists = listsOf(text?.creator, readers);
    const before = listsOf(oldNote?.creator, textsOf(oldNote?.readers));
    if (lists.length === 0 && before.length === 0) return inProfile();
    const homework = text && students.length > 0 ? datesByStudent(documents, text.creator, id) : undefined;
    const noteReaders = (uids: readonly string[], creator: Value | undefined = "") =>
      void documents.put({ do: "set", path: notePath, data: { readers: [...new Set(uids)], creator } });
    // Where a list can't be changed now, its row isn't forgotten.
    noteReaders([...textsOf(oldNote?.readers), ...readers], text?.creator ?? oldNote?.creator);
    const rowIn = (list: string, owner: string) => {
      if (!text || !lists.includes(list)) return undefined;
      const entry = entryOfText(text);
      // Authors see in their list how many read it, in their classes too. Nobody else does.
      if (list === writtenRows.at(text.creator)) {
        const [userCount, isInClass] = [readers.length || undefined, data?.in_class === true];
        return rowOfEntry({ ...entry, userCount, isInClass }, text.creator);
      }
      const { startingDate, deadline } = homework?.get(owner) ?? {};
      const date = dateFor(documents, owner, entry.date, startingDate);
      return rowOfEntry({ ...entry, date, deadline, userCount: undefined }, "");
    };
    const inList = (list: string) => {
      const owner = list.split("/")[1]!;
      const row = rowIn(list, owner);
      // The lists of somebody whose account is gone must not come back.
      const listData = documents.read(list);
      if (!row && listData === null) return;
      const { rows } = textRows.fromCloud(listData);
      if (sameValue(row, Object.hasOwn(rows, id) ? rows[id] : undefined)) return;
      if (list !== writtenRows.at(owner) && !students.includes(owner)) {
        // Others may have shared something meanwhile.
        if (row && !isReader(owner)) return;
        // Who shares a text and takes it back, again and again, would keep others' phones busy.
        if (ledger?.pay("changes", whoPays(), 1, owner) === false)
          throw new CloudError("unavailable", "Too many texts were shared");
      }
      void documents.put({
        do: "merge",
        path: list,
        changes: [rowChange(id, row), textRows.change("updated", "now")],
      });
    };
    const all = [...new Set([...before, ...lists])];
    await eachAlone([inProfile, ...all.map((list) => () => inList(list))], (step) => step());
    if (text) noteReaders(readers, text.creator);
    else void documents.put({ do: "delete", path: notePath });
  },
});
