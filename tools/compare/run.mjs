// Runs a TypeScript file of the version in whose folder this is called, with the packages of today's.

import { resolve } from "node:path";
import { runnerImport } from "vite";

await runnerImport(resolve(process.argv[2]), { configFile: false, logLevel: "error" });
