import "./check.mjs";
import { findBrowser, hasSafari } from "./browser.mjs";
import { buildAll, runNode } from "./setup.mjs";

buildAll();
process.env.CHROMIUM = (await findBrowser()) ?? "";
if (!process.env.CHROMIUM) {
  console.error("No Chromium found: install one, or name it in the variable CHROMIUM.");
  process.exit(1);
}
// One after the other: beside all other tests, a browser on a small machine doesn't get to its first page in time.
runNode("node_modules/vitest/vitest.mjs", "run", "--project", "unit");
runNode("node_modules/vitest/vitest.mjs", "run", "--project", "component");
if (hasSafari({ mayInstall: true })) process.env.SAFARI = "yes";
runNode("node_modules/@playwright/test/cli.js", "test");
