import { parentPort, workerData } from "node:worker_threads";
import { languageOf, openWorkshop } from "./articles/workshop.ts";
import { answersOf, readDictionary } from "./content/index.ts";
import type { Job, ThreadStart, ThreadWord } from "./limits/index.ts";

type Task = readonly [name: string, argument: unknown];

/** What threads of the server do, each beside it: main.ts and scripts/thread.mjs begin here. */
const JOBS: Readonly<Record<Job, () => object>> = {
  workshop: () => openWorkshop(languageOf(readDictionary())),
  dictionary: () => answersOf(readDictionary()),
};

export function work() {
  const say = (word: ThreadWord) => parentPort!.postMessage(word);
  const able = JOBS[(workerData as ThreadStart).job]() as Record<string, (argument: unknown) => unknown>;
  const answer = async ([name, argument]: Task) => {
    try {
      say({ done: await able[name]!(argument) });
    } catch (error) {
      say({ error: String(error) });
    }
  };
  parentPort!.on("message", (task: Task) => void answer(task));
  say("ready");
}
