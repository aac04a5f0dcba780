import { parentPort, Worker } from "node:worker_threads";
import { readDictionary } from "../content/index.ts";
import { type Heard, WorkBeside } from "../limits/index.ts";
import { finisher, type Finished, type Unfinished } from "./finisher.ts";

/** The longest text takes half a second. */
const PATIENCE = 10_000;
/** The dictionary needs half of it. */
const MOST_MEMORY = 250;

type Answer = "ready" | { readonly finished: Finished } | { readonly error: string };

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
  const ready = new Promise<void>((resolve) => {
    thread.on("message", (answer: Answer) => {
      if (answer === "ready") resolve();
      else if ("error" in answer) failed(answer.error);
      else answered(answer.finished);
    });
  });
  thread.on("error", (error) => ended(String(error)));
  thread.on("exit", () => ended("The thread has ended."));
  thread.unref();
  return {
    ready,
    ask: (text: Unfinished) => thread.postMessage(text),
    stop: () => void thread.terminate(),
  };
}

/** What the thread does. */
export function work() {
  const say = (answer: Answer) => parentPort!.postMessage(answer);
  const finish = finisher(readDictionary());
  parentPort!.on("message", (text: Unfinished) => {
    finish(text).then(
      (finished) => say({ finished }),
      (error: unknown) => say({ error: String(error) }),
    );
  });
  say("ready");
}
