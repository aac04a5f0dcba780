import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { ChineseWritingContext } from "../../../controls/chinese/chineseWriting.ts";
import { LearnerContext } from "../../../learner/learner.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { teacherClass } from "../../../rules/people/classes.ts";
import { ClassHome } from "./ClassHome.tsx";

const CLASS = "users/ada/private/teaching/classes/c1";
const TEXT = {
  date: "2027-01-31",
  creator: "ada",
  sentences: [
    { id: "l", group_id: "g", t_simplified: ["两", "只", "猫"], t_pinyin: ["liǎng", "zhī", "māo"] },
  ],
};
const traditionalOf = (word: string, pinyin?: string) => (word + pinyin === "只zhī" ? "隻" : undefined);

test("figures grow while the teacher looks at a lesson, and words look as in its text", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const tom = { words: ["茶"], completedDate: null as number | null };
  const { learner } = aLearner({
    documents: {
      [CLASS]: { class_name: "Panda", students: ["tom"] },
      [`${CLASS}/lessons/t1`]: { text_id: "t1", title: "茶", starting_date: 1, deadline: Date.now() * 2 },
      "cn_articles_private/t1": TEXT,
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
      <ChineseWritingContext value={{ font: "kaiti", traditionalOf }}>
        <ClassHome id="c1" teacherClass={teacherClass.fromCloud({ class_name: "Panda" })} parameters={home} />
      </ChineseWritingContext>
    </LearnerContext>,
  );
  const completed = () => screen.getByText("Completed", { exact: true }).elements();
  await expect.element(screen.getByText("1 word studied")).toBeVisible();
  expect(completed()).toHaveLength(1);
  Object.assign(tom, { words: ["茶", "只"], completedDate: 5 });
  vi.advanceTimersByTime(30_000);
  await expect.element(screen.getByText("2 words studied茶, 隻")).toBeVisible();
  // Above the list and beside the student.
  await expect.poll(completed).toHaveLength(2);
  await learner.close();
  vi.useRealTimers();
});
