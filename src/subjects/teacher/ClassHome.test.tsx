import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { teacherClass } from "../../rules/people/classes.ts";
import { LearnerContext } from "../../learner/learner.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { ClassHome } from "./ClassHome.tsx";

const CLASS = "users/ada/private/teaching/classes/c1";

test("figures grow while the teacher looks at a lesson", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const tom = { words: ["茶"], completedDate: null as number | null };
  const { learner } = aLearner({
    documents: {
      [CLASS]: { class_name: "Panda", students: ["tom"] },
      [`${CLASS}/lessons/t1`]: { text_id: "t1", title: "茶", starting_date: 1, deadline: Date.now() * 2 },
    },
    answers: {
      studentsOfClass: () => [{ userId: "tom", name: "Tom", email: "tom@example.org", hsk: 1 }],
      daysOfStudent: () => ({ wordsStudiedProgress: {}, wordsLeveledProgress: {} }),
      completionsOfStudent: () => [{ textId: "t1", completedDate: tom.completedDate }],
      wordsOfStudent: () => ({ words: tom.words }),
    },
  });
  const home = { class: "c1", page: "lessons", lesson: "t1" };
  const screen = await render(
    <LearnerContext value={learner}>
      <ClassHome id="c1" teacherClass={teacherClass.fromCloud({ class_name: "Panda" })} parameters={home} />
    </LearnerContext>,
  );
  const completed = () => screen.getByText("Completed", { exact: true }).elements();
  await expect.element(screen.getByText("1 word studied")).toBeVisible();
  expect(completed()).toHaveLength(1);
  Object.assign(tom, { words: ["茶", "水"], completedDate: 5 });
  vi.advanceTimersByTime(30_000);
  await expect.element(screen.getByText("2 words studied")).toBeVisible();
  // Above the list and beside the student.
  await expect.poll(completed).toHaveLength(2);
  await learner.close();
  vi.useRealTimers();
});
