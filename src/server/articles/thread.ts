import { parentPort, Worker } from "node:worker_threads";
import { readDictionary } from "../content/index.ts";
import { type Heard, WorkBeside } from "../turns/index.ts";
import { type Finish, finisher, type Finished, type Unfinished } from "./finisher.ts";

/** The longest text takes half a second. The rest is for the dictionary, on a busy machine. */
const PATIENCE = 20_000;
/** The dictionary needs half of it. */
const MOST_MEMORY = 250;

type Answer = { readonly finished: Finished } | { readonly error: string };

/** Texts are finished in a thread of their own: nobody else waits, and what never ends is ended. */
export const finishBeside = () => new WorkBeside<Unfinished, Finished>(PATIENCE, startThread);

function startThread({ answered, failed, ended }: Heard<Finished>) {
  const own = new URL(import.meta.url);
  // The built server is one file, which finds out that it runs in a thread. In development there are only sources.
  const file = own.pathname.endsWith(".ts") ? new URL("../../../scripts/thread.mjs", own) : own;
  const thread = new Worker(file, {
    workerData: own.pathname,
    resourceLimits: { maxOldGenerationSizeMb: MOST_MEMORY, maxYoungGenerationSizeMb: 8 },
  });
  thread.on("message", (answer: Answer) =>
    "error" in answer ? failed(answer.error) : answered(answer.finished),
  );
  thread.on("error", (error) => ended(String(error)));
  thread.on("exit", () => ended("The thread has ended."));
  thread.unref();
  return {
    tell: (text: Unfinished) => thread.postMessage(text),
    stop: () => void thread.terminate(),
  };
}

/** What the thread does. */
export function work() {
  let finish: Finish | undefined;
  parentPort!.on("message", (text: Unfinished) => {
    void (async () => (finish ??= finisher(readDictionary()))(text))().then(
      (finished) => parentPort!.postMessage({ finished } satisfies Answer),
      (error: unknown) => parentPort!.postMessage({ error: String(error) } satisfies Answer),
    );
  });
}
