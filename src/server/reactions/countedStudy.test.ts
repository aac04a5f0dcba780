/*
 * Sends the study writes of one person's devices through the reactions and checks the figures that
 * come out. A test hands its writes to said, which stamps them, checks them against the person's
 * rights, stores them and waits for the reactions; only then are the stored documents read. What
 * the server itself provides, such as lists of lessons, is put directly and skips those rights.
 * The clock is the shared variable now, read both by the documents and when writes are stamped.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Data, NewWrite } from "../../cloud/documents.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { Rights } from "../rights/rights.ts";
import { startReactions } from "./index.ts";
import type { Reactions } from "./reactions.ts";

const SATURDAY = Date.parse("2027-01-30T12:00:00Z");
const HOUR = 3_600_000;

let documents: Documents;
let reactions: Reactions;
/**
 * Read at each call and not copied, so assigning it in the middle of a test moves the server's
 * clock while the stored data stays.
 */
let now: number;

beforeEach(() => {
  now = SATURDAY;
  documents = new Documents(openDatabase(":memory:"), () => now);
  reactions = startReactions(documents, (tag, error) => {
    throw new Error(tag, { cause: error });
  });
});

const rights = new Rights({ uid: "ann", role: "user", verified: true, guest: false, since: 0 });

/** What one of her phones said at that moment, and the server hears now. */
async function said(at: number, ...writes: NewWrite[]) {
  // The phone's moment and the server's moment go in separately, since a late write carries an
  // hour long past. A write with its own at would keep it, as the spread comes second.
  const stamped = writes.map((write) =>
    rights.admitted({ at, ...write }, now, (path) => documents.read(path)),
  );
  await documents.write(stamped, (change) => rights.mayWrite(change));
  await reactions.settled();
}

const progress = "users/ann/private/progress";
/**
 * The upper end is left out: words(15, 21) gives w15 to w20, six words.
 */
const words = (from: number, to: number) => Array.from({ length: to - from }, (_, n) => `w${from + n}`);
/**
 * A day of study goes to two documents: the list in the progress, and the book of the month, where
 * 2027-01-30 becomes day 30 in 2027_01. Both are unions, so a repeated word adds nothing.
 */
const studied = (day: string, list: readonly string[]): NewWrite[] => [
  { do: "merge", path: progress, changes: [[["today_studied", day], "union", list]] },
  {
    do: "merge",
    path: `users/ann/cn_user_progress_words/${day.slice(0, 7).replace("-", "_")}`,
    changes: [[["hsk1", "studied", day.slice(8)], "union", list]],
  },
];
const counted = (day: string) => (documents.read(progress)!.day_progress as Data)[day];

test("a tablet that comes late adds to its day, whatever it says of the total", async () => {
  await said(SATURDAY, ...studied("2027-01-30", words(0, 18)));
  expect(counted("2027-01-30")).toEqual([18, 0]);
  // Days later: the lists of Saturday are gone.
  now = SATURDAY + 96 * HOUR;
  // Today is now 2027-02-03 and lists stay for two days, so those before 2027-02-01 go. Saturday's
  // count outlives its list.
  await said(now, ...studied("2027-02-03", words(0, 3)));
  expect(Object.keys(documents.read(progress)!.today_studied as Data)).toEqual(["2027-02-03"]);

  const total: NewWrite = {
    do: "merge",
    path: progress,
    changes: [[["day_progress", "2027-01-30"], "set", [6, 0]]],
  };
  await said(SATURDAY + HOUR, total);
  expect(counted("2027-01-30")).toEqual([18, 0]);
  // The words w15 to w17 were known and w18 to w20 are new, hence 18 + 3 = 21. Saturday's earlier
  // list has left the progress, so the other words come from the month's book.
  await said(SATURDAY + HOUR, ...studied("2027-01-30", words(15, 21)));
  expect(counted("2027-01-30")).toEqual([21, 0]);
});

