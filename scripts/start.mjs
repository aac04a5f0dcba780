import { buildAll, installPackages, installSpeech } from "./setup.mjs";

installPackages();
installSpeech();
buildAll();
await import("../build/server/main.js");
