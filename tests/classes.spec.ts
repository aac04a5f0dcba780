import { expect, test, type Page } from "@playwright/test";
import { DAY } from "../src/rules/time.ts";
import { openClass, signInAsAdministrator } from "./support/administrator.ts";
import { buttonsOutside, LARGE_TEXT, spoiledTexts } from "./support/reach.ts";
import { answerFirstQuestions, callServer, openApp, press, tellServer } from "./support/visitor.ts";

/** A new article of the teacher, which the server has finished. */
async function writeArticle(page: Page, uid: string, title: string) {
  const id = Array.from({ length: 20 }, () => "abcdefghij"[Math.floor(Math.random() * 10)]).join("");
  const article = { title, text: "你好！我喝茶。", category: "food", date: "2027-01-31" };
  await callServer(page, uid, "createArticle", { id, ...article, isDialogue: false });
  return id;
}

/** As the phone of a student notes it when the last exercise is done. */
const finish = (page: Page, uid: string, text: string, completed_date: number) => {
  const data = { text_id: text, user_id: uid, level: 1, completion: 1, words: ["茶"], completed_date };
  const path = `cn_articles_user_progress/${uid}_${text}`;
  return tellServer(page, uid, ["write", 1, [{ do: "merge", path, data, at: Date.now() }]]);
};

