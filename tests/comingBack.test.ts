import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";

let folder: string;
beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), "vexilo-"))));
afterEach(() => rmSync(folder, { recursive: true }));

type Step = "runs" | "fails" | "final";

/** In place of the server: does at each start what the plan says next. */
const SERVER = `
  import { appendFileSync, readFileSync } from "node:fs";
  const [file, ...plan] = process.env.PLAN.split(",");
  const step = plan[readFileSync(file, "utf8").split("\\n").length - 1];
  const note = () => appendFileSync(file, process.pid + " " + Date.now() + "\\n");
  if (step === "runs") {
    process.once("disconnect", () => process.exit(0));
    process.send("ready", note);
  } else {
    note();
    if (step === "final") process.send(step);
    process.exit(1);
  }
`;

async function keep(...plan: readonly Step[]) {
  const [starts, server, start] = ["starts", "server.mjs", "start.mjs"].map((name) => join(folder, name)) as [
    string,
    string,
    string,
  ];
  writeFileSync(starts, "");
  writeFileSync(server, SERVER);
  const module = JSON.stringify(resolve("scripts/keepRunning.mjs"));
  writeFileSync(start, `import { keepRunning } from ${module}; keepRunning(${JSON.stringify(server)});`);
  const keeper = spawn(process.execPath, [start], {
    env: { ...process.env, PLAN: [starts, ...plan].join() },
    stdio: "ignore",
  });
  const ended = once(keeper, "exit");
  const started = () => readFileSync(starts, "utf8").split("\n").slice(0, -1);
  const pid = () => Number.parseInt(started().at(-1)!, 10);
  await expect.poll(() => started().length).toBe(1);
  return {
    keeper,
    ended,
    pid,
    count: () => started().length,
    moments: () => started().map((line) => Number(line.split(" ")[1])),
    kill: () => process.kill(pid(), "SIGKILL"),
  };
}

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

test("a server that is killed comes back; where it can't, it is tried less and less often", async () => {
  const { keeper, ended, kill, count, moments } = await keep(
    "runs",
    "runs",
    "fails",
    "fails",
    "runs",
    "runs",
  );
  for (const next of [2, 5]) {
    kill();
    await expect.poll(count).toBe(next);
  }
  const [, , first, second, third] = moments();
  expect(second! - first!).toBeGreaterThan(1900);
  expect(third! - second!).toBeGreaterThan(3900);
  keeper.kill();
  expect(await ended).toEqual([0, null]);
});

test.each<[string, readonly Step[], number]>([
  ["can't start at all", ["fails", "runs"], 1],
  ["finds another one in its place when it comes back", ["runs", "final", "runs"], 2],
])("a server that %s is not tried again", async (_, plan, starts) => {
  const { ended, kill, count } = await keep(...plan);
  if (starts > 1) kill();
  expect(await ended).toEqual([1, null]);
  expect(count()).toBe(starts);
});

test.each(["SIGTERM", "SIGINT", "SIGKILL"] as const)(
  "it ends with whoever keeps it running: %s",
  async (signal) => {
    const { keeper, ended, pid, count } = await keep("runs", "runs");
    keeper.kill(signal);
    await ended;
    await expect.poll(() => isRunning(pid())).toBe(false);
    expect(count()).toBe(1);
  },
);
