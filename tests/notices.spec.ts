import { expect, test } from "@playwright/test";
import { openApp } from "./support/visitor.ts";

test.use({ permissions: ["notifications"] });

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