test("a class: its link, a lesson, one student in time, one late, and one who has to leave", async ({
  page: teacher,
  browser,
}) => {
  test.slow();
  await teacher.context().grantPermissions(["notifications", "clipboard-read", "clipboard-write"]);
  // A slow phone takes its time to go back.
  await teacher.addInitScript(() => {
    const { go } = History.prototype;
    History.prototype.go = function (by) {
      setTimeout(() => go.call(this, by), 1000);
    };
  });
  const root = await signInAsAdministrator(teacher);
  // Earlier runs have left articles, too.
  const number = String(Date.now()).slice(-6);
  const title = `你好${number}`;
  const text = await writeArticle(teacher, root, title);
  await teacher.goto("/teacher");
  const skip = teacher.getByRole("button", { name: "Skip" });
  await teacher.addLocatorHandler(skip, () => skip.click());

  await press(teacher, "Add a class");
  const name = `Panda ${Date.now()}`;
  await teacher.getByLabel("Enter the name of the class here").fill(name);
  await press(teacher, "Next");
  await expect(teacher.getByText(`Welcome to your new "${name}" class!`)).toBeVisible();
  await press(teacher, "Accept");
  await press(teacher, "Add lesson or student");
  await press(teacher, "Add Student");
  await expect(teacher.getByRole("dialog").getByRole("button").first()).toBeFocused();
  const link = await teacher.getByText(/teaching\/\?key=/).innerText();
  await press(teacher, "Close");

  // The filter ends with its page: a lesson that is given shows in the list.
  await press(teacher, "Lessons");
  await teacher.getByLabel("Status").click();
  await teacher.getByRole("option", { name: "Closed" }).click();
  await expect(teacher.getByText("No closed lessons in this class")).toBeVisible();

  // From the home of the class to a lesson that is given: seven taps.
  await press(teacher, "Add lesson or student");
  await press(teacher, "Add Lesson");
  await press(teacher, "Continue");
  // Back to the choice, by the phone too.
  await press(teacher, "Back");
  await press(teacher, "Continue");
  await expect(teacher.getByRole("button", { name: title })).toBeVisible();
  await teacher.goBack();
  await press(teacher, "Continue");
  await teacher.getByRole("button", { name: title }).click();
  await press(teacher, "Next");
  await press(teacher, "Set configuration");
  await press(teacher, "Accept");
  await expect(teacher.getByText("0/0")).toBeVisible();

  // One student signs up for it, the other has an account.
  const phones = await Promise.all([browser.newContext(), browser.newContext()]);
  const [tom, mila] = (await Promise.all(phones.map((phone) => phone.newPage()))) as [Page, Page];
  await tom.goto(link);
  await press(tom, "Get started");
  await answerFirstQuestions(tom, "Tom");
  await tom.getByLabel("Email").fill(`tom${Date.now()}@example.org`);
  await tom.getByLabel("Password", { exact: true }).fill("correct horse");
  await press(tom, "Create account");
  const uid = await openApp(mila, link, {
    name: "Mila Konstantinopoulos",
    email: `mila${Date.now()}@example.org`,
  });
  const lesson = (student: Page) => student.getByRole("button", { name: number });
  for (const student of [tom, mila]) {
    await expect(student.getByText(`part of the class ${name}.`)).toBeVisible();
    await press(student, "Ok");
    await expect(lesson(student)).toBeVisible();
  }
  const tomsUid = await tom.evaluate(() => localStorage.getItem("vexilo.person") ?? "");
  await finish(tom, tomsUid, text, Date.now());
  await finish(mila, uid, text, Date.now() + 8 * DAY);

  await press(teacher, "Students");
  // Each page begins at its heading, and gives the focus back to what led on from there.
  await expect(teacher.getByRole("heading", { name: "Classroom Students" })).toBeFocused();
  await teacher.getByRole("button", { name: /^Mila/ }).press("Enter");
  await expect(teacher.getByRole("heading", { name: "Mila", level: 1 })).toBeFocused();
  await expect(teacher.getByRole("main")).toContainText("1 of 1Late delivered");
  await teacher.goBack();
  await expect(teacher.getByRole("button", { name: /^Mila/ })).toBeFocused();
  await press(teacher, "Lessons");
  await expect(teacher.getByText("2/2")).toBeVisible();
  await teacher.getByRole("button", { name: title, exact: true }).click();
  const row = (student: string) => teacher.getByRole("listitem").filter({ hasText: student });
  await expect(row("Tom")).toContainText("Completed1 word studied茶");
  await expect(row("Mila")).toContainText("Late submitted");

  await teacher.goBack();
  await press(teacher, "Students");
  await expect(teacher.getByRole("button", { name: "Remove Tom" })).toBeVisible();
  const screen = teacher.viewportSize()!;
  for (const size of [LARGE_TEXT, { width: 320, height: 568 }]) {
    await teacher.setViewportSize(size);
    expect(await buttonsOutside(teacher)).toEqual([]);
    expect(await spoiledTexts(teacher)).toEqual([]);
  }
  await teacher.setViewportSize(screen);
  await press(teacher, "Remove Tom");
  await press(teacher, "Remove");
  await expect(teacher.getByRole("heading", { name: "1 student" })).toBeVisible();
  await expect(lesson(tom)).toHaveCount(0);
  await tom.goto(`/read/${text}`);
  await expect(tom.getByRole("heading", { name: "Article not shared" })).toBeVisible();
  await expect(lesson(mila)).toBeVisible();
  // The link that he knows no longer lets him in; that which the teacher finds now does.
  await tom.goto(link);
  await expect(tom.getByText("Ask your teacher for the new one")).toBeVisible();
  await press(teacher, "Add lesson or student");
  await press(teacher, "Add Student");
  await tom.goto(await teacher.getByText(/teaching\/\?key=/).innerText());
  await expect(tom.getByText(`part of the class ${name}.`)).toBeVisible();
});

