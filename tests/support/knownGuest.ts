import type { BrowserContext } from "@playwright/test";
import { WebSocket } from "ws";
import type { NewWrite } from "../../src/data/cloud/cloud.ts";
import { SOCKET_PATH } from "../../src/cloud/protocol.ts";

/** Signs the browser in as a guest who has answered the first questions, and writes their documents. */
export async function aKnownGuest(
  context: BrowserContext,
  baseURL: string,
  documents: (uid: string) => readonly NewWrite[] = () => [],
) {
  const answer = await context.request.post(`${baseURL}/api/account/startGuest`, { data: {} });
  const { uid } = (await answer.json()) as { uid: string };
  const cookie = (await context.cookies(baseURL)).map(({ name, value }) => `${name}=${value}`).join("; ");
  const settings = {
    onboarding_completed: true,
    birthday: "1990-05-17",
    favorite_categories: ["food"],
    hsk: 2,
  };
  const writes: NewWrite[] = [
    { do: "merge", path: `users/${uid}`, data: { name: "Mei", avatar: "<svg></svg>" } },
    { do: "merge", path: `users/${uid}/private/data`, data: settings },
    ...documents(uid),
  ];
  const socket = new WebSocket(baseURL.replace("http", "ws") + SOCKET_PATH, {
    headers: { cookie },
    origin: baseURL,
  });
  await new Promise<void>((resolve, reject) => {
    socket.on("error", reject);
    socket.on("open", () => {
      socket.send(JSON.stringify(["hello", crypto.randomUUID(), 1, uid]));
      const at = Date.now();
      for (let i = 0; i < writes.length; i += 400) {
        const stamped = writes.slice(i, i + 400).map((write) => ({ ...write, at }));
        socket.send(JSON.stringify(["write", i / 400 + 1, stamped]));
      }
    });
    socket.on("message", (frame: Buffer) => {
      const [kind, number, error] = JSON.parse(String(frame)) as [string, number, string | null];
      if (kind === "ack" && error) reject(new Error(error));
      if (kind === "ack" && number === Math.ceil(writes.length / 400)) resolve();
    });
  });
  socket.close();
  return uid;
}
