import { expect, test } from "@playwright/test";
import { addDays, dayOf } from "../src/rules/calendar.ts";
import { practiseTea } from "./support/practise.ts";
import { someWords, studiedOn } from "./support/studyDays.ts";
import { anotherPhone, openApp, press, silence } from "./support/visitor.ts";

test("the tenth word of the tenth day shows on another phone, brings an award there, and stays in a tunnel", async ({
  page,
}) => {
  await silence(page);
  const today = dayOf(Date.now());
  const words = Array.from("你好我们人大小水喝").slice(0, 9);
  const before = Array.from({ length: 9 }, (_, ago) => [addDays(today, -ago - 1), someWords(10)]);
  const documents = studiedOn({ ...Object.fromEntries(before), [today]: words });
  await openApp(page, "/training?words=茶&skills=reading", { documents });
  const phone = await anotherPhone(page);
  await phone.goto("/user/statistics");
  await expect(phone.getByText("9 day streak")).toBeVisible();
  await expect(phone.getByText("1 more word today")).toBeVisible();

  await practiseTea(page);
  await expect(phone.getByText("Goal reached")).toBeVisible();
  await press(phone, "Awards");
  await phone.getByRole("button", { name: /Streak Champion.*1 of 10/ }).click();
  await expect(phone.getByText("10 days of dedication")).toBeVisible();
  await press(phone, "30");
  await expect(phone.getByText("10 / 30")).toBeVisible();

  await phone.evaluate(() => navigator.serviceWorker.ready);
  await phone.waitForTimeout(1000);
  await phone.context().setOffline(true);
  await phone.goto("/user/statistics");
  await expect(phone.getByText("10 day streak")).toBeVisible();
  await phone.getByRole("button", { name: /words.studied today/ }).click();
  await expect(phone.getByRole("button", { name: /茶.*HSK/ })).toBeVisible();
});
