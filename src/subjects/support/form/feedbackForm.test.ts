/*
 * Runs the feedback form against a learner with a test cloud, and follows a report from opening to
 * arrival, refusal or a later start of the app. Timers are faked, so the form's delays pass at
 * once when a test calls time. Sentences told to the person are collected in one list, and picture
 * and upload are replaced by helpers that a test can make fail.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CloudError } from "../../../cloud/errors.ts";
import { fillJourneys, type Journeys } from "../../../journeys/journeys.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { APP_VERSION } from "../../../rules/version.ts";
import { FeedbackForm, type FormHelpers } from "./feedbackForm.ts";

const told: string[] = [];
// The list is emptied in place because the same array serves all tests.
beforeEach(() => {
  vi.useFakeTimers();
  told.length = 0;
  fillJourneys({ tell: (sentence) => told.push(sentence) } as Partial<Journeys> as Journeys);
});
afterEach(() => vi.useRealTimers());

/**
 * Five seconds outlast the longest wait in send: 4,000 ms for the arrival and 700 ms in which the
 * button shows that it is done.
 */
const time = () => vi.advanceTimersByTimeAsync(5_000);
const picture = new Blob(["a page"]);
const PATH = { kind: "feedback", screen: "g764", details: { articleId: "8031" } } as const;

/**
 * Helpers given by a test replace the working ones one by one. The function reports reads the
 * cloud afresh at each call.
 */
function aForm(helpers: Partial<FormHelpers> = {}) {
  const made = aLearner();
  const form = new FeedbackForm(made.learner, {
    takePicture: async () => picture,
    uploadFile: async () => "user_feedback/ada/1.jpg",
    ...helpers,
  });
  const reports = () => [...made.cloud.documents].filter(([path]) => path.startsWith("feedback/"));
  return { ...made, form, reports };
}

test("a report arrives with its screen and picture, once for two taps", async () => {
  const { form, reports } = aForm();
  await form.open(PATH);
  form.change({ text: " " });
  expect(form.canSend).toBe(false);
  form.change({ text: "The path is too steep", type: "featureIdea" });
  void form.send();
  // The first call has set progress to "thinking" before its first await, so this one returns at
  // once.
  void form.send();
  await time();
  expect(reports().map(([, data]) => data)).toEqual([
    {
      feedback: "The path is too steep",
      type: "featureIdea",
      screen: "Learning path",
      data: { kf93j: "8031", v5e1n: APP_VERSION },
      userId: "ada",
      tabState: "active",
      imageUrl: "user_feedback/ada/1.jpg",
    },
  ]);
  expect(form.request).toBeUndefined();
  // The draft was deleted after sending, so the same screen opens with an empty form again.
  await form.open(PATH);
  expect(form.draft).toEqual({ text: "", type: "feedback", withPicture: true });
});

test.each<[string, Partial<FormHelpers>]>([
  ["can't be drawn", { takePicture: () => Promise.reject(new Error("no canvas")) }],
  ["can't be stored", { uploadFile: () => Promise.reject(new CloudError("invalid-argument")) }],
  ["is never ready", { takePicture: () => new Promise(() => {}) }],
])("a report goes out although its picture %s", async (_, helpers) => {
  const { form, reports } = aForm(helpers);
  // Not awaited, because open waits for the picture and would never finish in the third case.
  void form.open(PATH);
  await time();
  form.change({ text: "Steep" });
  void form.send();
  await time();
  expect(reports()).toHaveLength(1);
  expect(reports()[0]![1]).not.toHaveProperty("imageUrl");
});

