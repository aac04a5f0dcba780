import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { installVoice, TEST_VOICES, type VoiceCharacter } from "../testing/voices.ts";
import { chineseVoice, PhoneVoice } from "./phoneVoice.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** The app has been open for a second when the first tap comes. */
async function aPhone(character?: VoiceCharacter) {
  const heard = installVoice(character);
  const voice = new PhoneVoice();
  chineseVoice();
  await vi.advanceTimersByTimeAsync(1000);
  const say = (sentence: string, signal = new AbortController().signal) => {
    const told: (number | "start")[] = [];
    const hearing = { onStart: () => told.push("start"), onWord: (word: number) => told.push(word) };
    return { told, ending: voice.speak(sentence.split(" "), hearing, signal) };
  };
  return { heard, voice, say };
}

function tap(voice: PhoneVoice) {
  vi.stubGlobal("event", { isTrusted: true, type: "click" });
  voice.open();
  vi.stubGlobal("event", undefined);
}

test.each(["of an iPhone", "that never tells its words", "that is listed late"] as const)(
  "a voice %s is heard to the end, word by word",
  async (kind) => {
    const { heard, voice, say } = await aPhone(TEST_VOICES[kind]);
    tap(voice);
    const stop = new AbortController();
    const first = say("你 好", stop.signal);
    await vi.advanceTimersByTimeAsync(200);
    stop.abort();
    const second = say("大卫 喜欢 喝 茶");
    await vi.runAllTimersAsync();
    // By now its pace is known, also where it never tells its words.
    const third = say("小雨 也 喜欢 茶");
    await vi.runAllTimersAsync();
    expect(await Promise.all([first.ending, second.ending, third.ending])).toEqual([
      "stopped",
      "finished",
      "finished",
    ]);
    expect(third.told).toEqual(["start", 0, 1, 2, 3]);
    expect(heard).toEqual(["你好", "大卫喜欢喝茶", "小雨也喜欢茶"]);
  },
);

test("a voice that doesn't begin holds nobody up, and is trusted again after the first tap", async () => {
  const { voice, say } = await aPhone(TEST_VOICES["of an iPhone"]);
  const { ending, told } = say("你 好");
  await vi.advanceTimersByTimeAsync(1000);
  expect([await ending, told, voice.isReliable]).toEqual(["missing", [], false]);
  tap(voice);
  expect(voice.isReliable).toBe(true);
});

test("a voice that never tells its end holds nobody up", async () => {
  const { voice, say } = await aPhone({ pace: 1e6 });
  const { ending, told } = say("你 好");
  await vi.advanceTimersByTimeAsync(8000);
  expect([await ending, told]).toEqual(["finished", ["start", 0, 1]]);
  expect(voice.isReliable).toBe(true);
});
