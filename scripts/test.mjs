import "./check.mjs";
import { findBrowser } from "./browser.mjs";
import { buildAll, runNode } from "./setup.mjs";

buildAll();
process.env.CHROMIUM = (await findBrowser()) ?? "";
if (!process.env.CHROMIUM) {
  console.error("No Chromium found: install one, or name it in the variable CHROMIUM.");
  process.exit(1);
}
runNode("node_modules/vitest/vitest.mjs", "run");
runNode("node_modules/@playwright/test/cli.js", "test");
