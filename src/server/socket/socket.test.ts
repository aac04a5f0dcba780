import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { WebSocket } from "ws";
import { SOCKET_PATH } from "../../cloud/protocol.ts";
import { createApp } from "../app.ts";
import { readSettings } from "../serverSettings.ts";

let app: Awaited<ReturnType<typeof createApp>>;
let data: string;

beforeEach(async () => {
  data = mkdtempSync(join(tmpdir(), "vexilo-"));
  app = await createApp(readSettings({ DATA: data, PUBLIC_URL: "https://vexilo.example.org" }));
  await app.ready();
});

afterEach(async () => {
  await app.close();
  rmSync(data, { recursive: true });
});

test("the socket knows the person by the cookie, and closes itself to other sites", async () => {
  const signedUp = await app.inject({ method: "POST", url: "/api/account/startGuest", payload: {} });
  const { uid } = signedUp.json<{ uid: string }>();
  const cookie = String(signedUp.headers["set-cookie"]).split(";")[0]!;

  const foreign = app.injectWS(SOCKET_PATH, { headers: { cookie, origin: "https://evil.example.org" } });
  await expect(foreign).rejects.toThrow("403");

  const socket = await app.injectWS(SOCKET_PATH, {
    headers: { cookie, origin: "https://vexilo.example.org" },
  });
  const answer = new Promise((resolve) => socket.once("message", (text: Buffer) => resolve(String(text))));
  socket.send(JSON.stringify(["hello", "outbox-1", 1, uid]));
  expect(await answer).toMatch(/^\["hello"/);
  socket.terminate();
});

test("no other address opens a socket: nobody would count what it is sent", async () => {
  await expect(app.injectWS("/index.html")).rejects.toThrow("404");
});

async function open() {
  const { port } = app.server.address() as AddressInfo;
  const socket = new WebSocket(`ws://127.0.0.1:${port}${SOCKET_PATH}`);
  socket.on("error", () => {});
  await once(socket, "open");
  return socket;
}

async function hello(socket: WebSocket) {
  socket.send(JSON.stringify(["hello", "outbox-1", 1, null]));
  await once(socket, "message");
}

test("a phone may say hundreds of things in one go, and nobody thousands, or one in as many pieces", async () => {
  await app.listen({ port: 0, host: "127.0.0.1" });
  const phone = await open();
  await hello(phone);
  const answers: string[] = [];
  phone.on("message", (text: Buffer) => answers.push(String(text)));
  for (let n = 0; n < 400; n++) phone.send('["ping"]');
  await expect.poll(() => answers.length).toBe(400);
  for (let n = 0; n < 5000; n++) phone.send("");
  await once(phone, "close");

  const slow = await open();
  await hello(slow);
  for (let n = 0; n < 1000; n++) slow.send("x", { fin: false });
  await once(slow, "close");
});

test("signs of life are no message that grows: a phone that is silent for hours stays connected", async () => {
  await app.listen({ port: 0, host: "127.0.0.1" });
  const phone = await open();
  for (let beats = 0; beats < 30; beats++) {
    phone.ping("x".repeat(100));
    await once(phone, "pong");
  }
  expect(phone.readyState).toBe(WebSocket.OPEN);
  phone.terminate();
});

test("unfinished messages: strangers begin small ones only, and whoever holds most makes way for others", async () => {
  await app.listen({ port: 0, host: "127.0.0.1" });
  const unfinished = (size: number) => ["x".repeat(size), { fin: false }] as const;

  const stranger = await open();
  stranger.send(...unfinished(5000));
  await once(stranger, "close");

  const phone = await open();
  await hello(phone);
  const flood = await Promise.all(Array.from({ length: 16 }, open));
  await Promise.all(flood.map(hello));
  for (const socket of flood) socket.send(...unfinished(2_900_000));
  await Promise.race(flood.map((socket) => once(socket, "close")));
  phone.send('["ping"]');
  expect(String((await once(phone, "message"))[0])).toContain("pong");
  for (const socket of [phone, ...flood]) socket.terminate();
});
