import { buildAll, installPackages } from "./setup.mjs";

installPackages();
buildAll();
await import("../build/server/main.js");
