import type { Server } from "node:net";
import { placeOf } from "./accounts/index.ts";

/** A large school, with some to spare. */
const MOST_OF_A_PLACE = 5000;

/** One machine can't take all connections and leave none for the others. A proxy in front sees to that itself. */
export function shareConnections(server: Pick<Server, "on">) {
  const open = new Map<string, number>();
  server.on("connection", (socket) => {
    const { remoteAddress = "" } = socket;
    const place = placeOf(remoteAddress);
    if (place === "127.0.0.1" || remoteAddress === "::1") return;
    const count = (open.get(place) ?? 0) + 1;
    if (count > MOST_OF_A_PLACE) return socket.destroy();
    open.set(place, count);
    socket.once("close", () => {
      const left = open.get(place)! - 1;
      if (left > 0) open.set(place, left);
      else open.delete(place);
    });
  });
}
