import { expect, test } from "vitest";
import { ownPage } from "./webPages.ts";

test.each([
  ["/terms.html", true],
  ["https://vexilo.test/notice.html", true],
  ["https://stranger.test/login", false],
  ["//stranger.test/login", false],
  ["/api/files/user_images/eva/1.png", false],
  ["javascript:alert(1)", false],
  ["data:text/html,<form>", false],
])("%s opens inside the app: %s", (address, opens) => {
  expect(ownPage(address, "https://vexilo.test") !== undefined).toBe(opens);
});
