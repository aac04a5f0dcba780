import { parentPort, Worker } from "node:worker_threads";
import { readDictionary } from "../content/index.ts";
import { MINUTE } from "../../rules/time.ts";
import { type Heard, WorkBeside } from "../limits/index.ts";
import { languageOf, openWorkshop, type Workshop } from "./workshop.ts";

/** The longest text takes half a second. */
const WORKSHOP_TIMEOUT = 10_000;
/** The dictionary needs half of it. */
const MOST_MEMORY = 250;

/** Who practises needs it again in a minute or two, and wouldn't wait until it is ready. */
const IDLE = 15 * MINUTE;
/** Each may hold a whole text. */
const MOST_WAITING = 200;

type Task = readonly [name: keyof Workshop, argument: unknown];
type Answer = "ready" | { readonly done: unknown } | { readonly error: string };

/** The workshop in a thread of its own: nobody else waits, and what never ends is ended. */
export function workshopBeside(): Workshop & { close(): void } {
  const beside = new WorkBeside<Task, unknown>(startThread, {
    patience: WORKSHOP_TIMEOUT,
    mostWaiting: MOST_WAITING,
    idle: IDLE,
  });
  const ask =
    <Name extends keyof Workshop>(name: Name) =>
    (argument: Parameters<Workshop[Name]>[0]) =>
      beside.ask([name, argument]) as ReturnType<Workshop[Name]>;
  return {
    finish: ask("finish"),
    join: ask("join"),
    translate: ask("translate"),
    judgeOrder: ask("judgeOrder"),
    judgeSentence: ask("judgeSentence"),
    close: () => beside.close(),
  };
}

function startThread({ answered, failed, ended }: Heard<unknown>) {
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
      else answered(answer.done);
    });
  });
  thread.on("error", (error) => ended(String(error)));
  thread.on("exit", () => ended("The thread has ended."));
  thread.unref();
  return {
    ready,
    ask: (task: Task) => thread.postMessage(task),
    stop: () => void thread.terminate(),
  };
}

/** What the thread does. */
export function work() {
  const say = (answer: Answer) => parentPort!.postMessage(answer);
  const workshop = openWorkshop(languageOf(readDictionary()));
  parentPort!.on("message", ([name, argument]: Task) => {
    const run = workshop[name] as (argument: unknown) => Promise<unknown>;
    run(argument).then(
      (done) => say({ done }),
      (error: unknown) => say({ error: String(error) }),
    );
  });
  say("ready");
}
