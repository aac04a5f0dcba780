import { expect, test, vi } from "vitest";
import type { Data } from "../../../cloud/documents.ts";
import { CloudError } from "../../../cloud/errors.ts";
import { type Journeys, fillJourneys } from "../../../journeys/journeys.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { threadFrom } from "../../../rules/support/feedback.ts";
import { HOUR } from "../../../rules/time.ts";
import { begunTexts } from "../begunTexts.ts";
import { board, filterThreads } from "./board.ts";
import { Composer } from "./composer.ts";
import { statusText, stepsOf } from "./progress.ts";
import { versionAfter } from "./versions.ts";

const thread = (data: Data) => threadFrom("f", data, 0, () => {});

async function aBoard(documents: Readonly<Record<string, Data>>, role: "admin" | "user" = "admin") {
  const made = aLearner({ account: { role }, documents });
  const threads = made.learner.use(board);
  threads.find("");
  await Promise.resolve();
  const ids = (tab: "active" | "archive") => threads[tab]!.map(({ id }) => id);
  const stored = () => made.cloud.documents.get("feedback/f")!;
  return { ...made, threads, ids, stored };
}

test("a status means something for its kind only", () => {
  const shown = (type: string, status: number) => thread({ type, status }).status;
  expect([shown("bug", 3), shown("featureIdea", 3), shown("feedback", 3)]).toEqual([
    "fixed",
    "completed",
    "view",
  ]);
  expect([shown("featureIdea", 9), shown("improvement", 3), shown("bug", 77)]).toEqual(
    Array(3).fill("newItem"),
  );
  expect(stepsOf({ type: "bug", status: "inProgress" })).toEqual([3, 4]);
  expect(stepsOf({ type: "feedback", status: "needsMoreInfo" })).toEqual([1, 2]);
});

test.each([
  ["2.4.1", "2.4.1", "Next app update"],
  ["2.4.1", "2.4.2", "Update app for fix"],
  ["2.4.2", "2.4.2", "Fixed"],
  ["3.0.0", "3.0.0", "Fixed"],
  // Nobody raised the version: the build of which day is it?
  ["2.4.1 at 1", "2.4.1 at 1", "Next app update"],
  ["2.4.1 at 1", "2.4.1 at 3", "Update app for fix"],
  ["2.4.1 at 3", "2.4.1 at 4", "Fixed"],
])("with %s on the phone and %s on the server a fix in 2.4.2 is “%s”", (installed, latest, text) => {
  const build = (words: string) => {
    const [version = "", date] = words.split(" at ");
    return { version, ...(date && { date: Number(date) * HOUR }) };
  };
  const fixed = { status: "fixed", versionFixed: "2.4.2", fixedOn: 2 * HOUR } as const;
  expect(statusText(fixed, build(installed), build(latest))).toBe(text);
});

test("versions count number by number", () => {
  expect(versionAfter("3.0.9")).toBe("3.0.10");
  const completed = { status: "completed", versionFixed: "3.0.0" } as const;
  expect(statusText(completed, { version: "2.10.0" }, { version: "3.0.0" })).toBe("Update app");
});

test("settling notes when and with which version; closing keeps that, anything else forgets it", async () => {
  const { threads, cloud, stored } = await aBoard({ "feedback/f": { tabState: "active", type: "bug" } });
  const set = (status: Parameters<typeof threads.setStatus>[1]) =>
    threads.setStatus(threads.find("f")!, status, "1.2.4");
  set("fixed");
  const now = cloud.now();
  const settled = { status: 3, versionFixed: "1.2.4", fixedOn: now, adminLastUpdated: now };
  expect(stored()).toMatchObject(settled);
  set("closed");
  expect(stored()).toMatchObject({ ...settled, status: 4 });
  set("planned");
  expect(stored()).toMatchObject({ status: 1, versionFixed: null, fixedOn: null });
  set("closed");
  expect(stored()).toMatchObject({ versionFixed: null, fixedOn: now });
});

test("a wish to open a report again waits until support has answered", async () => {
  const closed = { tabState: "active", type: "bug", status: 4, fixedOn: HOUR, adminLastUpdated: HOUR };
  const waiting = async (data: Data) =>
    (await aBoard({ "feedback/f": { ...closed, ...data } })).threads.newsSince(9 * HOUR, "active");
  expect([
    await waiting({}),
    await waiting({ userLastUpdated: 2 * HOUR }),
    await waiting({ userLastUpdated: 2 * HOUR, adminLastUpdated: 3 * HOUR }),
  ]).toEqual([0, 1, 0]);
});

