import { keepRunning } from "./keepRunning.mjs";
import { buildAll, installPackages, installSpeech } from "./setup.mjs";

installPackages();
installSpeech();
buildAll();
keepRunning("build/server/main.js");
