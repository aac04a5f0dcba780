import { expect, type Locator, type Page, test } from "@playwright/test";
import { SOCKET_PATH } from "../src/cloud/protocol.ts";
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

const isDrawn = (picture: Locator) =>
  expect.poll(() => picture.evaluate((image) => (image as HTMLImageElement).naturalWidth)).toBeGreaterThan(0);

for (const trouble of ["fails", "hangs"] as const) {
  test(`each request ${trouble} once, and everything comes without a reload`, async ({ page }) => {
    test.slow();
    await silence(page);
    const other = await openApp(page, "/app.webmanifest", { name: "Ben" });
    await openApp(page, "/app.webmanifest", { name: "Ada" });
    const line = await aBadLine(page, trouble);

    // The code of a page, a word with its strokes and its picture.
    await line.open("/word/猫");
    await expect(page.getByRole("button", { name: "Write it" })).toBeVisible();
    await expect(page.getByRole("listitem").filter({ hasText: /cat/ }).first()).toBeVisible();
    await isDrawn(page.getByRole("img", { name: "cat" }));

    // A search, and what was searched before.
    await line.open("/dictionary/search");
    await page.getByRole("searchbox").fill("water");
    await page.getByRole("button", { name: /^水/ }).first().click();
    await line.open("/dictionary/search");
    await expect(page.getByRole("listitem").filter({ hasText: "水" })).toBeVisible();

    await line.open("/words?words=茶,水");
    await expect(page.getByRole("button", { name: /茶.*HSK 1/ })).toBeVisible();

    await line.open(`/person/${other}`);
    await expect(page.getByRole("heading", { name: "Ben" }).first()).toBeVisible();
    await isDrawn(page.locator(".avatar > img").first());
    await press(page, "Feedback");
    await expect(page.getByRole("dialog").getByRole("textbox")).toBeVisible();

    await line.open("/read/8031");
    await expect(page.getByText("Hello!").first()).toBeVisible();

    // It asks several things one after the other.
    await line.open("/training?words=茶&skills=reading");
    await expect(page.getByRole("heading", { name: "New word" })).toBeVisible({ timeout: 90_000 });
  });
}
