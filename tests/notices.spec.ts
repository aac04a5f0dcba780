import { expect, test } from "@playwright/test";
import { openApp, tabOf } from "./support/visitor.ts";

test("a notice that comes from outside is shown by the phone, and a tap leads to its page", async ({
  page,
  context,
}) => {
  await openApp(page, "/lessons/list");
  await page.evaluate(() => navigator.serviceWorker.ready);
  const browser = await context.newCDPSession(page);
  const found = new Promise<string>((resolve) => {
    browser.on("ServiceWorker.workerRegistrationUpdated", ({ registrations: [first] }) => {
      if (first) resolve(first.registrationId);
    });
  });
  await browser.send("ServiceWorker.enable");
  const notice = { title: "Time for some Chinese", body: "", address: "/user/settings" };
  await browser.send("ServiceWorker.deliverPushMessage", {
    origin: new URL(page.url()).origin,
    registrationId: await found,
    data: JSON.stringify(notice),
  });
  const [worker] = context.serviceWorkers();
  // As text: this code knows the names of pages, not those of service workers.
  const tap = () =>
    worker!.evaluate<string | undefined>(`registration.getNotifications().then(([notification]) => {
      if (notification) dispatchEvent(new NotificationEvent("notificationclick", { notification }));
      return notification?.title;
    })`);
  await expect.poll(tap).toBe(notice.title);
  await expect(page).toHaveURL(/user\/settings/);
});

test("everybody is asked once on each phone whether notices may be shown", async ({ page }) => {
  // Browsers without a screen never ask, so this one plays a person who looks away from its question.
  await page.addInitScript(() => {
    Object.defineProperty(Notification, "permission", { value: "default" });
    Notification.requestPermission = async () => {
      document.title = "The browser asks";
      return "default";
    };
  });
  await openApp(page, "/lessons/list");
  const question = page.getByRole("dialog", { name: "Notifications" });
  await question.getByRole("button", { name: "Ok" }).click();
  await expect(page).toHaveTitle("The browser asks");
  await page.reload();
  await expect(tabOf(page, "Lessons")).toBeVisible();
  await page.waitForTimeout(1_000);
  await expect(question).toHaveCount(0);
});