test("support sees the latest word of an author first, learners the latest answer, both only what is there", async () => {
  const documents = {
    "feedback/a": { userId: "ada", tabState: "active", created: 3 * HOUR, feedback: "The path" },
    "feedback/b": { userId: "ada", tabState: "active", created: HOUR, userLastUpdated: 5 * HOUR },
    "feedback/c": { userId: "ada", tabState: "active", created: HOUR, adminLastUpdated: 4 * HOUR },
    "feedback/d": { userId: "eva", tabState: "active", created: 2 * HOUR, feedback: "My path" },
  };
  const support = await aBoard(documents);
  expect(support.ids("active")).toEqual(["b", "a", "d", "c"]);
  const found = (search: string) =>
    filterThreads(support.threads.active!, ["newItem"], search).map(({ id }) => id);
  expect([found(" eva "), found("path"), found("Path")]).toEqual([["d"], ["a", "d"], []]);

  const learner = await aBoard(documents, "user");
  expect(learner.ids("active")).toEqual(["c", "a", "b"]);
  expect([3, 4].map((hour) => learner.threads.newsSince(hour * HOUR, "active"))).toEqual([1, 0]);
  support.threads.move(support.threads.find("a")!, "archive");
  support.cloud.write({ do: "delete", path: "feedback/b" });
  expect([support.ids("active"), support.ids("archive")]).toEqual([["d", "c"], ["a"]]);
  expect(support.threads.find("b")).toBeNull();
});

test("who says the same twice in a tunnel sees both", async () => {
  const { threads } = await aBoard({ "feedback/f": { tabState: "active" } });
  for (const text of ["Hello?", "Hello?"]) threads.say(threads.find("f")!, text);
  expect(threads.find("f")!.messages).toHaveLength(2);
});

test("what is typed while a message is on its way is the next one; a refused one stands before it again", async () => {
  fillJourneys({ tell: () => {} } as Partial<Journeys> as Journeys);
  const { learner, cloud, threads, stored, area } = await aBoard({
    "feedback/f": { userId: "ada", tabState: "active" },
  });
  const composer = new Composer(learner, threads.find("f")!);
  const sendAndGoOn = async (text: string, next: string) => {
    composer.write(text);
    const sent = composer.send(threads.find("f")!);
    composer.write(next);
    await sent;
    await Promise.resolve();
    return composer.text;
  };
  expect(await sendAndGoOn("Hello", "And")).toBe("And");
  expect(stored().messages).toMatchObject([{ text: "Hello" }]);
  // On a full phone as well.
  vi.spyOn(area("drafts"), "delete").mockImplementation(async (keys) => {
    if ([...keys].includes("image discussion f")) throw new Error("full");
  });
  expect(await sendAndGoOn("Hello again", "And")).toBe("And");
  cloud.refusal = new CloudError("permission-denied");
  expect(await sendAndGoOn("One", "Two")).toBe("One\nTwo");
});

test("a picture that was on its way when the app closed stands there again", async () => {
  const { learner, threads, area } = await aBoard({ "feedback/f": { userId: "ada", tabState: "active" } });
  const answer = vi.fn<typeof fetch>(() => new Promise(() => {}));
  vi.stubGlobal("fetch", answer);
  await area("drafts").put([["image discussion f", [1, 2, 3]]]);
  const composer = new Composer(learner, threads.find("f")!);
  await vi.waitFor(() => expect(composer.picture).not.toBeNull());
  void composer.send(threads.find("f")!);
  expect([composer.picture, composer.sending]).toEqual([null, { text: "", picture: expect.any(String) }]);
  const again = new Composer(learner, threads.find("f")!);
  await vi.waitFor(() => expect(again.picture).not.toBeNull());
  answer.mockResolvedValue(Response.json({ path: "p.jpg" }));
  await again.send(threads.find("f")!);
  expect(again.sending).toBeNull();
  expect(await area("drafts").get("image discussion f")).toBeUndefined();
  vi.unstubAllGlobals();
});

test("an app that closes while a picture goes out has kept the text to it", async () => {
  const { learner, area } = aLearner({});
  const texts = learner.use(begunTexts);
  const kept = () => area("drafts").get("discussion f");
  texts.write("discussion f", "Look");
  const message = texts.send("discussion f");
  texts.write("discussion f", "And");
  await texts.flush();
  expect([texts.of("discussion f"), await kept()]).toEqual(["And", "Look\nAnd"]);
  message.safe();
  expect(await kept()).toBe("And");
});

test("what is typed while the phone is still busy with a message that went out is kept", async () => {
  const { learner, area } = aLearner({});
  const texts = learner.use(begunTexts);
  let end = () => {};
  vi.spyOn(area("drafts"), "put").mockReturnValueOnce(new Promise((resolve) => (end = resolve)));
  texts.write("discussion f", "");
  const busy = texts.flush();
  texts.write("discussion f", "And");
  await texts.flush();
  end();
  await busy;
  expect(await area("drafts").get("discussion f")).toBe("And");
});
