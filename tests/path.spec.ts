import { expect, test } from "@playwright/test";
import { practiseTea } from "./support/practise.ts";
import { anotherPhone, openApp, silence } from "./support/visitor.ts";

/** The first lessons of HSK 1. In the last of them one word is left to learn. */
const FIRST = ["8031", "8032", "8033", "8034"];
const ABOUT_TEA = "8049";
const LEARNED = Array.from("你喝有吗那我也水的不要太好了三杯钱").concat(
  "什么 你好 对不起 今天 没有 牛奶 你们 这儿 我们 非常 好喝 多少".split(" "),
);

test("what is read on one phone moves the path on another one, which goes on in a tunnel", async ({
  page,
}) => {
  await silence(page);
  const complete = Object.fromEntries(FIRST.map((id) => [id, { completion: 1 }]));
  await openApp(page, `/training?text=${ABOUT_TEA}&words=茶&skills=reading`, {
    texts: { ...complete, [ABOUT_TEA]: { completion: 0.97, words: LEARNED } },
  });
  const phone = await anotherPhone(page);
  await phone.goto("/lessons/path");
  await phone.getByRole("button", { name: /^(Skip|Ok)$/ }).click();
  await expect(phone.getByText(/^长城 ?4 \/ \d+ completed$/)).toBeVisible();

  await practiseTea(page);
  await expect(phone.getByText(/^长城 ?5 \/ \d+ completed$/)).toBeVisible();
  // The next lessons, and what opens them, are fetched meanwhile.
  await phone.evaluate(() => navigator.serviceWorker.ready);
  await phone.waitForTimeout(5_000);
  await phone.context().setOffline(true);
  await phone.locator("ol [aria-current=step]").click();
  await expect(phone.getByRole("button", { name: "Continue" })).toBeVisible();
});
