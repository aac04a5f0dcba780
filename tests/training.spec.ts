import { expect, test } from "@playwright/test";
import { practiseTea } from "./support/practise.ts";
import { anotherPhone, openApp, silence } from "./support/visitor.ts";

test("a training without a connection is complete on another phone", async ({ page, context }) => {
  await silence(page);
  await openApp(page, "/training?words=茶&skills=reading");
  await expect(page.getByRole("heading", { name: "New word" })).toBeVisible();
  await context.setOffline(true);
  await practiseTea(page);
  // Pairs to match practise other words as well.
  const [count] = (await page.getByText("of 10 words today").innerText()).split(" ");
  await expect(page.getByText("Level up")).toHaveCount(Number(count));

  await page.getByRole("button", { name: "Return" }).click();
  await context.setOffline(false);
  const phone = await anotherPhone(page);
  await phone.goto("/lessons/list");
  await phone.getByRole("button", { name: /^Streak/ }).click();
  await expect(phone.getByText(`${count} / 10`)).toBeVisible();
  await phone.goto("/practice/words");
  // The list begins with what has a star, once something has one.
  await expect(phone.getByRole("button", { name: /茶.*HSK 1/ })).toBeVisible();
});
