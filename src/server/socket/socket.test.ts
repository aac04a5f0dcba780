import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { SOCKET_PATH } from "../../cloud/protocol.ts";
import { createApp } from "../app.ts";
import { readSettings } from "../settings.ts";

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
