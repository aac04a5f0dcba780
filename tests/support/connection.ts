import type { Page, WebSocketRoute } from "@playwright/test";
import { SOCKET_PATH } from "../../src/cloud/protocol.ts";

/** The phone's line to the server, which can die while it looks connected. Call it before the app opens. */
export async function aConnection(page: Page) {
  const sockets = new Set<WebSocketRoute>();
  let isDead = false;
  await page.routeWebSocket(`**${SOCKET_PATH}`, (phone) => {
    const server = phone.connectToServer();
    sockets.add(phone);
    phone.onMessage((said) => isDead || server.send(said));
    server.onMessage((said) => isDead || phone.send(said));
  });
  return {
    die: () => void (isDead = true),
    /** The phone notices that its old socket was dead, and opens another one. */
    async comeBack() {
      isDead = false;
      for (const socket of sockets) await socket.close();
      sockets.clear();
    },
  };
}
