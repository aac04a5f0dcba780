// All tests, or some: `npm test tests/icons.spec.ts`.

import "./check.mjs";
import { findBrowser, hasSafari } from "./browser.mjs";
import { buildAll, runNode } from "./setup.mjs";

buildAll();
process.env.CHROMIUM = (await findBrowser()) ?? "";
if (!process.env.CHROMIUM) {
  console.error("No Chromium found: install one, or name it in the variable CHROMIUM.");
  process.exit(1);
}

const asked = process.argv.slice(2);
function test(ending, ...command) {
  const files = asked.filter((file) => file.endsWith(ending));
  if (asked.length === 0 || files.length > 0) runNode(...command, ...files);
}
// One after the other: beside all other tests, a browser on a small machine doesn't get to its first page in time.
test(".test.ts", "node_modules/vitest/vitest.mjs", "run", "--project", "unit");
test(".test.tsx", "node_modules/vitest/vitest.mjs", "run", "--project", "component");
if (asked.length === 0 && hasSafari({ mayInstall: true })) process.env.SAFARI = "yes";
test(".spec.ts", "node_modules/@playwright/test/cli.js", "test");
