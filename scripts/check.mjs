// The quick checks: types and lint. `npm test` runs them first.

import { installPackages, runNode } from "./setup.mjs";

installPackages();
runNode("node_modules/typescript/bin/tsc", "-b");
runNode("node_modules/oxlint/bin/oxlint", "-c", "oxlint.config.mjs", "--type-aware", "--quiet");
