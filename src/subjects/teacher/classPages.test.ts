import { expect, test } from "vitest";
import { classTitle } from "./classPages.ts";

test("a class is called a classroom, unless its name says what it is", () => {
  expect(
    ["Panda", "Classic texts", "Panda Classroom", "Evening course"].map((name) => classTitle(name)),
  ).toEqual(["Panda Classroom", "Classic texts Classroom", "Panda Classroom", "Evening course"]);
});
