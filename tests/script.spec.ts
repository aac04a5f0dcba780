import { expect, test, type Page } from "@playwright/test";
import { dictionary } from "./support/dictionary.ts";
import { callServer, openApp, silence } from "./support/visitor.ts";

const forms = dictionary.traditionalForms();
const simplified = new Set(
  Array.from({ length: dictionary.size }, (_, row) => Array.from(dictionary.cell("word", row))).flat(),
);
const traditional = new Set([...forms.values()].flatMap((form) => Array.from(form)));

/** Characters that nobody writes who reads this script. 后 and 里 belong to both. */
const FOREIGN = {
  traditional: (character: string) => forms.has(character) && !traditional.has(character),
  simplified: (character: string) => traditional.has(character) && !simplified.has(character),
};

/** All that can be read or heard, also of what is out of view. */
const textsOf = (page: Page) =>
  page.evaluate(() => {
    const labels = ["aria-label", "title", "placeholder", "alt"].flatMap((name) =>
      [...document.querySelectorAll(`[${name}]`)].map((element) => element.getAttribute(name)!),
    );
    return [document.title, ...document.body.innerText.split("\n"), ...labels];
  });

const SCREENS = [
  "/lessons/path",
  "/lessons/list",
  "/articles/own",
  "/read/8031",
  "/word/头发",
  "/training?words=头发,老师,学习,国家&skills=reading",
  "/course/_0",
];

for (const [script, boss] of [
  ["traditional", "闆"],
  ["simplified", "板"],
] as const) {
  test(`who reads ${script} characters meets no others`, async ({ page }) => {
    test.slow();
    await silence(page);
    const uid = await openApp(page, "/lessons/path", {
      email: `${script}${Date.now()}@example.org`,
      settings: { hsk: 1, char_selection: script, english_title: false },
      known: ["头发", "老师", "学习"],
      texts: { 8031: { completion: 1, favorite: true, words: ["老师"] } },
    });
    const id = Array.from({ length: 20 }, () => "abcdefghij"[Math.floor(Math.random() * 10)]).join("");
    const article = { id, title: "我的頭髮", text: "老闆：理髮師說我的頭髮很乾。", isDialogue: true };
    await callServer(page, uid, "createArticle", { ...article, category: "food", date: "2027-01-31" });
    for (const screen of [...SCREENS, `/edit/${id}`, `/read/${id}`]) {
      await page.goto(screen);
      await expect(page.locator("[lang|=zh]").first()).toBeVisible();
      await expect(page.locator(".late:visible, .splash, .bone:visible, [data-script-comes]")).toHaveCount(0);
      const foreign = (await textsOf(page)).filter((text) => Array.from(text).some(FOREIGN[script]));
      expect.soft(foreign, screen).toEqual([]);
    }
    // A speaker's name is drawn character by character, and 板 alone belongs to both scripts.
    await expect(page.getByText(boss)).toBeVisible();
  });
}
