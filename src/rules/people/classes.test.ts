import { expect, test } from "vitest";
import {
  assignmentState,
  classLessonArticle,
  faultOfDates,
  figuresOf,
  inClassOrder,
  outcomeOf,
  teacherStudent,
  windowOf,
} from "./classes.ts";

test.each([
  [5, 9, "inactive"],
  [4, 4, "active"],
  [1, 3, "closed"],
  // Closed, though it was never active.
  [3, 2, "closed"],
])("from %i to %i a lesson is at 4 %s", (startingDate, deadline, state) => {
  expect(assignmentState({ startingDate, deadline }, 4)).toBe(state);
});

test.each([
  ["currentWeek", "2027-02-03", ["2027-02-01", "2027-02-07"]],
  ["lastWeek", "2027-02-03", ["2027-01-25", "2027-01-31"]],
  ["currentWeek", "2027-02-01", ["2027-02-01", "2027-02-07"]],
  ["currentWeek", "2027-02-07", ["2027-02-01", "2027-02-07"]],
  ["today", "2027-02-07", ["2027-02-07", "2027-02-07"]],
] as const)("%s on %s", (filter, today, window) => {
  expect(windowOf(filter, today)).toEqual(window);
});

const lesson = (text_id: string, deadline: number, starting_date = 0) =>
  classLessonArticle.fromCloud({ text_id, deadline, starting_date }, expect.fail)!;

test("what a student finished in time, late and not yet, whatever else they read", () => {
  const student = teacherStudent.fromCloud(
    {
      userId: "tom",
      hasFigures: true,
      wordsStudiedProgress: { "2027-02-07": ["好"], "2027-01-31": ["早", "安"], "2027-02-01": ["茶", "好"] },
      wordsLeveledProgress: { "2027-02-01": ["茶"] },
      completedLessons: { a: 9, b: 10, c: null, other: 1 },
    },
    expect.fail,
  )!;
  const outcomes = ["a", "b", "c", "d"].map((id) => outcomeOf(student, lesson(id, 10)));
  expect(outcomes).toEqual(["inTime", "late", "missing", "missing"]);
  const noon = new Date(2027, 1, 3, 12).getTime();
  expect(figuresOf(student, "currentWeek", noon)).toMatchObject({ wordsStudied: 2, wordsLeveled: 1 });
  expect(Object.keys(figuresOf(student, "currentWeek", noon)!.studied)).toHaveLength(7);
  expect(figuresOf(student, "lastWeek", noon)).toMatchObject({ wordsStudied: 2, wordsLeveled: 0 });
});

test.each([
  ["an active lesson ends when its deadline has passed", [1, 4], [1, 9], undefined],
  ["a new one needs time", [1, 4], undefined, "The deadline must lie ahead"],
  ["what is closed stays closed", [1, 9], [1, 4], "This lesson is closed"],
  ["what has begun keeps its first day", [2, 9], [1, 9], "This lesson has begun"],
] as const)("%s", (_, dates, before, fault) => {
  const YEAR_2027 = Date.UTC(2027, 0);
  const from = ([starts, ends]: readonly [number, number]) => ({
    startingDate: YEAR_2027 + starts,
    deadline: YEAR_2027 + ends,
  });
  expect(faultOfDates(from(dates), before && from(before), YEAR_2027 + 5)).toBe(fault);
});

test("lessons stand by their state, then by deadline", () => {
  const lessons = [lesson("closed", 4), lesson("later", 9), lesson("to come", 8, 6), lesson("soon", 7)];
  expect(inClassOrder(lessons, 5).map(({ textId }) => textId)).toEqual([
    "soon",
    "later",
    "to come",
    "closed",
  ]);
});