test("a new article is given to a class, and corrected: both ways lead back to the lessons", async ({
  page,
}) => {
  test.slow();
  await signInAsAdministrator(page);
  await page.goto("/teacher");
  const skip = page.getByRole("button", { name: "Skip" });
  await page.addLocatorHandler(skip, () => skip.click());
  await press(page, "Add a class");
  await page.getByLabel("Enter the name of the class here").fill(`Tea ${Date.now()}`);
  await press(page, "Next");
  await press(page, "Accept");

  const isAtLessons = async () => {
    await press(page, "Accept");
    await expect(page.getByRole("heading", { name: "1 active lesson" })).toBeVisible();
    expect(new URL(page.url()).pathname).toBe("/teacher");
  };
  await press(page, "Add lesson or student");
  await press(page, "Add Lesson");
  await page.getByLabel("Create a new private article").check();
  await press(page, "Continue");
  await page.getByLabel("Title").fill("喝茶");
  await page.getByLabel("Article", { exact: true }).fill("奶奶爱喝茶。");
  await page.getByLabel("Category").click();
  await page.getByRole("option", { name: "Food" }).click();
  await press(page, "Create article");
  await expect(page).toHaveURL(/lesson-dates/);
  await page.reload();
  await press(page, "Set configuration");
  await isAtLessons();

  await press(page, "Edit 喝茶");
  await page.getByRole("button", { name: "Edit line" }).nth(1).click();
  await page.getByLabel("Not translated yet").fill("Grandma loves tea.");
  await press(page, "Done");
  await press(page, "Update article");
  await expect(page).toHaveURL(/lesson-dates/);
  await page.reload();
  await press(page, "Set configuration");
  await isAtLessons();

  await press(page, "Home");
  await page.getByRole("button", { name: /Review/ }).click();
  await expect(page).toHaveURL(/words=[^&]*%E8%8C%B6/);
});

test("a teacher on a laptop types the deadline, and finds back to a student and to all classes", async ({
  browser,
}) => {
  const laptop = await browser.newContext({
    viewport: { width: 1280, height: 800 },
    isMobile: false,
    hasTouch: false,
  });
  const page = await laptop.newPage();
  const teacher = await signInAsAdministrator(page);
  const text = await writeArticle(page, teacher, "喝茶");
  const invitation = await openClass(page, teacher, "Tea");
  const phone = await browser.newContext();
  const tom = await phone.newPage();
  const uid = await openApp(tom, "/app.webmanifest", { name: "Tom", email: `tom${Date.now()}@example.org` });
  await callServer(tom, uid, "joinClass", invitation);
  await phone.close();

  await page.goto(`/lesson-dates/${invitation.classId}/${text}`);
  await press(page, /^Deadline Date/);
  await page.getByLabel("Deadline Date, time").click({ position: { x: 10, y: 20 } });
  await page.keyboard.type("1159PM");
  await expect(page.getByRole("button", { name: /^Deadline Date/ })).toContainText("23:59");
  // On a small phone, too, one sees what is typed while it isn't right yet.
  await page.setViewportSize({ width: 320, height: 568 });
  await page.getByLabel("Deadline Date, day").fill("2026-12-30");
  const fault = page.getByText("The deadline must lie");
  const boxes = () =>
    Promise.all([page.getByLabel("Deadline Date, day"), fault].map((one) => one.boundingBox()));
  await expect
    .poll(async () => {
      const [field, words] = await boxes();
      return field!.y + field!.height <= words!.y;
    })
    .toBe(true);
  await page.setViewportSize({ width: 1280, height: 800 });

  const student = `/teacher?class=${invitation.classId}&page=students&student=${uid}`;
  await page.goto(student.replace(/&student.*/, ""));
  await page.getByRole("button", { name: /^Tom/ }).waitFor();
  // As in a class of thirty: figures that are scrolled to keep the names of their columns.
  await page.setViewportSize({ width: 1280, height: 170 });
  await page.getByRole("button", { name: "Remove Tom" }).hover();
  await page.mouse.wheel(0, 60);
  await expect(page.getByRole("heading", { name: "1 student" })).not.toBeInViewport();
  await expect(page.getByText("Words leveled", { exact: true })).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 1280, height: 800 });

  await page.goto(student);
  await page.getByRole("button", { name: "See all" }).last().click();
  await expect(page).toHaveURL(/page=lessons/);
  await page.goBack();
  await expect(page).toHaveURL(student);
  await press(page, "Select Class");
  await expect(page.getByRole("heading", { name: "Choose a class" })).toBeVisible();
  await laptop.close();
});
