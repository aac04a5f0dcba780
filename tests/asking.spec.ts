import { expect, type Locator, type Page, test } from "@playwright/test";
import { SOCKET_PATH } from "../src/cloud/protocol.ts";
import { withoutWaiting } from "./support/clock.ts";
import { openApp, press, silence } from "./support/visitor.ts";

// Its requests would go past the bad line.
test.use({ serviceWorkers: "block" });

const PAGE = "/index.html";

/**
 * Whatever the app asks for after its own start goes wrong the first time: it fails, or no answer ever comes. Browsers
 * themselves ask for code and pictures, and end what hangs: these only fail.
 */
async function aBadLine(page: Page, trouble: "fails" | "hangs") {
  const asked = new Set<string>();
  const isFirst = (question: string) => !asked.has(question) && asked.add(question) !== undefined;
  const start = await (await page.request.get(PAGE)).text();
  await page.route("**/*", async (route) => {
    const request = route.request();
    const { pathname } = new URL(request.url());
    // The dictionary itself would answer all that is asked for here.
    if (pathname === "/api/dictionary") return route.abort();
    const isOfStart =
      request.isNavigationRequest() || start.includes(pathname) || pathname.includes("/account/");
    if (isOfStart || !isFirst(pathname)) return route.continue();
    if (trouble === "fails" || request.resourceType() !== "fetch") return route.abort();
  });
  await page.routeWebSocket(`**${SOCKET_PATH}`, (phone) => {
    const server = phone.connectToServer();
    phone.onMessage((said) => {
      const [kind, ticket, ...question] = JSON.parse(String(said)) as [string, number, ...unknown[]];
      const isQuestion = ["get", "query", "call"].includes(kind);
      if (!isQuestion || !isFirst(JSON.stringify([kind, question]))) return server.send(said);
      if (trouble === "fails") phone.send(JSON.stringify(["error", ticket, "unavailable"]));
    });
  });
  return {
    /** Starts the app again, on a line that has forgotten what it spoiled. */
    async open(address: string) {
      asked.clear();
      await page.goto(address);
    },
  };
}

for (const trouble of ["fails", "hangs"] as const) {
  test(`each request ${trouble} once, and everything comes without a reload`, async ({ page }) => {
    test.slow();
    await page.clock.install();
    const expectVisible = (shown: Locator) =>
      withoutWaiting(page, (within) => expect(shown).toBeVisible(within));
    const expectDrawn = (picture: Locator) =>
      withoutWaiting(page, (within) => expect(picture).not.toHaveJSProperty("naturalWidth", 0, within));
    await silence(page);
    const other = await openApp(page, "/app.webmanifest", { name: "Ben" });
    await openApp(page, "/app.webmanifest", { name: "Ada" });
    const line = await aBadLine(page, trouble);

    // The code of a page, a word with its strokes and its picture.
    await line.open("/word/猫");
    await expectVisible(page.getByRole("button", { name: "Write it" }));
    await expectVisible(page.getByRole("listitem").filter({ hasText: /cat/ }).first());
    await expectDrawn(page.getByRole("img", { name: "cat" }));

    // A search, and what was searched before.
    await line.open("/dictionary/search");
    await page.getByRole("searchbox").fill("water");
    const water = page.getByRole("button", { name: /^水/ }).first();
    await expectVisible(water);
    await water.click();
    await expectVisible(page.getByRole("button", { name: "Write it" }));
    await line.open("/dictionary/search");
    await expectVisible(page.getByRole("listitem").filter({ hasText: "水" }));

    await line.open("/words?words=茶,水");
    await expectVisible(page.getByRole("button", { name: /茶.*HSK 1/ }));

    await line.open(`/person/${other}`);
    await expectVisible(page.getByRole("heading", { name: "Ben" }).first());
    await expectDrawn(page.locator(".avatar > img").first());
    await press(page, "Feedback");
    await expectVisible(page.getByRole("dialog").getByRole("textbox"));

    await line.open("/read/8031");
    await expectVisible(page.getByText("Hello!").first());

    await line.open("/training?words=茶&skills=reading");
    await expectVisible(page.getByRole("heading", { name: "New word" }));
  });
}

test("an article that was just written opens in a tunnel, without having been opened before", async ({
  page,
  context,
}) => {
  await silence(page);
  await openApp(page, "/write", { email: `eva${Date.now()}@example.org` });
  await page.getByLabel("Title").fill("喝茶");
  await page.getByLabel("Article", { exact: true }).fill("我爱喝茶。");
  await page.getByLabel("Category").click();
  await page.getByRole("option", { name: "Food" }).click();
  await press(page, "Create article");
  const card = page.getByRole("button", { name: /喝茶/ }).first();
  await expect(card).toBeVisible();
  // It follows a moment later.
  await page.waitForTimeout(8_000);
  await context.setOffline(true);
  await card.click();
  await expect(page.getByText("爱").first()).toBeVisible();
});
