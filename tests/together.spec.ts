import { expect, test, type Page } from "@playwright/test";
import { openClass, signInAsAdministrator } from "./support/administrator.ts";
import { practiseTea } from "./support/practise.ts";
import { someWords, studiedOn } from "./support/studyDays.ts";
import { callServer, openApp, press, silence } from "./support/visitor.ts";

/** The four figures of a profile: "3 day streak", "1 word studied". */
const figuresOn = async (page: Page) =>
  (await page.getByRole("main").innerText())
    .replace(/\s+/g, " ")
    .match(/\d+ (day streak|words? studied|lessons? completed|awards? achieved)/g);

test("a learner, a friend and the teacher read the same figures", async ({ page: tom, browser }) => {
  test.slow();
  const day = (ago: number) => new Date(Date.now() - ago * 24 * 3600_000).toISOString().slice(0, 10);
  const name = `Tom ${Date.now()}`;
  await silence(tom);
  const uid = await openApp(tom, "/training?words=茶&skills=reading", {
    name,
    email: `tom${Date.now()}@example.org`,
    documents: studiedOn({ [day(1)]: someWords(12), [day(2)]: someWords(12) }),
  });
  await practiseTea(tom);
  await press(tom, "Return");
  await tom.goto("/user/profile");
  await expect.poll(() => figuresOn(tom)).toContain("2 day streak");

  const office = await browser.newContext();
  const teacher = await office.newPage();
  const root = await signInAsAdministrator(teacher);
  const invitation = await openClass(teacher, root, "Tea");
  await callServer(tom, uid, "joinClass", invitation);
  await teacher.goto(`/person/${uid}`);
  await expect(teacher.getByRole("heading", { name })).toBeVisible();
  await expect.poll(() => figuresOn(teacher)).toEqual(await figuresOn(tom));

  await teacher.goto(`/teacher?class=${invitation.classId}&page=students&student=${uid}`);
  const byLevel = teacher.locator("dl", { hasText: "Total words studied" }).locator("dd");
  await expect(byLevel.first()).not.toContainText("…");
  const counts = (await byLevel.allTextContents()).map((text) => Number(text.split(": ")[1]));
  const total = counts.reduce((sum, count) => sum + count, 0);
  expect((await figuresOn(tom))![1]).toMatch(new RegExp(`^${total} words? studied$`));
  await office.close();
});
