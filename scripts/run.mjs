// Runs a TypeScript tool in Node: node scripts/run.mjs tools/lessons/main.ts [arguments]

import { resolve } from "node:path";
import { installPackages } from "./setup.mjs";

installPackages();
const { runnerImport } = await import("vite");
await runnerImport(resolve(process.argv[2]), { configFile: false, logLevel: "error" });
