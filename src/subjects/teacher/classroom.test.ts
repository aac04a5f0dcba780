import { expect, test, vi } from "vitest";
import { CloudError } from "../../cloud/errors.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { teacherClasses } from "./teacherClasses.ts";

const CLASS = "users/ada/private/teaching/classes/c1";
const NOON = Date.parse("2027-01-31T12:00:00");
const lesson = (text_id: string, starting_date: number, deadline: number) => ({
  text_id,
  starting_date,
  deadline,
});

const person = (userId: string, name: string) => ({ userId, name, email: `${userId}@example.org`, hsk: 2 });

/** A class with two students, of whom one can't be asked about. */
function aClass() {
  const all = aLearner({
    documents: {
      [CLASS]: { class_name: "Panda", students: ["tom", "mila"] },
      [`${CLASS}/lessons/closed`]: lesson("closed", 1, 2),
      [`${CLASS}/lessons/now`]: lesson("now", 1, NOON + 1),
      [`${CLASS}/lessons/spoiled`]: { title: "?" },
    },
    answers: {
      studentsOfClass: () => [person("mila", "Mila"), person("tom", "Tom")],
      daysOfStudent({ studentId }) {
        if (studentId === "mila") throw new CloudError("internal");
        return { wordsStudiedProgress: { "2027-01-31": ["茶"] }, wordsLeveledProgress: {} };
      },
      completionsOfStudent: () => [{ textId: "now", completedDate: 5 }],
    },
  });
  const classes = all.learner.use(teacherClasses);
  return { ...all, classes, classroom: classes.of("c1") };
}

test("one student's missing figures cost only theirs, and a spoiled lesson only itself", async () => {
  const { classroom, reported } = aClass();
  await classroom.load();
  await classroom.ready;
  expect(classroom.lessons!.map(({ textId }) => textId)).toEqual(["now", "closed"]);
  expect(classroom.students).toMatchObject([
    { name: "Tom", hasFigures: true, completed: { now: 5 }, wordsStudied: { "2027-01-31": ["茶"] } },
    { name: "Mila", hasFigures: false },
  ]);
  expect(reported.map(({ tag }) => tag)).toContain("students");
});

test("without a connection a class shows as it was last seen, and a refused change changes nothing", async () => {
  const { cloud, area, classroom, learner } = aClass();
  await classroom.load();
  cloud.answers.removeStudent = () => Promise.reject(new Error("refused"));
  await expect(classroom.removeStudent("tom")).rejects.toThrow("refused");
  cloud.online = false;
  await classroom.load();
  expect(classroom.students).toHaveLength(2);
  await learner.close();

  const kept = await area("classes").get("c1");
  const later = aLearner();
  await later.area("classes").put([["c1", kept!]]);
  const again = later.learner.use(teacherClasses).of("c1");
  await vi.waitFor(() => expect(again.students).toMatchObject([{ name: "Tom" }, { name: "Mila" }]));
});

test("a class that the server has deleted is gone, also where the disk is full", async () => {
  const { cloud, area, classroom } = aClass();
  cloud.answers.deleteClass = () => null;
  vi.spyOn(area("classes"), "delete").mockRejectedValue(new Error("full"));
  await expect(classroom.delete()).resolves.toBeUndefined();
});

test("no answer is not an empty class", async () => {
  const { learner } = aLearner();
  const classroom = learner.use(teacherClasses).of("c1");
  await classroom.load();
  expect(classroom.students).toBeUndefined();
});

test("who was removed stays away while figures are on their way, and students of one name keep their places", async () => {
  const { classroom, cloud } = aClass();
  const members = [person("b", "Li"), person("a", "Li"), person("tom", "Tom"), person("c", "Li")];
  cloud.answers.studentsOfClass = () => members;
  cloud.answers.removeStudent = () => ({ success: true });
  let figuresCome = () => {};
  const figures = new Promise<void>((come) => (figuresCome = come));
  cloud.answers.completionsOfStudent = () => figures.then(() => []);
  const loading = classroom.load();
  const ids = () => classroom.students?.map(({ userId }) => userId);
  await vi.waitFor(() => expect(ids()).toEqual(["tom", "c", "b", "a"]));
  await classroom.removeStudent("tom");
  expect(ids()).toEqual(["c", "b", "a"]);
  figuresCome();
  await loading;
  expect(ids()).toEqual(["c", "b", "a"]);
});

test("students who share a name are told apart by as much of their addresses as it takes", async () => {
  const { classroom, cloud } = aClass();
  cloud.answers.studentsOfClass = () => [
    person("tom", "Tom"),
    { ...person("tom2", "Tom"), email: "tom2@example.org, not confirmed" },
    person("li", "Li"),
    { ...person("li2", "Li"), email: "li@example.com" },
    person("mila", "Mila"),
  ];
  await classroom.load();
  expect(classroom.students!.map((student) => classroom.nameOf(student))).toEqual([
    "Tom (tom2, not confirmed)",
    "Tom (tom)",
    "Mila",
    "Li (li@example.com)",
    "Li (li@example.org)",
  ]);
});
