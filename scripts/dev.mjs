// Page and server in one process, both reloaded on change.

import { installPackages, installSpeech, runNode } from "./setup.mjs";

installPackages();
installSpeech();
runNode("node_modules/vite/bin/vite.js", ...process.argv.slice(2));
