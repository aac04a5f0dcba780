import { readFileSync } from "node:fs";
import { expect, test, type BrowserContext, type Page } from "@playwright/test";
import { anMp3, FRAME } from "../src/learner/testing/sounds.ts";
import { readByItself } from "./support/read.ts";
import { openApp, silence } from "./support/visitor.ts";

/** A lesson that tells a story instead of a conversation. */
const ARTICLE = { id: "8046", lines: 10, lastLine: /Snow looks lovely, and it tastes lovely too/ };

interface StoredLesson {
  readonly text_id: string;
  readonly sentences: readonly { readonly id: string; readonly t_simplified: readonly string[] }[];
}

/** Reads on until the end, or until `until` shows. */
async function readOn(page: Page, until = page.getByRole("heading", { name: "You have read it all" })) {
  const taps = await page.evaluate(readByItself);
  await until.waitFor({ timeout: 60_000 });
  await page.evaluate((id) => clearInterval(id), taps);
}

test("a whole dialogue: with sound, after a reload, and without a connection", async ({ page, context }) => {
  await openApp(page, "/lessons/list");
  await page.getByRole("button", { name: /Hello, Teacher!/ }).click();
  await readOn(page, page.getByText("Hello! What's your name?"));
  await silence(page);
  await readOn(page, page.getByText("My name is David."));

  await page.reload();
  await expect(page.getByText("My name is Xiaoyu.")).toBeVisible();
  await expect(page.getByText("Sorry, Teacher is sleeping.")).toBeHidden();

  await context.setOffline(true);
  await readOn(page);
  // A sheet that is just closing may hold the same line.
  await expect(page.getByRole("log").getByText("Sorry, Teacher is sleeping.")).toBeVisible();
  await expect(page.getByRole("button", { name: "Practice words" })).toBeVisible();
});

/** In milliseconds. */
const LINE = 5000;
/** Silence for each line of the article: the server's own speech program may not be installed. */
async function speakInPlaceOfServer(context: BrowserContext) {
  const lessons = readFileSync("data/lessons/lessons.jsonl", "utf8").trim().split("\n");
  const texts = lessons.map((line) => JSON.parse(line) as StoredLesson);
  const { sentences } = texts.find((text) => text.text_id === ARTICLE.id)!;
  const body = Buffer.from(anMp3(Math.ceil(LINE / FRAME)));
  const heard = new Set<string>();
  let isInTunnel = false;
  await context.route("**/api/sound/**", async (route) => {
    const line = sentences.find(({ id }) => route.request().url().endsWith(`${id}.mp3`));
    if (isInTunnel) return route.abort();
    if (!line) return route.fulfill({ status: 404 });
    const starts = line.t_simplified.map((_, word, { length }) => Math.round((word * LINE) / length)).join();
    const headers = { "x-synthesised": "yes", "x-word-starts": starts };
    await route.fulfill({ body, contentType: "audio/mpeg", headers });
    heard.add(line.id);
  });
  const goIntoTunnel = () => {
    isInTunnel = true;
    return context.setOffline(true);
  };
  return { heard, goIntoTunnel };
}

type ListeningWindow = typeof globalThis & {
  audio?: HTMLMediaElement;
  lockScreen: Partial<Record<MediaSessionAction, () => void>>;
};

/** Keeps what sounds, and what the buttons of a lock screen do. */
function watchSounds() {
  const here = globalThis as ListeningWindow;
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function () {
    here.audio = this;
    return play.call(this);
  };
  here.lockScreen = {};
  navigator.mediaSession.setActionHandler = (action, press) =>
    void (here.lockScreen[action] = press ? () => press({ action }) : () => {});
}

test("a lesson that is on the phone is heard to its end in a tunnel, and the lock screen pauses it", async ({
  page,
  context,
}) => {
  const lines = await speakInPlaceOfServer(context);
  await page.addInitScript(watchSounds);
  await openApp(page, `/read/${ARTICLE.id}`);
  await page.getByRole("button", { name: "Reading mode" }).click();
  await page.getByRole("button", { name: "Yes" }).click();
  await expect.poll(() => lines.heard.size).toBe(ARTICLE.lines);
  await lines.goIntoTunnel();
  const listen = page.getByRole("button", { name: "Listen", exact: true });
  await listen.click();

  const sound = () =>
    page.evaluate(() => {
      const { src = "", paused = true, duration = 0 } = (globalThis as ListeningWindow).audio ?? {};
      return { src, paused, isWhole: duration > 30 };
    });
  await expect.poll(sound).toMatchObject({ paused: false, isWhole: true });
  const { src } = await sound();
  await page.evaluate(() => (globalThis as ListeningWindow).lockScreen.pause!());
  await expect(listen).toBeVisible();
  expect(await sound()).toMatchObject({ src, paused: true });
  await page.evaluate(() => (globalThis as ListeningWindow).lockScreen.play!());
  await expect.poll(sound).toMatchObject({ src, paused: false });
  await page.evaluate(() => {
    const { audio } = globalThis as ListeningWindow;
    audio!.currentTime = audio!.duration - 4;
  });
  await expect(page.locator(".focused")).toHaveText(/\p{Script=Han}/u);
  await expect(listen).toBeVisible();
});

test("a whole article: line by line, and as a whole in reading mode", async ({ page }) => {
  await silence(page);
  await openApp(page, `/read/${ARTICLE.id}`);
  await readOn(page);
  await expect(page.getByText(ARTICLE.lastLine)).toBeVisible();

  await page.getByRole("button", { name: "Reading mode" }).click();
  await page.getByRole("button", { name: "Yes" }).click();
  await expect(page.getByRole("button", { name: "Tools", exact: true })).toBeHidden();
  await expect(page.getByText(ARTICLE.lastLine)).toBeVisible();
  await page.reload();
  await expect(page.getByText(ARTICLE.lastLine)).toBeVisible();
});

test("right after the start, too, the words of a text begin with those still to learn", async ({ page }) => {
  const ofLevelOne = "hskLevels=10000000&stages=110000";
  await openApp(page, `/words?text=8031&${ofLevelOne}`, { settings: { hsk: 1 }, known: ["老师"] });
  await expect(page.getByRole("button", { name: /^什么/ })).toBeVisible();
  await expect(page.getByRole("button", { name: /^老师/ })).toHaveCount(0);
  await expect(page.getByRole("button", { name: "Show all words" })).toBeVisible();
});
