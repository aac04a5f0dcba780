import { expect, test } from "vitest";
import type { Data } from "../../../cloud/documents.ts";
import type { Learner } from "../../../learner/learner.ts";
import { aLearner, type LearnerWishes } from "../../../learner/testing/index.ts";
import { typeOfTextId } from "../../../rules/texts/textProgress.ts";
import { pause } from "../../../rules/time.ts";
import { withoutCourses } from "./courses.ts";
import { LearningPathState, type PathSection } from "./learningPathState.ts";

const IDS = Array.from({ length: 12 }, (_, index) => String(8301 + index));
const row = (id: string) => ["0|4|2", `Lesson ${id}`, "20270101", "课", id];
const LESSONS = {
  "app_info/lessons_4": { 0: Object.fromEntries(IDS.map((id) => [id, row(id)])) },
  "app_info/words_4": { 0: Object.fromEntries(IDS.map((id) => [id, [`${id}甲`, `${id}乙`]])) },
};

const settled = () => pause();

async function aPath(documents: Record<string, Data> = {}, wishes: LearnerWishes = {}) {
  const made = aLearner({ ...wishes, documents: { ...LESSONS, ...documents } });
  const path = new LearningPathState(made.learner, 4, { levels: undefined });
  await settled();
  return { ...made, path };
}

const complete = ({ textProgress }: Learner, ids: readonly string[], hskLevel = 4) => {
  for (const textId of ids)
    textProgress.change({ textId, hskLevel, learningTextType: typeOfTextId(textId) }, { completion: 1 });
};
const idsOf = (section?: PathSection) => section!.entries.map(({ id }) => id);
const stored = "users/ada/private/learning_path_4";

test("anyone who completes one section after the other reaches the end of the level", async () => {
  const { learner, cloud, path } = await aPath();
  path.build();
  expect(cloud.documents.get(stored)).toMatchObject({ section_sizes: [2], articles_studied: [], version: 1 });
  for (let section = 0; section < 7; section++) {
    expect(path.sections.filter(({ isOpen }) => isOpen)).toHaveLength(section + 1);
    complete(learner, idsOf(path.sections[section]));
  }
  expect(path.sections.map(({ total }) => total)).toEqual([2, 1, 1, 2, 2, 2, 2]);
  expect(cloud.documents.get("athena/ada")).toMatchObject({ learning_path_4: 12 });
  await learner.close();
});

test("the path stays as it is from one start to the next, and other phones see the same", async () => {
  const { learner, cloud, path } = await aPath();
  path.build();
  complete(learner, idsOf(path.sections[0]).slice(0, 1));
  const { length } = cloud.written;
  const again = new LearningPathState(learner, 4, { levels: undefined });
  await settled();
  expect(again.value).toEqual(path.value);
  expect(cloud.written).toHaveLength(length);
  await learner.close();
});

test("a laptop that was closed for days doesn't bring back the lessons that a phone has changed since", async () => {
  const pathOf = (...ids: string[]) => ({ learning_path: ids, articles_studied: [], section_sizes: [4] });
  const { learner, cloud, path } = await aPath({ [stored]: pathOf("8301", "8302", "8303") });
  // It hears first what was read, and then which lessons the phone had.
  cloud.isCurrent = () => false;
  const written = () => cloud.written.filter(({ path }) => path === stored).length;
  const before = written();
  complete(learner, ["8305"]);
  expect(written()).toBe(before);
  cloud.isCurrent = () => true;
  cloud.write({ do: "set", path: stored, data: pathOf("8305", "8306", "8307") });
  await settled();
  expect(idsOf(path.sections[0]).slice(0, 3)).toEqual(["8305", "8306", "8307"]);
  expect(cloud.documents.get(stored)).toMatchObject({ articles_studied: ["8305"] });
  await learner.close();
});

test("a lesson that the stored path lists twice stands there once", async () => {
  const twice = { learning_path: [8301, 8302, 8301, 8303], articles_studied: [], section_sizes: [4] };
  const { learner, path } = await aPath({ [stored]: twice });
  expect(idsOf(path.sections[0])).toEqual(["8301", "8302", "8303"]);
  await learner.close();
});

