import { resolve } from "node:path";
import { expect, test } from "@playwright/test";
import { startServer, stopServer } from "../support/ownServer.ts";
import { practiseTea } from "../support/practise.ts";
import { readByItself } from "../support/read.ts";
import { followNotice } from "../support/screen.ts";
import { openPhone } from "./engine.ts";
import { poorLine } from "./poorLine.ts";

const port = Number(process.env.TEST_PORT ?? 8093) + 2;

type Speaking = typeof globalThis & { said?: string[] };

/**
 * What iPhones have that the engine alone hasn't: no notices, and a Chinese voice that says nothing, and tells nobody,
 * until it was asked to speak within a tap.
 */
function likeAnIPhone() {
  const said: string[] = ((globalThis as Speaking).said = []);
  let isOpen = false;
  Reflect.deleteProperty(globalThis, "Notification");
  // Who is in a hurry closes all guides, and what the engine was asked before it was an iPhone.
  const isOk = (button: HTMLElement) => button.textContent === "Ok";
  setInterval(
    () =>
      [
        ...document.querySelectorAll<HTMLElement>(
          ".tour .btn, [role=alertdialog] button, [role=dialog] button",
        ),
      ]
        .find((one) => one.closest(".tour") ?? isOk(one))
        ?.click(),
    100,
  );
  class SpeechSynthesisUtterance {
    text;
    onstart?: () => void;
    onend?: () => void;
    constructor(text: string) {
      this.text = text;
    }
  }
  const speechSynthesis = {
    getVoices: () => [{ lang: "zh-CN", voiceURI: "Tingting", localService: true }],
    cancel() {},
    speak(sentence: SpeechSynthesisUtterance) {
      isOpen ||= globalThis.event?.isTrusted === true;
      if (!isOpen) return;
      said.push(sentence.text);
      setTimeout(() => sentence.onstart?.(), 20);
      setTimeout(() => sentence.onend?.(), 200);
    },
  };
  for (const [name, value] of Object.entries({ SpeechSynthesisUtterance, speechSynthesis }))
    Object.defineProperty(globalThis, name, { value });
}

/** What has to stop, even when the test ran out of time. */
const ends: (() => unknown)[] = [];
test.afterAll(() => Promise.all(ends.map((end) => end())));

test("the main road in the engine of Safari", async () => {
  test.skip(!process.env.SAFARI, "npm run safari");
  test.slow();
  const address = `http://localhost:${port}`;
  const server = await startServer(port, resolve(`build/test-data-${port}`));
  ends.push(() => server.kill());
  const phone = await openPhone(port + 1, likeAnIPhone).catch(() => undefined);
  if (!phone) return test.skip(true, "The engine doesn't start on this machine");
  ends.push(phone.close);

  const poor = await poorLine(port);
  ends.push(poor.close);
  await phone.open(poor.address);
  await phone.evaluate(() => {
    const { documentElement } = document;
    const blame = new MutationObserver(() => (sessionStorage.blamed = documentElement.dataset.stuck));
    blame.observe(documentElement, { attributeFilter: ["data-stuck"] });
    location.reload();
  });
  await phone.sees("Get started");
  expect(await phone.evaluate(() => sessionStorage.blamed as unknown)).toBeNull();

  await phone.open(address);
  await phone.tap("Get started");
  await phone.tap("Next question");
  await phone.type("Your name", "Mei");
  await phone.tap("Next question");
  await phone.tap("Random avatar");
  await phone.tap("Next question");
  await phone.type("Day", "3");
  await phone.type("Month", "2");
  await phone.type("Year", "2001");
  for (const name of ["Next question", "Food", "Next question", "HSK 1", "Next question", "Next question"])
    await phone.tap(name);
  await phone.tap("Skip account creation");
  await phone.sees("Learning path");

  await followNotice(phone, "/training?words=茶&skills=reading");
  await practiseTea(phone);
  await phone.tap("Return");

  await followNotice(phone, "/articles/own");
  await phone.tap("Add new article");
  await phone.type("Email", `mei${Date.now()}@example.org`);
  await phone.type("Password", "correct horse");
  await phone.tap("Create account");
  await phone.type("Title", "喝茶");
  await phone.type("Article", "我爱喝茶。");
  for (const name of ["Category", "Food", "Create article"]) await phone.tap(name);
  for (const name of ["Edit articles", "喝茶", "Edit line"]) await phone.tap(name);
  await phone.type("Not translated yet", "I love tea.");
  for (const name of ["Done", "Update article"]) await phone.tap(name);

  await phone.tap("Dictionary");
  await phone.type("汉字, pinyin, English", "yinhang");
  await phone.sees("银行");

  await followNotice(phone, "/lessons/list");
  await phone.tap("Hello, Teacher!");
  const taps = await phone.evaluate(readByItself);
  await phone.sees("My name is David.");
  await phone.evaluate((id) => clearInterval(id), taps);
  expect(await phone.evaluate(() => (globalThis as Speaking).said?.join())).toContain("你好");

  // A busy machine takes its time to keep the app.
  await expect.poll(() => phone.evaluate(() => Boolean(navigator.serviceWorker.controller))).toBe(true);
  await stopServer(server);
  await phone.open(`${address}/lessons/list`);
  await phone.tap("Hello, Teacher!");
  // A busy machine may not have stored yet how far the first visit came.
  await phone.evaluate(readByItself);
  await phone.sees("My name is David.");
  expect(await phone.faults()).toEqual([]);
});
