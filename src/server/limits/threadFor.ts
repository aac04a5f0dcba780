import { Worker } from "node:worker_threads";
import type { SideWorker, WorkerEvents } from "./beside.ts";

/** What src/server/thread.ts can do. */
export type Job = "workshop" | "dictionary";

/** With what a thread starts. `file`: its source, where the server isn't built. */
export interface ThreadStart {
  readonly file: string;
  readonly job: Job;
}

/** What a thread says. */
export type ThreadWord = "ready" | { readonly done: unknown } | { readonly error: string };

/** In megabytes. The dictionary needs half of it. */
const MOST_MEMORY = 250;

/** For `WorkBeside`: a thread of the server that does this job. */
export const threadFor =
  <Task, Answer>(job: Job) =>
  ({ answered, failed, ended }: WorkerEvents<Answer>): SideWorker<Task> => {
    const own = new URL(import.meta.url);
    // The built server is one file, which finds out that it runs in a thread. In development there are only sources.
    const file = own.pathname.endsWith(".ts") ? new URL("../../../scripts/thread.mjs", own) : own;
    const thread = new Worker(file, {
      workerData: { file: new URL("../thread.ts", own).pathname, job } satisfies ThreadStart,
      resourceLimits: { maxOldGenerationSizeMb: MOST_MEMORY, maxYoungGenerationSizeMb: 8 },
    });
    const ready = new Promise<void>((resolve) => {
      thread.on("message", (word: ThreadWord) => {
        if (word === "ready") resolve();
        else if ("error" in word) failed(word.error);
        else answered(word.done as Answer);
      });
    });
    thread.on("error", (error) => ended(String(error)));
    thread.on("exit", () => ended("The thread has ended."));
    thread.unref();
    return {
      ready,
      ask: (task) => thread.postMessage(task),
      stop: () => void thread.terminate(),
    };
  };
