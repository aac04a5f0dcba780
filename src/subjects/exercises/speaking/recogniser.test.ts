import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { listen, type Recognition, recordingLimits } from "./recogniser.ts";

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("navigator", { userAgent: "Test" });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const result = (...guesses: string[]) =>
  Object.assign(new Event("result"), { results: [guesses.map((transcript) => ({ transcript }))] });
const fault = (error: string) => Object.assign(new Event("error"), { error });

/** A turn in which the browser does these things, each so many milliseconds after the one before. */
async function hear(steps: readonly (readonly [wait: number, step: "stop" | "cancel" | Event])[]) {
  let aborted = 0;
  const recognition = Object.assign(new EventTarget(), {
    lang: "",
    maxAlternatives: 1,
    continuous: false,
    start() {},
    stop() {},
    abort() {
      aborted++;
    },
  } satisfies Omit<Recognition, keyof EventTarget>);
  const noted: string[] = [];
  const turn = listen(
    class {
      constructor() {
        return recognition;
      }
    } as new () => Recognition,
    {
      isLocal: false,
      mayAsk: false,
      limits: [500, 3000],
      onStart: () => noted.push("on"),
      onStop: () => noted.push("off"),
    },
  );
  let seconds = 0;
  void turn.result.then(() => (seconds = performance.now() / 1000));
  const begun = performance.now() / 1000;
  for (const [wait, step] of steps) {
    await vi.advanceTimersByTimeAsync(wait);
    if (step === "stop" || step === "cancel") turn[step]();
    else recognition.dispatchEvent(step);
  }
  await vi.advanceTimersByTimeAsync(60_000);
  expect(aborted, "the microphone is off").toBe(1);
  return { ...(await turn.result), noted, seconds: seconds - begun };
}

const start = new Event("start");
const end = new Event("end");

test.each<[string, Parameters<typeof hear>[0], object]>([
  [
    "a word and what else it may be",
    [
      [50, start],
      [1000, "stop"],
      [100, result("茶", "差")],
      [10, end],
    ],
    { kind: "heard", guesses: ["茶", "差"], length: 1000, noted: ["on", "off"] },
  ],
  [
    "one that ends by itself",
    [
      [50, start],
      [900, result("茶")],
      [10, end],
    ],
    { kind: "heard", length: 910, noted: ["on"] },
  ],
  [
    "one that answers and never ends",
    [
      [50, start],
      [1000, "stop"],
      [100, result("茶")],
    ],
    { kind: "heard", seconds: 1.55 },
  ],
  [
    "a slip of the finger",
    [
      [50, start],
      [300, "stop"],
    ],
    { kind: "tooShort" },
  ],
  [
    "a long talk",
    [
      [50, start],
      [10, new Event("speechstart")],
      [3500, "stop"],
      [100, result("茶")],
    ],
    { kind: "tooLong" },
  ],
  [
    "somebody who thinks first",
    [
      [50, start],
      [1800, new Event("speechstart")],
      [1500, "stop"],
      [1, result("茶")],
    ],
    { kind: "heard" },
  ],
  [
    "somebody who waits instead of tapping",
    [
      [50, start],
      [1000, new Event("speechstart")],
      [1500, result("茶")],
    ],
    { kind: "heard", seconds: 5.05 },
  ],
  [
    "somebody who talks on",
    [
      [50, start],
      [1000, new Event("speechstart")],
      [3500, result("茶")],
    ],
    { kind: "tooLong" },
  ],
  ["nobody", [[50, start]], { kind: "silence", seconds: 5.05 }],
  [
    "nothing, says the browser",
    [
      [50, start],
      [900, fault("no-speech")],
    ],
    { kind: "silence" },
  ],
  ["a refused microphone", [[50, fault("not-allowed")]], { kind: "refused" }],
  [
    "no connection to its service",
    [
      [50, start],
      [900, "stop"],
      [10, fault("network")],
    ],
    { kind: "unavailable" },
  ],
  [
    "one that never answers",
    [
      [50, start],
      [950, "stop"],
    ],
    { kind: "unavailable", seconds: 6 },
  ],
  ["one that ends before it begins", [[50, end]], { kind: "unavailable" }],
  ["one that never begins", [], { kind: "unavailable", seconds: 5 }],
  [
    "a learner who leaves",
    [
      [50, start],
      [100, "cancel"],
    ],
    { kind: "interrupted", seconds: 0.15 },
  ],
])("%s", async (_, steps, expected) => expect(await hear(steps)).toMatchObject(expected));

test("how long one may speak depends on what is said, not on its marks", () => {
  expect(recordingLimits("对 ， 我 在 这儿 学 汉语 。".split(" "), false)).toEqual([1000, 7000]);
  expect(recordingLimits(["朋友"], true)).toEqual([500, 3000]);
});
