import { expect, test, type Page } from "@playwright/test";
import { dictionary } from "./support/dictionary.ts";
import { callServer, openApp, silence } from "./support/visitor.ts";

const forms = dictionary.traditionalForms();
const simplified = new Set(
  Array.from({ length: dictionary.size }, (_, row) => [...dictionary.cell("word", row)]).flat(),
);
const traditional = new Set([...forms.values()].flatMap((form) => [...form]));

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
  "/lessons/favourites",
  "/articles/own",
  "/read/8031",
  "/word/头发",
  "/word/面?pinyin=miàn",
  "/dictionary",
  "/practice/review",
  "/practice/words",
  "/training?words=头发,老师,学习,国家&skills=reading",
  "/training?words=头发&cards=yes",
  "/course/_0",
  "/user/statistics",
];

for (const script of ["traditional", "simplified"] as const) {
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
    const article = { id, title: "我的頭髮", text: "理髮師說我的頭髮很乾。", isDialogue: false } as const;
    await callServer(page, uid, "createArticle", { ...article, category: "food", date: "2027-01-31" });
    for (const screen of [...SCREENS, `/read/${id}`, `/edit/${id}`]) {
      await page.goto(screen);
      await expect(page.getByRole("main")).toBeVisible();
      await expect(page.locator(".late:visible, .splash, .bone:visible, [data-script-comes]")).toHaveCount(0);
      const foreign = (await textsOf(page)).filter((text) => [...text].some(FOREIGN[script]));
      expect.soft(foreign, screen).toEqual([]);
    }
  });
}
