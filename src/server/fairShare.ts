import type { FastifyInstance } from "fastify";
import type { Socket } from "node:net";
import { placeOf } from "./accounts/index.ts";
import { isNewcomer, type PersonOf } from "./person.ts";
import { atOnceOrInTurn, type Room } from "./turns/index.ts";

/** A large school, with some to spare. */
const MOST_OF_A_PLACE = 5000;
/** In bytes. */
const LARGEST_FORM = 100_000;

/** With HTTPS a request has another socket than its connection, and the same name. */
const nameOf = ({ remoteAddress, remotePort }: Socket) => `${remoteAddress} ${remotePort}`;

/**
 * One machine can't take all connections and leave none for the others: where a place has too many, the one goes that
 * has been at rest for the longest time. A proxy in front sees to that itself.
 */
export function shareConnections(app: FastifyInstance, personOf: PersonOf, most = MOST_OF_A_PLACE) {
  const places = new Map<string, { readonly open: Map<string, Socket>; readonly resting: Set<string> }>();
  const hereOf = ({ remoteAddress = "" }: Socket) => places.get(placeOf(remoteAddress));
  app.server.on("connection", (socket: Socket) => {
    const place = placeOf(socket.remoteAddress ?? "");
    if (["127.0.0.1", placeOf("::1")].includes(place)) return;
    const here = places.get(place) ?? { open: new Map(), resting: new Set() };
    const name = nameOf(socket);
    places.set(place, here);
    here.open.set(name, socket);
    here.resting.add(name);
    socket.once("close", () => {
      here.resting.delete(name);
      here.open.delete(name);
      if (here.open.size === 0) places.delete(place);
    });
    if (here.open.size <= most) return;
    const [longest = name] = here.resting;
    here.resting.delete(longest);
    here.open.get(longest)!.destroy();
  });
  // Only whole requests count: whoever sends a bit of one rests. Open apps of strangers and guests do as well, since
  // anybody can open thousands, and an app that is cut off comes back.
  app.addHook("preHandler", async (request) => {
    const { socket } = request.raw;
    const person = request.ws ? personOf(request) : null;
    if (!request.ws || (person && !isNewcomer(person))) hereOf(socket)?.resting.delete(nameOf(socket));
  });
  app.addHook("onResponse", async ({ raw: { socket } }) => {
    const here = hereOf(socket);
    if (here?.open.has(nameOf(socket))) here.resting.add(nameOf(socket));
  });
}

/**
 * Forms are read into the memory, bit by bit as they come. Pictures aren't: they count as what is on its way to the
 * disk. Requests are answered when it is the turn of whoever sends them.
 */
export function shareRoom(app: FastifyInstance, room: Room, personOf: PersonOf) {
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
    atOnceOrInTurn(() => done(), { place: placeOf(request.ip), uid: personOf(request)?.uid ?? null }),
  );
}
