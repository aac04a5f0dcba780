import { mkdirSync, writeFileSync } from "node:fs";
import { devices, expect, test } from "@playwright/test";
import { openApp, press, silence } from "./support/visitor.ts";

/** What Chromium's microphone hears: a second of a deep tone. */
function recordVoice() {
  const rate = 16_000;
  const sound = Buffer.alloc(44 + 2 * rate);
  sound.write("RIFF____WAVEfmt ", "latin1");
  sound.writeUInt32LE(36 + 2 * rate, 4);
  // One channel of 16 bits.
  const format = [16, 0x10001, rate, 2 * rate, 0x100002];
  format.forEach((value, index) => sound.writeUInt32LE(value, 16 + 4 * index));
  sound.write("data", 36, "latin1");
  sound.writeUInt32LE(2 * rate, 40);
  for (let at = 0; at < rate; at++) sound.writeInt16LE(8000 * Math.sin(at / 15), 44 + 2 * at);
  mkdirSync("build", { recursive: true });
  writeFileSync("build/voice.wav", sound);
  return "build/voice.wav";
}

const { defaultBrowserType: _, ...computer } = devices["Desktop Chrome"];
test.use({
  ...computer,
  permissions: ["notifications", "microphone"],
  launchOptions: {
    executablePath: process.env.CHROMIUM || "/usr/bin/chromium",
    args: ["--use-fake-device-for-media-stream", `--use-file-for-fake-audio-capture=${recordVoice()}`],
  },
});

/** A recogniser that hears 差, "bad", where somebody says 茶, "tea", and has a second guess. */
function bringRecogniser() {
  class Recogniser extends EventTarget {
    start() {
      setTimeout(() => this.dispatchEvent(new Event("start")));
    }
    stop() {
      const results = [[{ transcript: "差" }, { transcript: "查" }]];
      this.dispatchEvent(Object.assign(new Event("result"), { results }));
      this.dispatchEvent(new Event("end"));
    }
    abort() {}
  }
  Object.assign(globalThis, { SpeechRecognition: Recogniser });
}

test("a word is heard, said and judged by its sounds; then speaking rests for an hour", async ({ page }) => {
  await silence(page);
  await page.addInitScript(bringRecogniser);
  await openApp(page, "/training?words=茶&skills=speaking", { known: ["茶"] });
  const ownVoice = page.getByRole("button", { name: "Listen to yourself" });
  await expect(ownVoice).toBeDisabled();
  const talk = page.getByRole("button", { name: "Tap to talk" });
  await talk.click();
  await page.getByRole("button", { name: "Go ahead" }).click();
  const stop = page.getByRole("button", { name: "Tap to stop" });
  const judged = page.getByRole("heading", { name: "Correct answer" }).last();
  const tooLong = page.getByText("Recording was too long");
  // A busy machine stops too late, and has to say it again.
  for (;;) {
    await expect(stop.or(tooLong)).toBeVisible();
    await page.waitForTimeout(700);
    if (await stop.isVisible()) await stop.click({ timeout: 5000 }).catch(() => {});
    await expect(judged.or(tooLong)).toBeVisible();
    if (await judged.isVisible()) break;
    await talk.click();
  }
  await expect(page.locator("main ruby")).toHaveAttribute("data-score", "3");
  await expect(page.getByRole("list", { name: "How you said it" })).toHaveText("茶: Good");
  await expect(ownVoice).toBeEnabled();
  await press(page, "Continue");

  await press(page, "Skip exercise");
  await press(page, "Skip exercise type for 1 hour");
  await expect(page.getByRole("heading", { name: "Speaking has ended" })).toBeVisible();
  await page.getByRole("button", { name: "Practice other skills" }).click();
  await expect(page.getByLabel("Progress of this training")).toBeVisible();
});
