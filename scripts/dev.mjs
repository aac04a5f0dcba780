// Page and server in one process, both reloaded on change.
import { installPackages, runNode } from "./setup.mjs";

installPackages();
runNode("node_modules/vite/bin/vite.js", ...process.argv.slice(2));
