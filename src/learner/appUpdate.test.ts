import { expect, test, vi } from "vitest";
import { DAY, pause } from "../rules/time.ts";
import { APP_BUILD } from "../rules/version.ts";
import { AppUpdate } from "./appUpdate.ts";
import { aLearner } from "./testing/index.ts";

/** Others were built under this version before. */
const THIS = APP_BUILD + 5;
const today = Date.parse("2027-01-31T12:00:00");

/** The server has served this build and others since, so many days ago. All have the same version. */
async function anUpdate(
  served: Readonly<Record<number, number>>,
  { isFetched = true, isFirstVisit = false, hasWorker = true } = {},
) {
  const entry = (build: number, days: number) => ({
    version: "1",
    build,
    files: build === THIS ? "this" : `other ${build}`,
    date: today - days * DAY,
    android: true,
  });
  const versions = Object.entries(served).map(([more, days]) => {
    const build = THIS + Number(more);
    return [build, entry(build, days)];
  });
  const documents = { "app_info/version": { nonsense: 7, ...Object.fromEntries(versions) } };
  const worker = Object.assign(new EventTarget(), {
    controller: isFirstVisit ? null : ({} as ServiceWorker),
  });
  const update = new AppUpdate(aLearner({ documents }).learner, hasWorker ? worker : undefined, "this");
  await pause();
  if (isFetched) worker.dispatchEvent(new Event("controllerchange"));
  return update;
}

test.each([
  ["nothing newer", { [-1]: 99, 0: 90 }, undefined],
  ["one newer version, however old this one is", { 0: 90, 1: 70 }, "possible"],
  ["two newer ones, soon after each other", { 0: 50, 1: 2, 2: 1 }, "possible"],
  ["two newer ones and an old one", { 0: 61, 1: 2, 2: 1 }, "needed"],
  ["a version that the server doesn't know", { 1: 90, 2: 80 }, "possible"],
])("%s", async (_, served, offer) => {
  expect((await anUpdate(served)).offer).toBe(offer);
  expect((await anUpdate(served, { isFetched: false })).offer).toBeUndefined();
  // What a browser fetches at the very first visit is no update.
  expect((await anUpdate(served, { isFirstVisit: true })).offer).toBeUndefined();
});

test("where no worker keeps the app, the next start brings what the server has", async () => {
  const offer = async (served: Readonly<Record<number, number>>) =>
    (await anUpdate(served, { hasWorker: false })).offer;
  expect([await offer({ 0: 90 }), await offer({ 0: 90, 1: 0 })]).toEqual([undefined, "possible"]);
  // The phone's copy of the list may be older than the app.
  expect(await offer({ 1: 0 })).toBeUndefined();
});

test("it is offered once a day", async () => {
  const update = await anUpdate({ 0: 1, 1: 0 });
  expect([await update.wasOfferedToday(), await update.wasOfferedToday()]).toEqual([false, true]);
});

test("a full phone is offered the new version and gets it, too", async () => {
  const reload = vi.fn<() => void>();
  vi.stubGlobal("window", { location: { reload } });
  const { learner } = aLearner();
  const local = learner.surroundings.area("local");
  const put = async () => Promise.reject(new Error("QuotaExceededError"));
  vi.spyOn(learner.surroundings, "area").mockReturnValue({
    ...local,
    get: local.get.bind(local),
    put,
  });
  expect(await new AppUpdate(learner, undefined).wasOfferedToday()).toBe(false);
  vi.spyOn(learner, "flush").mockRejectedValue(new Error("QuotaExceededError"));
  await new AppUpdate(learner, undefined).install();
  expect(reload).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
});
