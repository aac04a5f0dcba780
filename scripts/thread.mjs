// A thread of the server that runs from its source, for development and tests.

import { workerData } from "node:worker_threads";
import { runnerImport } from "vite";

const { module } = await runnerImport(workerData.file, { configFile: false, logLevel: "error" });
module.work();
