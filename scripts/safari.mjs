// The main road through the app in the engine of Safari.

import { hasSafari } from "./browser.mjs";
import { buildAll, installPackages, runNode } from "./setup.mjs";

if (hasSafari()) {
  installPackages();
  buildAll();
  process.env.SAFARI = "yes";
  runNode("node_modules/@playwright/test/cli.js", "test", "tests/safari");
}