test("a path that nobody could read is not replaced", async () => {
  const { learner, cloud } = aLearner({ documents: LESSONS });
  cloud.reachable = false;
  const path = new LearningPathState(learner, 4, { levels: undefined });
  await settled();
  path.build();
  path.refresh();
  expect([path.state, cloud.written]).toEqual(["loading", []]);
  path.close();
  await learner.close();
});

test("refreshing puts other lessons in place of those that were not begun", async () => {
  // Any lesson will do: there is one word to learn, and all teach it.
  const words = Object.fromEntries(IDS.map((id) => [id, ["同"]]));
  const { learner, cloud, path } = await aPath({ "app_info/words_4": { 0: words } });
  path.build();
  const refreshed = () => {
    path.refresh();
    return path.value!.pathIds.join();
  };
  expect(new Set(Array.from({ length: 5 }, refreshed)).size).toBeGreaterThan(1);
  expect(cloud.documents.get(stored)?.learning_path).toEqual(path.value!.pathIds);
  await learner.close();
});

test("a lesson read elsewhere that taught nothing new is an extra; one that was withdrawn leaves the path", async () => {
  const words = Object.fromEntries(IDS.map((id) => [id, ["8301", "8302"].includes(id) ? ["同"] : [id]]));
  const { learner, cloud, path } = await aPath({ "app_info/words_4": { 0: words } });
  complete(learner, ["8301"]);
  path.build();
  complete(learner, ["8302"]);
  expect([path.value!.pathIds.length, path.value!.extraIds]).toEqual([11, ["8302"]]);
  expect(path.extras).toMatchObject({ total: 1, completed: 1 });

  const gone = path.value!.pathIds[5]!;
  cloud.write({ do: "merge", path: "app_info/lessons_4", changes: [[["0", gone], "delete"]] });
  expect(path.value!.pathIds).toHaveLength(10);
  expect(path.value!.pathIds).not.toContain(gone);
  await learner.close();
});

test("a path of HSK 7 from before its sections were changed is built again", async () => {
  const old = { learning_path: [8301, 8302], articles_studied: [8301], section_sizes: [9] };
  const { learner, cloud } = aLearner({
    documents: {
      "app_info/lessons_7": LESSONS["app_info/lessons_4"],
      "app_info/words_7": LESSONS["app_info/words_4"],
      "users/ada/private/learning_path_7": old,
    },
  });
  const path = new LearningPathState(learner, 7, { levels: undefined });
  await settled();
  expect(path.state).toBe("missing");
  path.build();
  expect(cloud.documents.get("users/ada/private/learning_path_7")).toMatchObject({
    new_sections_added: true,
    articles_studied: [],
    section_sizes: [2],
  });
  path.close();
  await learner.close();
});

test("newcomers find the courses among their first lessons, and nobody else is called back to them", async () => {
  const documents = {
    "app_info/lessons_1": LESSONS["app_info/lessons_4"],
    "app_info/words_1": LESSONS["app_info/words_4"],
  };
  const { learner, cloud } = aLearner({ documents });
  const open = async () => {
    const path = new LearningPathState(learner, 1, { levels: undefined });
    await settled();
    path.build();
    return path;
  };
  const placesOfCourses = ({ value }: LearningPathState) =>
    ["_0", "_1"].map((course) => value!.pathIds.indexOf(course));
  const leaveOutCourses = (path: LearningPathState) => {
    path.close();
    const lessons = withoutCourses(path.value!.pathIds);
    cloud.write({
      do: "merge",
      path: "users/ada/private/learning_path_1",
      changes: [[["learning_path"], "set", lessons]],
    });
  };
  // They were added after this path was made.
  leaveOutCourses(await open());
  const path = await open();
  expect(placesOfCourses(path)).toEqual([0, 5]);
  complete(learner, idsOf(path.sections[0]), 1);
  expect(placesOfCourses(path)).toEqual([0, 5]);
  leaveOutCourses(path);
  const later = await open();
  expect(placesOfCourses(later)).toEqual([-1, -1]);
  later.close();
  await learner.close();
});
