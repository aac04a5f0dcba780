import { expect, type Page } from "@playwright/test";
import type { Data, Write } from "../../src/cloud/documents.ts";
import { type Argument, callFrame, type FunctionName } from "../../src/cloud/functions.ts";
import { MOST_WRITES_IN_A_FRAME, SOCKET_PATH } from "../../src/cloud/protocol.ts";
import { tap } from "./fingers.ts";

interface Wishes {
  readonly name?: string;
  /** With an account of this address; otherwise a guest. */
  readonly email?: string;
  /** Fields of the settings document, such as { hsk: 3 }. */
  readonly settings?: Data;
  /** Further documents, by their path below "users/<uid>/". */
  readonly documents?: Readonly<Record<string, Data>>;
  /** How far the learner is with texts, by their ids. */
  readonly texts?: Readonly<Record<string, Data>>;
  /** Words that the learner knows well, and that are due. */
  readonly known?: readonly string[];
}

const ANSWERED = {
  onboarding_completed: true,
  birthday: "1990-05-17",
  favorite_categories: ["food", "travel"],
};

/** Sends the server one frame as the app would. Resolves to the answer. */
export const tellServer = (page: Page, uid: string, frame: readonly unknown[]) =>
  page.evaluate(
    ([socketPath, who, sent]: readonly [string, string, string]) =>
      new Promise<unknown>((resolve, reject) => {
        const socket = new WebSocket(new URL(socketPath, location.href.replace(/^http/, "ws")));
        const parts: Blob[] = [];
        socket.onerror = () => reject(new Error("No socket"));
        socket.onopen = () => socket.send(JSON.stringify(["hello", crypto.randomUUID(), 1, who]));
        socket.onmessage = async ({ data }: MessageEvent<string | Blob>) => {
          // A long answer comes packed, in parts, of which an empty one is the last.
          if (typeof data !== "string" && data.size > 0) return void parts.push(data);
          const unpacked = new Blob(parts).stream().pipeThrough(new DecompressionStream("deflate-raw"));
          const text = typeof data === "string" ? data : await new Response(unpacked).text();
          const [kind, , answer] = JSON.parse(text) as [string, number, unknown];
          if (kind === "hello") socket.send(sent);
          if (!["ack", "result", "doc", "docs", "error"].includes(kind)) return;
          socket.close();
          if (["ack", "error"].includes(kind) && answer)
            reject(new Error(`The server refused it: ${JSON.stringify(answer)}`));
          else resolve(answer);
        };
      }),
    [SOCKET_PATH, uid, JSON.stringify(frame)] as const,
  );

type SpeakingWindow = typeof globalThis & { said?: string[] };

/** Calls a function of the server by name: `callServer(page, uid, "openClass", { classId, name })`. */
export const callServer = <Name extends FunctionName>(
  page: Page,
  uid: string,
  name: Name,
  argument: Argument<Name>,
) => tellServer(page, uid, callFrame(name, argument)(1));

/** Notices pass by within seconds, which a busy machine may miss: what they say is written down. */
const writeNoticesDown = (page: Page) =>
  page.addInitScript(() => {
    const said: string[] = ((globalThis as SpeakingWindow).said = []);
    const listen = () =>
      said.push(...[...document.querySelectorAll(".notice")].map((one) => one.textContent));
    new MutationObserver(listen).observe(document, { childList: true, subtree: true });
  });

/** A notice has said this since the page was loaded. */
export const expectNotice = (page: Page, sentence: string) =>
  expect.poll(() => page.evaluate(() => (globalThis as SpeakingWindow).said?.join("\n"))).toContain(sentence);

/** Signs a new guest in, who has answered the first questions, and opens the app: `await openApp(page)`. */
export async function openApp(page: Page, address = "/", wishes: Wishes = {}) {
  await writeNoticesDown(page);
  // A page of the same server that starts no app.
  await page.goto("/app.webmanifest");
  const { name = "Mila", email, settings = {}, documents = {}, texts = {}, known = [] } = wishes;
  const uid = await page.evaluate(async (address) => {
    const call = async (account: string, argument: unknown) => {
      const headers = { "content-type": "application/json" };
      const body = JSON.stringify(argument);
      const response = await fetch(`/api/account/${account}`, { method: "POST", headers, body });
      return ((await response.json()) as { uid: string }).uid;
    };
    const guest = await call("startGuest", null);
    return address ? call("signUp", { email: address, password: "correct horse", guest }) : guest;
  }, email);
  const all: Readonly<Record<string, Data>> = {
    [`users/${uid}`]: { name, avatar: "kid_17", user_id: uid },
    [`users/${uid}/private/data`]: { ...ANSWERED, ...settings, user_id: uid },
    ...Object.fromEntries(
      Object.entries(documents).map(([path, data]) => [`users/${uid}/${path}`, { ...data, user_id: uid }]),
    ),
    ...Object.fromEntries(
      Object.entries(texts).map(([id, data]) => [
        `cn_articles_user_progress/${uid}_${id}`,
        { text_id: id, level: 1, ...data, user_id: uid },
      ]),
    ),
    ...Object.fromEntries(
      known.map((word) => [
        `learning_words/${uid} | ${word}`,
        { simplified: word, userWordLevel: 2, level: 1, nextTraining: Date.now(), user_id: uid },
      ]),
    ),
  };
  const writes = Object.entries(all).map(([path, data]): Write => ({
    do: "merge",
    path,
    data,
    at: Date.now(),
  }));
  while (writes.length > 0)
    await tellServer(page, uid, ["write", 1, writes.splice(0, MOST_WRITES_IN_A_FRAME)]);
  await page.goto(address);
  return uid;
}

/** The same learner on another phone, which knows nothing but who is signed in. */
export async function anotherPhone(page: Page): Promise<Page> {
  const storageState = { cookies: await page.context().cookies(), origins: [] };
  const phone = await page.context().browser()!.newContext({ storageState });
  return phone.newPage();
}

/** Nothing can be heard from now on: the app goes on all the same, and faster. */
export const silence = (page: Page) =>
  page.context().route("**/api/sound/**", (route) => route.fulfill({ status: 404 }));

export const press = (page: Page, name: string | RegExp) =>
  tap(page.getByRole("button", { name, exact: true }));

/** Its name may end with how much is new there. */
export const tabOf = (page: Page, name: string) =>
  page.getByRole("navigation", { name: "Tabs" }).getByRole("button", { name: new RegExp(`^${name}`) });

export const openTab = (page: Page, name: string) => tabOf(page, name).click();

/** What newcomers are asked, up to the question for an account. */
export async function answerFirstQuestions(page: Page, name = "Mei") {
  const next = () => press(page, "Next question");
  await expect(page.getByRole("heading", { name: "Welcome!" })).toBeVisible();
  await next();
  await page.getByLabel("Your name").fill(name);
  await next();
  await expect(page.getByRole("heading", { name: "Choose your avatar" })).toBeVisible();
  await press(page, "Random avatar");
  await next();
  await page.getByLabel("Day").fill("31");
  await page.getByLabel("Month").fill("2");
  await page.getByLabel("Year").fill("2001");
  await next();
  await expect(page.getByText("Please select a valid date of birth")).toBeVisible();
  await page.getByLabel("Day").fill("3");
  await next();
  await press(page, "Food");
  await next();
  await press(page, "HSK 1");
  await next();
}
