import type { FastifyInstance } from "fastify";
import type { Server } from "node:net";
import { placeOf } from "./accounts/index.ts";
import { atOnceOrInTurn, type Room } from "./turns/index.ts";

/** A large school, with some to spare. */
const MOST_OF_A_PLACE = 5000;
/** In bytes. */
const LARGEST_FORM = 100_000;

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

/**
 * Forms are read into the memory, bit by bit as they come. Pictures aren't: they count as what is on its way to the
 * disk. Requests are answered when it is the turn of the place that they come from.
 */
export function shareRoom(app: FastifyInstance, room: Room) {
  app.addHook("onRequest", (request, reply, done) => {
    const { headers, routeOptions, ip } = request;
    if (headers["content-length"] === undefined && headers["transfer-encoding"] === undefined) return done();
    const most = Math.min(routeOptions.bodyLimit ?? LARGEST_FORM, LARGEST_FORM);
    const size = Math.min(Number(headers["content-length"] ?? most), most);
    const holder = { place: placeOf(ip), leave: () => void reply.raw.destroy() };
    if (!room.take(holder, size)) return void reply.code(503).send({ error: "unavailable" });
    reply.raw.once("close", () => room.leave(holder));
    done();
  });
  app.addHook("preHandler", (request, _, done) =>
    atOnceOrInTurn(() => done(), { place: placeOf(request.ip), uid: null }),
  );
}
