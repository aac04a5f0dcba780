import { expect, test } from "vitest";
import type { Data, NewWrite } from "../cloud/documents.ts";
import { userProfile } from "../rules/people/profiles.ts";
import { chatSummaryFrom, unreadIn } from "../rules/support/chats.ts";
import { supportUserDetails } from "../rules/support/supportDetails.ts";
import { DAY, pause } from "../rules/time.ts";
import { asideProfile } from "./collections/serverDocuments.ts";
import { aServer } from "./functions/testing.ts";
import { archiveFeedback } from "./jobs/tidyBoard.ts";
import { startReactions } from "./reactions/index.ts";
import { Rights } from "./rights/rights.ts";

/** A learner and two administrators, whose writes pass the rights as those of an app do. */
function aSupport() {
  const server = aServer();
  const { accounts, documents, aPerson } = server;
  const reactions = startReactions(documents, (tag, error) => expect.fail(`${tag}: ${String(error)}`));
  const mila = aPerson("Mila");
  const [root, ruth] = ["Root", "Ruth"].map((name) => ({ ...aPerson(name), role: "admin" as const }));
  accounts.admins = () => [root!.uid, ruth!.uid];
  const write = async (person: typeof mila | NonNullable<typeof root>, wish: NewWrite) => {
    const rights = new Rights(person);
    const stamped = rights.admitted({ ...wish, at: Date.now() }, Date.now(), (path) => documents.read(path));
    await documents.write([stamped], (change) => rights.mayWrite(change));
    await reactions.settled();
  };
  return { ...server, mila, root: root!, ruth: ruth!, write };
}

test("a chat counts what each side has not read, and tells the other side where to answer", async () => {
  const { documents, mila, root, ruth, write, notices } = aSupport();
  const say = (person: typeof mila | typeof root, key: string, message: string) =>
    write(person, { do: "set", path: `messages/${mila.uid}/${key}`, data: { message, authorId: "x" } });
  const chat = () => chatSummaryFrom(documents.read(`chats/${mila.uid}`), (fault) => expect.fail(fault));
  const unread = () => [mila, root, ruth].map(({ uid }) => unreadIn(chat(), uid));
  const seen = (person: typeof mila | typeof root, count: number) =>
    write(person, {
      do: "merge",
      path: `chats/${mila.uid}`,
      changes: [[["seen", person.uid], "set", count]],
    });

  await say(mila, "1", "Hi!");
  await say(mila, "2", "Are you there?");
  await seen(root, 2);
  expect(unread()).toEqual([0, 0, 2]);
  await say(root, "3", "Yes.");
  expect(unread()).toEqual([1, 0, 0]);
  expect(chat()).toMatchObject({ creatorId: mila.uid, authorId: root.uid, lastMessage: "Yes.", answered: 1 });
  await seen(mila, 1);
  await say(mila, "4", "Good.");
  expect(unread()).toEqual([0, 1, 1]);

  const inbox = `/messages?person=${mila.uid}`;
  expect(notices.slice(1, 5)).toEqual([
    [ruth.uid, "Mila", inbox],
    [root.uid, "Mila", inbox],
    [ruth.uid, "Mila", inbox],
    [mila.uid, "Answer from support", "/support"],
  ]);
  await write(mila, { do: "merge", path: `chats/${mila.uid}`, data: { asked: 0 } });
  expect(documents.read(`chats/${mila.uid}`)?.asked).toBe(3);
  await expect(say(mila, "4", "Never mind.")).rejects.toThrow("permission-denied");
});

test("a thread knows who wrote when, and its author hears of answers and of the end", async () => {
  const { documents, mila, root, ruth, write, notices } = aSupport();
  const path = "feedback/f1";
  const say = (person: typeof mila | typeof root, text: string) =>
    write(person, { do: "update", path, changes: [[["messages"], "union", [{ text }]]] });
  await write(mila, { do: "set", path, data: { feedback: "Steep", type: "bug", tabState: "active" } });
  // The picture of the page follows the report.
  await write(mila, { do: "update", path, data: { imageUrl: "page.jpg" } });
  expect(notices).toEqual([]);
  await say(root, "Where?");
  await say(mila, "On the path");
  const thread = documents.read(path)!;
  expect(thread.userNamesMap).toEqual({ [mila.uid]: "Mila", [root.uid]: "Root" });
  const [question, answer] = thread.messages as { timestamp: number }[];
  expect([thread.adminLastUpdated, thread.userLastUpdated]).toEqual([question!.timestamp, answer!.timestamp]);
  for (const status of [2, 3]) await write(root, { do: "update", path, data: { status } });
  // They leave some turns later.
  await expect
    .poll(() => notices)
    .toEqual([
      [mila.uid, "Answer to your feedback", "/feedback?thread=f1"],
      [root.uid, "Mila", "/feedback?thread=f1"],
      [ruth.uid, "Mila", "/feedback?thread=f1"],
      [mila.uid, "We fixed the problem you reported", "/feedback?thread=f1"],
    ]);
});

