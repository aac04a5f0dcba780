import { afterEach, expect, test, vi } from "vitest";
import { aLearner } from "../../../data/testing/index.ts";
import type { Recognition } from "./recogniser.ts";
import { Speech } from "./speech.ts";

/** Answers each turn with this fault. */
const failing = (error: string) =>
  class extends EventTarget {
    start() {
      setTimeout(() => this.dispatchEvent(Object.assign(new Event("error"), { error })));
    }
    stop() {}
    abort() {}
  } as unknown as new () => Recognition;

const speak = (speech: Speech) =>
  speech.listen({ limits: [500, 3000], onStart: () => {}, onStop: () => {} }).hearing;

const allow = () =>
  vi
    .spyOn(navigator.permissions, "query")
    .mockResolvedValue(Object.assign(new EventTarget(), { state: "granted" }) as PermissionStatus);
afterEach(() => void vi.restoreAllMocks());

test("a refused microphone is asked for again when the learner comes back", async () => {
  allow();
  const speech = new Speech(aLearner().learner.surroundings, failing("not-allowed"));
  await speech.ready;
  expect(speech.state).toBe("ready");
  await speak(speech);
  expect(speech.state).toBe("refused");
  document.dispatchEvent(new Event("visibilitychange"));
  expect(speech.state).toBe("ready");
  speech.close();
});

test("speaking stays away after a failure, and for good where it never worked", async () => {
  allow();
  const { surroundings } = aLearner().learner;
  const visit = async () => {
    const speech = new Speech(surroundings, failing("service-not-allowed"));
    await speech.ready;
    const { state } = speech;
    if (state === "ready") await speak(speech);
    expect(speech.state).toBe("missing");
    speech.close();
    return state;
  };
  expect([await visit(), await visit(), await visit(), await visit()]).toEqual([
    "ready",
    "ready",
    "ready",
    "missing",
  ]);
});

test("without a connection only the device itself can judge", async () => {
  allow();
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  const { surroundings } = aLearner().learner;
  const away = new Speech(surroundings, failing("network"));
  const here = new Speech(
    surroundings,
    Object.assign(failing("network"), { available: async () => "available" }),
  );
  await Promise.all([away.ready, here.ready]);
  expect([away.state, here.state, here.mustAsk]).toEqual(["missing", "ready", false]);
  away.close();
  here.close();
});

test("the pause from speaking outlives a reload", async () => {
  allow();
  const { surroundings } = aLearner().learner;
  const visit = async () => {
    const speech = new Speech(surroundings, failing("network"));
    await speech.ready;
    speech.close();
    return speech;
  };
  (await visit()).pauseUntil(5000);
  expect((await visit()).pausedUntil).toBe(5000);
});
