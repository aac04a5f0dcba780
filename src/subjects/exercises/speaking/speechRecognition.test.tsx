import { afterEach, expect, test, vi } from "vitest";
import { LOCAL_KEYS } from "../../../learner/local.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { DAY } from "../../../rules/time.ts";
import type { Recognition } from "./recogniser.ts";
import { Speech } from "./speechRecognition.ts";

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
  speech.listen({ limits: [500, 3000], onStart: () => {}, onStop: () => {} }).result;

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

test("a browser that doesn't answer is left alone until the learner comes back, and for good if it never did", async () => {
  allow();
  const { learner, cloud } = aLearner();
  const visit = async () => {
    const speech = new Speech(learner.surroundings, failing("service-not-allowed"));
    await speech.ready;
    const { state } = speech;
    if (state === "ready") await speak(speech);
    speech.close();
    return [state, speech.state];
  };
  // In a tunnel that says nothing about the browser.
  cloud.online = false;
  for (let turn = 0; turn < 3; turn++) expect(await visit()).toEqual(["ready", "silent"]);
  cloud.online = true;
  expect([await visit(), await visit(), await visit(), await visit()]).toEqual([
    ["ready", "silent"],
    ["ready", "silent"],
    ["ready", "missing"],
    ["missing", "missing"],
  ]);
});

test("where speaking has worked a failure passes, and three in a row only rest it", async () => {
  allow();
  const { surroundings } = aLearner().learner;
  await surroundings.area("local").put([[LOCAL_KEYS.speech, { worked: true }]]);
  const speech = new Speech(surroundings, failing("network"));
  await speech.ready;
  const states = [];
  for (let turn = 0; turn < 3; turn++) {
    await speak(speech);
    states.push(speech.state);
  }
  document.dispatchEvent(new Event("visibilitychange"));
  expect([...states, speech.state]).toEqual(["ready", "ready", "silent", "ready"]);
  speech.close();
});

test("without a microphone nobody is asked twice, until one is there", async () => {
  allow();
  const { surroundings } = aLearner().learner;
  const devices = vi.spyOn(navigator.mediaDevices, "enumerateDevices").mockResolvedValue([]);
  const first = new Speech(surroundings, failing("audio-capture"));
  await first.ready;
  expect(first.state).toBe("ready");
  await speak(first);
  first.close();
  const next = new Speech(surroundings, failing("audio-capture"));
  await next.ready;
  expect([first.state, next.state]).toEqual(["noMicrophone", "noMicrophone"]);
  devices.mockResolvedValue([{ kind: "audioinput" } as MediaDeviceInfo]);
  navigator.mediaDevices.dispatchEvent(new Event("devicechange"));
  await vi.waitFor(() => expect(next.state).toBe("ready"));
  next.close();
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
  expect([away.state, here.state, here.mustAsk]).toEqual(["offline", "ready", false]);
  away.close();
  here.close();
});

test("a phone that can't tell what it knew keeps nobody from practising", async () => {
  allow();
  const { learner, area } = aLearner();
  vi.spyOn(area("local"), "get").mockRejectedValue(new Error("closed"));
  const speech = new Speech(learner.surroundings, failing("network"));
  await speech.ready;
  expect(speech.state).toBe("ready");
  speech.close();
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
  // Begun a day ahead, by a wrong clock.
  (await visit()).pauseUntil(surroundings.now() + DAY);
  expect((await visit()).pausedUntil).toBe(0);
});