test("a picture whose upload died waits on the phone, also while the app is closed", async () => {
  let isDead = true;
  const uploadFile = async () => {
    if (isDead) throw new CloudError("unavailable");
    return "user_feedback/ada/1.jpg";
  };
  const { form, reports, learner } = aForm({ uploadFile });
  await form.open(PATH);
  form.change({ text: "Steep" });
  void form.send();
  await time();
  const [path, report] = reports()[0]!;
  expect(report).not.toHaveProperty("imageUrl");
  isDead = false;
  const uploaded = vi.fn<FormHelpers["uploadFile"]>(uploadFile);
  const nextStart = () =>
    new FeedbackForm(learner, { takePicture: async () => picture, uploadFile: uploaded });
  // A second form for the same learner stands for the next start of the app. Creating it is enough
  // to send the waiting picture; nobody opens the form.
  nextStart();
  await vi.waitFor(() => expect(learner.cloud.read(path)).resolves.toHaveProperty("imageUrl"));
  expect(await uploaded.mock.calls[0]![1].text()).toBe("a page");
  // A further start finds nothing left to upload, so the count stays at one.
  nextStart();
  await time();
  expect(uploaded).toHaveBeenCalledOnce();
});

test("what is written stays with its screen until the server has it", async () => {
  const { form, cloud, reports } = aForm();
  await form.open(PATH);
  // A changed kind is worth keeping even without text, and so is a picture that was switched off.
  form.change({ type: "bug" });
  form.dismiss();
  await form.open(PATH);
  expect(form.draft.type).toBe("bug");
  form.change({ withPicture: false });
  form.dismiss();
  await form.open(PATH);
  expect(form.draft.withPicture).toBe(false);
  form.change({ text: "Steep" });
  form.dismiss();
  // Another screen gives another draft key, so the words about the first one must not appear here.
  await form.open({ ...PATH, screen: "pj31" });
  expect(form.draft.text).toBe("");
  form.dismiss();

  await form.open(PATH);
  expect(form.draft).toMatchObject({ text: "Steep", withPicture: false });
  cloud.refusal = new CloudError("permission-denied");
  void form.send();
  await time();
  expect(reports()).toEqual([]);
  // After a refusal the form stays open with its text, ready to send again, and the person is told
  // once.
  expect([form.progress, form.draft.text, told.length]).toEqual(["waiting", "Steep", 1]);
});

test("a phone that goes off while somebody writes has the words at its next start", async () => {
  const { form, learner } = aForm();
  await form.open(PATH);
  form.change({ text: "Steep" });
  // Nothing is dismissed here: the delayed reaction to the draft has to store the words by itself.
  await time();
  const nextStart = new FeedbackForm(learner, {
    takePicture: async () => picture,
    uploadFile: async () => "",
  });
  await nextStart.open(PATH);
  expect(nextStart.draft.text).toBe("Steep");
});

test("from a full phone a report goes out, and nobody is asked to send it again", async () => {
  const { form, area, reports } = aForm();
  // Deleting the draft fails after the report is already kept. That must not count as a failed
  // report, or the person would send it twice.
  vi.spyOn(area("drafts"), "delete").mockRejectedValue(new Error("full"));
  await form.open(PATH);
  form.change({ text: "Steep", withPicture: false });
  void form.send();
  await time();
  expect([reports().length, form.request, told]).toEqual([
    1,
    undefined,
    ["Your feedback was sent. Thank you!"],
  ]);
});

test("in a tunnel nobody is held up, and a late refusal brings the text back", async () => {
  const { form, cloud } = aForm();
  let refuse: (error: Error) => void = () => {};
  const delivered = new Promise<void>((_, reject) => (refuse = reject));
  // The write is kept at once, but its delivery stays open until the test refuses it.
  vi.spyOn(cloud, "write").mockReturnValue({ kept: Promise.resolve(), delivered, cancel: () => {} });
  await form.open(PATH);
  form.change({ text: "Steep" });
  void form.send();
  await time();
  expect(form.request).toBeUndefined();
  expect(told).toEqual(["Kept on your phone. It is sent as soon as you are online."]);
  refuse(new CloudError("permission-denied"));
  await time();
  // The form had closed long before the refusal, so the text must come back from the stored draft.
  await form.open(PATH);
  expect(form.draft.text).toBe("Steep");
});
