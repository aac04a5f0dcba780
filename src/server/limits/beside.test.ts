import { Worker } from "node:worker_threads";
import { expect, test } from "vitest";
import { type WorkerEvents, WorkBeside } from "./index.ts";

/** Runs what it is told. */
const CODE = `require("node:worker_threads").parentPort.on("message", (code) =>
  require("node:worker_threads").parentPort.postMessage(eval(code)))`;

const start = ({ answered, ended }: WorkerEvents<unknown>) => {
  const thread = new Worker(CODE, { eval: true, resourceLimits: { maxOldGenerationSizeMb: 16 } });
  thread.on("message", answered).on("error", (error) => ended(String(error)));
  return { ask: (code: string) => thread.postMessage(code), stop: () => void thread.terminate() };
};

test("what never ends or takes all memory is ended, and the next one comes", async () => {
  const work = new WorkBeside<string, unknown>(start, { patience: 5000 });
  const asked = [
    "1 + 1",
    "for (;;);",
    "2 + 2",
    "const all = []; for (;;) all.push(Array(1e5).fill(0))",
    "3 + 3",
  ];
  const answers = await Promise.allSettled(asked.map((code) => work.ask(code)));
  expect(
    answers.map((answer) => (answer.status === "fulfilled" ? answer.value : String(answer.reason))),
  ).toEqual([2, "Error: It took too long.", 4, expect.stringContaining("memory"), 6]);
  const last = work.ask("for (;;);");
  work.close();
  await expect(last).rejects.toMatchObject({ code: "unavailable" });
});