test("weeks without a connection count to the last word; days on which nobody studied aren't read or kept", async () => {
  const days = ["2026-11-30", "2026-12-01", "2026-12-31", "2027-01-29", "2027-01-31"];
  // Each day gets one word more than the one before, 10 to 14, so that mixed up days would show.
  // The last day is tomorrow, which still counts.
  await said(now, ...days.flatMap((day, n) => studied(day, words(0, 10 + n))));
  expect(days.map(counted)).toEqual(days.map((_, n) => [10 + n, 0]));
  expect(Object.keys(documents.read(progress)!.today_studied as Data)).toEqual(days.slice(3));

  // A book for each month that somebody makes up.
  const madeUp = ["1100-01-01", "2027-02-01", "2100-01-01"];
  const read = vi.spyOn(documents, "read");
  // These lie more than ten years back, one day after tomorrow, and far ahead. Months are taken
  // from the possible days only, so the book of 2100_01 isn't opened.
  await said(now, ...madeUp.flatMap((day) => studied(day, words(0, 10)).toReversed()));
  expect(read).not.toHaveBeenCalledWith("users/ann/cn_user_progress_words/2100_01");
  expect(Object.keys(documents.read(progress)!.day_progress as Data)).toEqual(days);
  expect(Object.keys(documents.read(progress)!.today_studied as Data)).toEqual(days.slice(3));
});

test("words, streak and flames are counted here, and no phone can say otherwise", async () => {
  const level = (word: string, hsk: number, userWordLevel: number): NewWrite => ({
    do: "merge",
    path: `learning_words/ann | ${word}`,
    data: { simplified: word, level: hsk, userWordLevel },
  });
  const summary = "users/ann/private/data_summary";
  const change = [["words_studied"], "set", { hsk1: [500, 0, 0, 0, 0] }] as const;
  // As words were once stored: with their answers only.
  await documents.put({
    do: "set",
    path: "learning_words/ann | 五",
    data: { user_id: "ann", simplified: "五", level: 1, timesCorrect: 7, timesIncorrect: 1 },
  });
  await said(
    now,
    level("一", 1, 0),
    level("二", 1, 6),
    level("三", 0, 2),
    level("四", 1, -1),
    ...studied("2027-01-30", words(0, 10)),
    { do: "merge", path: summary, changes: [change, [["exercise_sessions_completed", "2027-4"], "inc", 1]] },
  );
  // The word 二 at level 6 is shown in the last place, 五 gets place 2 from its answers alone, and 四
  // at -1 isn't counted. The claimed 500 leaves no trace, while the session that was added stays.
  expect(documents.read(summary)).toMatchObject({
    words_studied: { hsk0: [0, 0, 1, 0, 0], hsk1: [1, 0, 1, 0, 1] },
    exercise_sessions_completed: { "2027-4": 1 },
    streak: { today_achieved: true, streak: 1, flame_states_start: "2027-01-30" },
  });
  expect(documents.read("athena/ann")).toMatchObject({ streak: 1, day_progress: { "2027-01-30": [10, 0] } });
});

test("sections of the path count what any phone completed, and keep what they had reached", async () => {
  const rows = Object.fromEntries(["1", "2", "3", "4"].map((id) => [id, []]));
  await documents.put({ do: "set", path: "app_info/lessons_3", data: { 0: rows } });
  const path = (ids: readonly string[]): NewWrite => ({
    do: "set",
    path: "users/ann/private/learning_path_3",
    data: { learning_path: ids, section_sizes: [2], user_id: "ann" },
  });
  const complete = (id: string): NewWrite => ({
    do: "merge",
    path: `cn_articles_user_progress/ann_${id}`,
    changes: [
      [["text_id"], "set", id],
      [["completion"], "set", 1],
    ],
  });
  const sections = () => documents.read("users/ann/private/data_summary")?.learning_path_progress;
  await said(now, path(["1", "2", "3", "withdrawn"]), complete("1"));
  // The pair holds the lessons done and those still open in the section: one each, then none open
  // once lesson 2 is withdrawn.
  expect(sections()).toEqual({ "2027_4": { hsk3: { 1: [1, 1] } } });
  // The lesson that was missing is withdrawn.
  await documents.put({ do: "merge", path: "app_info/lessons_3", changes: [[["0", "2"], "delete"]] });
  await said(now, path(["1", "2", "3"]));
  expect(sections()).toEqual({ "2027_4": { hsk3: { 1: [1, 0] } } });
  await documents.put({ do: "merge", path: "app_info/lessons_3", changes: [[["0", "2"], "set", []]] });
  await said(now, complete("2"));
  expect(sections()).toMatchObject({ "2027_4": { hsk3: { 1: [2, 0] } } });
  // The first two lessons are now 4 and 3, neither of them completed, yet the section keeps the
  // two it had reached.
  await said(now, path(["4", "3", "1", "2"]));
  expect(sections()).toMatchObject({ "2027_4": { hsk3: { 1: [2, 0] } } });
});
