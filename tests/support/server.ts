/** The real server in the test's own process, and networks that break when a test wants it. */

import { cpSync, mkdtempSync, readFileSync, rmSync } from "node:fs";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, vi } from "vitest";
import { WebSocket as NodeSocket } from "ws";
import { SOCKET_PATH } from "../../src/cloud/protocol.ts";
import type { CloudClient } from "../../src/learner/cloud/cloudClient.ts";
import { createApp } from "../../src/server/app.ts";
import { Documents, openDatabase } from "../../src/server/documents/index.ts";
import { readSettings } from "../../src/server/serverSettings.ts";
import type { Claims } from "../../src/storage/claims.ts";

const origin = "http://vexilo.test";

let server: Awaited<ReturnType<typeof createApp>>;
const stores = vi.spyOn(Documents.prototype, "whenSaved");
/** What the running server keeps. */
export const documentsOfServer = () => stores.mock.contexts.at(-1) as Documents;
/** Deletes documents: only the server does that. */
export const deleteOnServer = (...paths: string[]) =>
  documentsOfServer().put(...paths.map((path) => ({ do: "delete", path }) as const));
/** With the log that lies beside it. */
export const readDatabaseFiles = () =>
  ["", "-wal"].map((ending) => readFileSync(join(folder, `vexilo.db${ending}`), "latin1")).join("");
export const databaseOfServer = () => openDatabase(join(folder, "vexilo.db"));
let folder: string;
const copies: string[] = [];
let port = 0;

async function startServer() {
  server = await createApp(readSettings({ DATA: folder, PUBLIC_URL: origin }));
  await server.listen({ port, host: "127.0.0.1" });
  port = (server.server.address() as AddressInfo).port;
}

export async function restartServer() {
  await server.close();
  await startServer();
}

/** As a snapshot of the whole machine does, in the middle of its work. Returns the way back to it. */
export function copyServer() {
  const copy = mkdtempSync(join(tmpdir(), "vexilo-copy-"));
  copies.push(copy);
  cpSync(folder, copy, { recursive: true });
  return async () => {
    await server.close();
    rmSync(folder, { recursive: true });
    cpSync(copy, folder, { recursive: true });
    await startServer();
  };
}

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), "vexilo-"));
  port = 0;
  await startServer();
});

afterEach(async () => {
  await server.close();
  for (const one of [folder, ...copies.splice(0)]) rmSync(one, { recursive: true });
});

/** An account call as a browser makes it. The cookie is the new one, if the server set one. */
export async function callServer(name: string, argument: unknown, cookie: string) {
  const answer = await server.inject({
    method: "POST",
    url: `/api/account/${name}`,
    headers: { cookie, origin, "content-type": "application/json" },
    payload: JSON.stringify(argument),
  });
  const set = answer.headers["set-cookie"];
  return { answer: answer.json<unknown>(), cookie: set ? String(set).split(";")[0]! : cookie };
}

/** Presses the button behind the link of a mail, in the browser of whoever is signed in there. */
export const followMail = (link: string, cookie: string) =>
  server.inject({ method: "POST", url: new URL(link).pathname, headers: { cookie, origin } });

export async function aGuest() {
  const { answer, cookie } = await callServer("startGuest", null, "");
  return { uid: (answer as { uid: string }).uid, cookie };
}

/** A line to the server, or to nowhere. */
export const openSocket = (cookie: string, isConnected = true) =>
  new NodeSocket(`ws://127.0.0.1:${isConnected ? port : 1}${SOCKET_PATH}`, { headers: { cookie }, origin });

export function aNetwork(cookie: () => string) {
  const sockets = new Set<NodeSocket>();
  /** `lost`: a line that looks connected, and swallows what the phone says or what it is answered. */
  const state: {
    connected: boolean;
    lost?: "questions" | "answers";
    /** Hears what the phone says before it goes out. */
    heard?: (said: readonly unknown[]) => void;
  } = { connected: true };
  const said: (readonly unknown[])[] = [];
  const cut = () => sockets.forEach((socket) => socket.terminate());
  return {
    state,
    /** What the phone has said, whether it arrived or not. */
    said,
    cut,
    connect: () => {
      const socket = openSocket(cookie(), state.connected);
      sockets.add(socket);
      const { send, emit } = socket;
      socket.send = (text: string) => {
        said.push(JSON.parse(text) as readonly unknown[]);
        state.heard?.(said.at(-1)!);
        if (state.lost !== "questions") send.call(socket, text, {});
      };
      socket.emit = (event: string, ...given: unknown[]) =>
        (event === "message" && state.lost !== undefined) || emit.call(socket, event, ...given);
      return socket as unknown as WebSocket;
    },
    goOffline: () => {
      state.connected = false;
      cut();
    },
    goOnline: (...tabs: CloudClient[]) => {
      state.connected = true;
      for (const tab of tabs) tab.hurry();
    },
  };
}

/** The claims of one tab; all tabs of a phone share the set. */
export function claimsOf(claimed: Set<string>): Claims {
  const mine: string[] = [];
  return {
    claim: async (name) => {
      if (claimed.has(name)) return false;
      claimed.add(name);
      mine.push(name);
      return true;
    },
    releaseAll: () => mine.forEach((name) => claimed.delete(name)),
  };
}

export const eventually = (check: () => void | Promise<void>) =>
  vi.waitFor(check, { timeout: 60_000, interval: 10 });
