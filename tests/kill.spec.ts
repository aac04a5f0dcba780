import { execFileSync, spawn } from "node:child_process";
import { on, once } from "node:events";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { expect, test } from "@playwright/test";
import { WebSocket } from "ws";
import type { FrameFromServer } from "../src/cloud/protocol.ts";

const port = Number(process.env.TEST_PORT ?? 8093) + 50;
const UNDER_WAY = 20;

/** As `npm start` does it: when the server is killed, the next one comes by itself. */
function keepServer(folder: string) {
  const start = join(folder, "start.mjs");
  const module = JSON.stringify(resolve("scripts/keepRunning.mjs"));
  writeFileSync(start, `import { keepRunning } from ${module}; keepRunning("build/server/main.js");`);
  const keeper = spawn(process.execPath, [start], {
    env: { ...process.env, PORT: String(port), DATA: join(folder, "data") },
    stdio: ["ignore", "pipe", "inherit"],
  });
  const isReady = async () => {
    for await (const [text] of on(keeper.stdout, "data")) if (String(text).includes("ready")) return;
  };
  const kill = () => process.kill(Number(execFileSync("pgrep", ["-P", String(keeper.pid)])), "SIGKILL");
  return { keeper, isReady, kill };
}

test("a server killed while it writes comes back, has lost nothing that it acknowledged, and counted nothing twice", async () => {
  const folder = mkdtempSync(join(tmpdir(), "vexilo-kill-"));
  const { keeper, isReady, kill } = keepServer(folder);
  await isReady();
  const signedIn = await fetch(`http://127.0.0.1:${port}/api/account/startGuest`, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: "null",
  });
  const { uid } = (await signedIn.json()) as { uid: string };
  const cookie = signedIn.headers.get("set-cookie")!.split(";")[0]!;
  const path = `learning_chars/${uid} | 好`;
  /** The outbox: all writes up to this number were answered. */
  let answered = 0;

  /** Raises the counter until write `last`, or until the connection breaks. Resolves to the counter. */
  const deliver = (last: number, whenAnswered: (number: number) => void = () => {}) =>
    new Promise<unknown>((resolve) => {
      const socket = new WebSocket(`ws://127.0.0.1:${port}/api/socket`, { headers: { cookie } });
      const say = (...frame: unknown[]) => socket.send(JSON.stringify(frame));
      let next = 0;
      const write = () => {
        if (next > last) return;
        say("write", next++, [
          { do: "merge", path, changes: [[["timesCorrect"], "inc", 1]], at: Date.now() },
        ]);
      };
      const hear = (frame: FrameFromServer) => {
        if (frame[0] === "hello") {
          expect(frame[3]).toBeGreaterThanOrEqual(answered);
          answered = frame[3];
          next = answered + 1;
          for (let i = 0; i < UNDER_WAY; i++) write();
        } else if (frame[0] === "ack") {
          expect(frame).toEqual(["ack", ++answered, null]);
          whenAnswered(answered);
          write();
          if (answered === last) say("get", 1, path);
        } else if (frame[0] === "doc") {
          resolve(frame[2]?.timesCorrect);
          socket.close();
        }
      };
      socket.on("open", () => say("hello", "outbox-kill", answered + 1, uid));
      socket.on("message", (text: Buffer) => hear(JSON.parse(String(text)) as FrameFromServer));
      socket.on("error", () => {});
      socket.on("close", () => resolve(null));
    });

  for (const writes of [100, 333, 555, 777]) {
    const deadline = answered + writes;
    const isBack = isReady();
    await deliver(Infinity, (number) => number === deadline && kill());
    await isBack;
  }
  const last = answered + 500;
  expect(await deliver(last)).toBe(last);

  const ended = once(keeper, "exit");
  keeper.kill();
  expect(await ended).toEqual([0, null]);
  await expect(fetch(`http://127.0.0.1:${port}`)).rejects.toThrow("fetch failed");
  rmSync(folder, { recursive: true, force: true });
});
