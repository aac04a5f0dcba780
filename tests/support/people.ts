import type { Page } from "@playwright/test";
import { WebSocket } from "ws";
import { SOCKET_PATH, type FrameFromServer } from "../../src/cloud/protocol.ts";

/** Makes the page's browser a guest who has answered the first questions; open a page of the app next. */
export async function aGuestAtHome(page: Page, address: string, settings: object = {}) {
  const answer = await page.request.post("/api/account/startGuest", {
    headers: { "content-type": "application/json" },
    data: "null",
  });
  const { uid } = (await answer.json()) as { uid: string };
  const cookie = (await page.context().cookies()).map(({ name, value }) => `${name}=${value}`).join("; ");
  const merge = (path: string, data: object) => ({ do: "merge", path, data, at: Date.now() });
  const answers = {
    hsk: 1,
    onboarding_completed: true,
    birthday: "2001-02-03",
    favorite_categories: ["food"],
  };
  const writes = [
    merge(`users/${uid}`, { name: "Ada", avatar: '<svg xmlns="http://www.w3.org/2000/svg"/>' }),
    merge(`users/${uid}/private/data`, { ...answers, ...settings }),
  ];
  const socket = new WebSocket(address.replace("http", "ws") + SOCKET_PATH, { headers: { cookie } });
  await new Promise<void>((resolve, reject) => {
    const say = (frame: unknown) => socket.send(JSON.stringify(frame));
    socket.on("error", reject);
    socket.on("open", () => say(["hello", `people-${uid}`, 1, uid]));
    socket.on("message", (text: Buffer) => {
      const frame = JSON.parse(String(text)) as FrameFromServer;
      if (frame[0] === "hello") say(["write", 1, writes]);
      else if (frame[0] === "ack" && frame[2] === null) resolve();
      else reject(new Error(`The answers were not taken: ${JSON.stringify(frame)}`));
    });
  });
  socket.close();
  return uid;
}
