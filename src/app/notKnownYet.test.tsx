/*
 * Opens the sections, pages and entrances of the app while most of the cloud stays silent, and
 * collects each line that speaks of nothing as if that were known. A few documents are told, other
 * paths are held back, and calls and fetches never answer. `look` renders the parts of one screen,
 * reads its text and labels through `saidOn`, and adds what `SAYS_NOTHING` finds to one list,
 * which must be empty at the end.
 */
import type { ComponentType } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fillJourneys, type Journeys } from "../journeys/journeys.ts";
import type { EntranceName, PageName, PageProps, Parameters } from "../journeys/pages.ts";
import { LearnerContext } from "../learner/learner.ts";
import { aLearner } from "../learner/testing/index.ts";
import { pause } from "../rules/time.ts";
import { entrances, pages, sections } from "./pages.ts";

const LESSONS = Object.fromEntries(
  ["8031", "8032", "8033"].map((id) => [id, ["0|1|2", `Lesson ${id}`, "20270101", "课", id]]),
);
const CLASSES = "users/ada/private/teaching/classes";
const documents = {
  "users/ada/private/data": { hsk: 1, onboarding_completed: true },
  "users/ada/private/data_background": {},
  "app_info/lessons_1": { 0: LESSONS },
  "app_info/words_1": { 0: { 8031: ["你好"] } },
  // Its lessons and students are not here.
  [`${CLASSES}/c`]: { class_name: "Panda", students: ["tom"] },
};
/**
 * The list of classes is told as well, so class "c" is known to exist while what lies beneath it
 * is held back.
 */
const told = new Set([...Object.keys(documents), CLASSES]);

/** How each page is opened; some in several ways. */
const WAYS: Record<PageName | EntranceName, readonly Parameters[]> = {
  text: [{ text: "8031" }],
  word: [{ word: "你好" }],
  words: [{ own: "studied" }, { own: "studiedToday" }, { level: "1", stages: "001111" }, { text: "8031" }],
  icons: [{ text: "8031" }],
  editArticle: [{ text: "a" }],
  newArticle: [{}],
  course: [{ course: "_0" }],
  training: [{}, { text: "8031" }],
  trainingDone: [{ words: "你好", training: "text=8031" }],
  shareArticle: [{ text: "a" }],
  people: [{ group: "friends" }, { group: "family" }, { group: "readers", text: "a" }],
  person: [{ uid: "ada" }, { uid: "bo" }],
  awards: [{ uid: "ada" }],
  award: [{ award: "1", uid: "ada" }],
  follows: [{ uid: "ada", list: "followers" }],
  sharedProfile: [{ link: "x" }],
  family: [{}],
  joinFamily: [{ id: "f" }],
  joinClass: [{ link: "x" }],
  newLesson: [{ class: "c" }],
  lessonDates: [{ class: "c", text: "a" }],
  inbox: [{}, { person: "bo" }],
  chat: [{}],
  feedback: [{}, { thread: "t" }],
  web: [{}],
  deleteAccount: [{}],
  // Nobody is signed in there.
  start: [],
  login: [],
  signUp: [],
  verifyEmail: [{}],
  aboutYou: [{}],
  teacher: [{}, ...["overview", "students", "lessons"].map((page) => ({ class: "c", page }))],
};

type Part = ComponentType<PageProps>;

/** What is said of nothing. */
const SAYS_NOTHING = /(?<![\d.,])\b0\b(?![\d.,])|\bnone\b|\byet\b|^no (?!connection)/i;
/** How much is written in the fields of a new article. */
const TRUE = ["0 / 50", "0 / 5000"];

/**
 * Visible text line by line, and also the aria-labels, since a 0 may be spoken without being
 * shown.
 */
function saidOn(screen: HTMLElement) {
  const labels = [...screen.querySelectorAll("[aria-label]")].map((one) => one.ariaLabel ?? "");
  return [...screen.innerText.split("\n"), ...labels];
}

test("no page says 0, none or yet while the cloud has told nothing but settings and lessons", async () => {
  const { learner, cloud } = aLearner({ documents, account: { role: "admin" } });
  cloud.keepsBack = (path) => !told.has(path);
  // Promises that never settle keep the pages waiting. A rejection would show them a failure
  // instead, which is another state than not knowing yet.
  vi.spyOn(cloud, "call").mockReturnValue(new Promise(() => {}));
  vi.spyOn(globalThis, "fetch").mockReturnValue(new Promise(() => {}));
  // Whatever journey a page asks for, it gets a function that does nothing, so none has to be
  // listed here.
  fillJourneys(new Proxy({} as Journeys, { get: () => () => {} }));
  await learner.ready;
  // Gathered rather than asserted on the spot, so one run names the faulty lines of all screens.
  const wrong: string[] = [];
  const look = async (name: string, parts: readonly (Part | undefined)[], parameters: Parameters = {}) => {
    const { container, unmount } = await render(
      <LearnerContext value={learner}>
        {parts.map((Part, index) => Part && <Part key={index} parameters={parameters} />)}
      </LearnerContext>,
    );
    await pause(100);
    // "0 words" is caught, while "10", "0.5" and "No connection" pass. The article counters "0 /
    // 50" and "0 / 5000" would match too, but are true for an empty article and let through by
    // exact text. The pattern has no g flag, so each test starts at the beginning of its line.
    const said = saidOn(container).filter((line) => SAYS_NOTHING.test(line) && !TRUE.includes(line));
    wrong.push(...said.map((line) => `${name} ${JSON.stringify(parameters)}: ${line}`));
    // Taken down before the next one is rendered, so that no two screens stand in the document
    // together.
    await unmount();
  };
  for (const [name, { load }] of Object.entries(sections)) {
    const { Section, TopLeft, TopRight, Action } = await load();
    // A section may lack some of these parts; `look` skips those that are undefined.
    await look(name, [TopLeft, TopRight, Section, Action] as Part[]);
  }
  for (const [name, { load }] of Object.entries({ ...pages, ...entrances })) {
    const { Page, Action } = await load();
    // A name with an empty list in `WAYS`, such as `login`, is loaded but not rendered. The type
    // of `WAYS` demands an entry for each name, so a new page can't be forgotten.
    for (const parameters of WAYS[name as keyof typeof WAYS]) await look(name, [Page, Action], parameters);
  }
  expect(wrong).toEqual([]);
  await learner.close();
  // All of the app is fetched, file by file.
}, 300_000);
