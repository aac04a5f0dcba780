import { expect, test, vi } from "vitest";
import { aLearner, type LearnerWishes } from "../../../learner/testing/index.ts";
import { dayFrom } from "./birthday.ts";
import { Onboarding } from "./onboarding.ts";

async function aNewcomer(wishes: LearnerWishes = {}) {
  const { learner, cloud } = aLearner({ account: { isGuest: true }, ...wishes });
  await learner.ready;
  const finish = vi.fn<() => void>();
  const onboarding = new Onboarding(learner, { callAccount: async () => null, finish });
  return { onboarding, cloud, learner, finish };
}

test("the answers are stored as each page is left, and guests are offered an account", async () => {
  const { onboarding, cloud, finish } = await aNewcomer();
  await onboarding.next();
  onboarding.typeName("  Mei   Lin ");
  await onboarding.next();
  onboarding.avatar.chooseRandom();
  await onboarding.next();
  onboarding.typeBirthday({ day: "3", month: "2", year: "2001" });
  await onboarding.next();
  for (const topic of ["travel", "food", "games", "games"]) onboarding.toggleTopic(topic);
  await onboarding.next();
  onboarding.chooseLevel(3);
  await onboarding.next();
  expect(onboarding.step).toBe("createAccount");
  await onboarding.next();
  expect(finish).not.toHaveBeenCalled();
  await onboarding.finish();
  expect(finish).toHaveBeenCalledOnce();

  expect(cloud.documents.get("users/ada")).toMatchObject({
    name: "Mei Lin",
    avatar: expect.stringMatching(/_\d+$/),
  });
  expect(cloud.documents.get("users/ada/private/data")).toMatchObject({
    birthday: "2001-02-03",
    favorite_categories: ["food", "travel"],
    hsk: 3,
    onboarding_completed: true,
  });
});

test("a double tap skips no page, and an empty answer keeps its page", async () => {
  const { onboarding } = await aNewcomer();
  await Promise.all([onboarding.next(), onboarding.next()]);
  expect(onboarding.step).toBe("displayName");
  await onboarding.next();
  expect(onboarding.faults.displayName).toBe("Please enter your name");
  await onboarding.back();
  expect(onboarding.step).toBe("welcome");
});

test("a mended answer is no longer blamed, and finishing twice finishes once", async () => {
  const { onboarding, finish } = await aNewcomer();
  await onboarding.next();
  await onboarding.next();
  onboarding.typeName("M");
  expect(onboarding.faults.displayName).toBeUndefined();
  await Promise.all([onboarding.finish(), onboarding.finish()]);
  expect(finish).toHaveBeenCalledOnce();
});

test.each([
  ["welcome", {}],
  ["topics", { birthday: "1990-05-17" }],
  ["hskLevel", { birthday: "1990-05-17", favorite_categories: ["food"] }],
  ["welcome", { birthday: "1990-05-17", favorite_categories: ["food"], onboarding_completed: true }],
])("a closed app goes on with %s after %j", async (step, answers) => {
  const { onboarding } = await aNewcomer({ documents: { "users/ada/private/data": answers } });
  expect(onboarding.step).toBe(step);
});

test("stored answers fill what was not typed", async () => {
  const { onboarding, cloud } = await aNewcomer();
  onboarding.typeName("Mei");
  cloud.write(
    { do: "set", path: "users/ada", data: { name: "Ada", avatar: "user_images/ada/1.jpg" } },
    { do: "set", path: "users/ada/private/data", data: { birthday: "1990-05-17", hsk: 4 } },
  );
  expect(onboarding.name).toBe("Mei");
  expect(onboarding.birthday).toEqual({ day: "17", month: "5", year: "1990" });
  expect(onboarding.hskLevel).toBe(4);
});

const ANSWERED = { birthday: "1990-05-17", favorite_categories: ["food"], onboarding_completed: true };

test.each([
  ["before", 1, { name: "Ada", avatar: "user_images/ada/1.jpg" }],
  ["behind", 1, { name: "Ada", avatar: "user_images/ada/1.jpg" }],
  // Asked again for the name alone.
  ["before", 0, { avatar: "user_images/ada/1.jpg" }],
])(
  "answers of another phone that come %s the page end it %i times, with %j",
  async (when, times, profile) => {
    const { onboarding, cloud, finish } = await aNewcomer();
    const answer = () =>
      cloud.write(
        { do: "set", path: "users/ada/private/data", data: ANSWERED },
        { do: "set", path: "users/ada", data: profile },
      );
    if (when === "before") answer();
    const stop = onboarding.followOtherPhones();
    if (when === "behind") answer();
    expect(finish).toHaveBeenCalledTimes(times);
    stop();
  },
);

test.each([
  ["2001-02-03", { day: "3", month: "2", year: "2001" }],
  ["2027-01-31", { day: "31", month: "01", year: "2027" }],
  [null, { day: "1", month: "2", year: "2027" }],
  [null, { day: "31", month: "2", year: "2001" }],
  [null, { day: "1", month: "13", year: "2001" }],
  [null, { day: "1", month: "1", year: "1899" }],
  [null, { day: "1", month: "1", year: "99" }],
  [null, { day: "", month: "1", year: "2001" }],
])("%s is the day of %j", (day, parts) => {
  expect(dayFrom(parts, Date.parse("2027-01-31T12:00:00"))).toBe(day);
});