test("a wish that comes true twice is mailed once, until its author has looked", async () => {
  const { accounts, mila, root, write, mails, apps } = aSupport();
  const path = "feedback/f1";
  const account = accounts.get(mila.uid)!;
  accounts.get = () => ({ ...account, email: "mila@example.org", emailVerified: true });
  apps.areOpen = false;
  const set = (status: number) => write(root, { do: "update", path, data: { status } });
  await write(mila, { do: "set", path, data: { feedback: "Steep", type: "bug", tabState: "active" } });
  for (const status of [3, 0, 3]) await set(status);
  // No setting ends answers.
  await expect.poll(() => mails.map(({ text }) => text)).toEqual(["Steep"]);
  await write(mila, { do: "update", path, changes: [[["userLastViewedChat"], "now"]] });
  for (const status of [0, 3]) await set(status);
  await expect.poll(() => mails).toHaveLength(2);
  await pause(20);
  expect(mails).toHaveLength(2);
});

test("what an author writes about a settled report brings it out of the archive", async () => {
  const { documents, mila, root, write } = aSupport();
  const path = "feedback/f1";
  const say = (person: typeof mila | typeof root, text: string) =>
    write(person, { do: "update", path, changes: [[["messages"], "union", [{ text }]]] });
  await write(mila, { do: "set", path, data: { feedback: "Steep", type: "bug", tabState: "active" } });
  await write(root, { do: "update", path, data: { status: 4, tabState: "archive" } });
  await say(root, "Done.");
  expect(documents.read(path)).toMatchObject({ tabState: "archive" });
  await say(mila, "Not quite.");
  expect(documents.read(path)).toMatchObject({ tabState: "active" });
  await write(root, { do: "update", path, data: { tabState: "archive" } });
  expect(documents.read(path)).toMatchObject({ tabState: "archive" });
});

test("settled threads leave the board after seven quiet days, with nothing new for their authors", async () => {
  const { documents } = aSupport();
  const now = 100 * DAY;
  const threads = {
    quiet: { status: 3, adminLastUpdated: now - 8 * DAY },
    asked: { status: 4, adminLastUpdated: now - 8 * DAY, userLastUpdated: now - 3 * DAY },
    brought: { status: 3, adminLastUpdated: now - 8 * DAY, tabLastUpdated: now - DAY },
    planned: { status: 1, created: DAY },
  };
  for (const [id, data] of Object.entries(threads)) {
    void documents.put({
      do: "set",
      path: `feedback/${id}`,
      data: { tabState: "active", created: DAY, ...data },
    });
  }
  await archiveFeedback(documents, now);
  const archived = documents.find({ collection: "feedback", where: [["tabState", "==", "archive"]] });
  expect(archived).toEqual([
    { path: "feedback/quiet", data: { ...threads.quiet, created: DAY, tabState: "archive" } },
  ]);
});

test("only support deletes threads, with all pictures, and sees who is asking", async () => {
  const { documents, mila, root, call, removedFiles } = aSupport();
  const data = { userId: mila.uid, imageUrl: "page.jpg", messages: [{ text: "", imageUrl: "line.jpg" }] };
  await documents.put(
    { do: "set", path: "feedback/f1", data },
    {
      do: "set",
      path: `athena/${mila.uid}`,
      data: { timezone: "Europe/Madrid", last_online: 1_000, usage: { "2027-01-31T10:00:00": 60 } },
    },
  );
  await expect(call(mila, "deleteFeedback", "f1")).rejects.toThrow("permission-denied");
  await expect(call(mila, "describePerson", mila.uid)).rejects.toThrow("permission-denied");
  await call(root, "deleteFeedback", "f1");
  await call(root, "deleteFeedback", "f1");
  expect([documents.read("feedback/f1"), removedFiles]).toEqual([null, ["page.jpg", "line.jpg"]]);

  // She has asked for the deletion of her account, and has a question about it.
  await documents.put(
    { do: "delete", path: userProfile.at(mila.uid) },
    { do: "set", path: asideProfile.at(mila.uid), data: { user_id: mila.uid, name: "Mila" } },
  );
  const details = supportUserDetails.fromCloud(
    (await call(root, "describePerson", mila.uid)) as Data,
    () => {},
  );
  expect(details).toEqual({
    userId: mila.uid,
    name: "Mila",
    timeZoneName: "Europe/Madrid",
    streak: 0,
    lastOnline: 1_000,
    usage: { "2027-01-31T10:00:00": 60 },
  });
});
