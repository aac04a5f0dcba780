/*
 * Checks how support chats are grouped, ordered and marked as read, and that summaries stored in
 * an older form still load. The store tests build a learner over prepared cloud documents and let
 * one microtask pass, so that the followed records are there before anything is read. Grouping and
 * reading of summaries are plain functions and are called directly.
 */
import { expect, test } from "vitest";
import { aLearner } from "../../../learner/testing/index.ts";
import { chatSummaryFrom } from "../../../rules/support/chats.ts";
import { DAY, MINUTE } from "../../../rules/time.ts";
import { supportChats } from "./chatStore.ts";
import { placeMessages } from "./grouping.ts";

const at = (time: string) => new Date(`2027-01-31T${time}`).getTime();

test("messages of one person join within four minutes, and each day has its date", () => {
  // Without a date the spread adds nothing, so the message has no date field at all, like one
  // still on its way.
  const message = (authorId: string, date?: number) => ({ authorId, message: "", ...(date && { date }) });
  const messages = [
    message("a", at("23:50:00")),
    message("a", at("23:53:59")),
    message("a", at("23:57:59")),
    message("b", at("23:58:00")),
    message("b", at("23:58:00") + 3 * MINUTE),
    message("b"),
  ];
  // The third message comes exactly 4 minutes after the second, and the limit is exclusive, so it
  // stands apart. The fifth is joined across midnight although a new day begins with it. The last
  // has no date and counts as written now, at noon on 2 February.
  expect(placeMessages(messages, at("12:00:00") + 2 * DAY).map(({ day, joined }) => [day, joined])).toEqual([
    ["31\u00A0Jan\u00A02027", false],
    [undefined, true],
    [undefined, false],
    [undefined, false],
    ["1\u00A0Feb\u00A02027", true],
    ["2\u00A0Feb\u00A02027", false],
  ]);
});

test("a chat reads in the order in which the server got it, what is on its way last", async () => {
  const documents = {
    "messages/ada/2": { message: "one", authorId: "ada", date: 1 },
    "messages/ada/1": { message: "two", authorId: "root", date: 2 },
    "messages/ada/0": { message: "three", authorId: "root", date: 2 },
  };
  const { learner } = aLearner({ documents });
  const chats = learner.use(supportChats);
  chats.follow("ada");
  await Promise.resolve();
  chats.say("ada", "five");
  // Equal dates fall back on the key: "three" under key 0 precedes "two" under key 1, both with
  // date 2.
  expect(chats.messages("ada")!.map(({ message }) => message)).toEqual(["one", "three", "two", "five"]);
  expect(learner.settings.value.contactedSupport).toBe(true);
});

test("looking at a chat marks it as read for this reader, once", async () => {
  const documents = { "chats/ada": { creator_id: "ada", asked: 2, answered: 3, unread_messages: 1 } };
  const reader = async (uid: string, role: "admin" | "user") => {
    const { learner, cloud } = aLearner({ uid, documents, account: { role } });
    const chats = learner.use(supportChats);
    await Promise.resolve();
    const before = chats.unread;
    chats.look("ada");
    chats.look("ada");
    const seen = cloud.written.map(({ changes }) => changes);
    return [before, chats.unread, seen];
  };
  // The second look finds nothing unread, so there is a single write.
  expect(await reader("ada", "user")).toEqual([3, 0, [[[["seen", "ada"], "set", 3]]]]);
  expect(await reader("root", "admin")).toEqual([1, 0, [[[["seen", "root"], "set", 2]]]]);
});

test("chats of older forms read alike", () => {
  const read = (stored: unknown) => chatSummaryFrom(stored, () => {});
  const old = {
    creatorId: "a",
    message: "Hi",
    authorId: "b",
    time: "2027-01-31T10:00:00Z",
    unreadMessages: 2,
  };
  const now = {
    creator_id: "a",
    last_message: "Hi",
    author_id: "b",
    date: Date.UTC(2027, 0, 31, 10),
    unread_messages: 2,
  };
  expect(read(old)).toEqual(read(now));
  expect(read("spoiled")).toMatchObject({ creatorId: "", date: 0 });
});
