import type { Socket } from "node:net";
import type { FastifyInstance } from "fastify";
import type { PersonOf } from "../person.ts";
import { networkOf } from "./network.ts";
import { isNewcomer } from "./payer.ts";

/** A large school, with some to spare. */
const MOST_OF_A_PLACE = 5000;

/** With HTTPS a request has another socket than its connection, and the same name. */
const nameOf = ({ remoteAddress, remotePort }: Socket) => `${remoteAddress} ${remotePort}`;

/**
 * One machine can't take all connections and leave none for the others: where a network has too many, the one goes that
 * has been at rest for the longest time. A proxy in front sees to that itself.
 */
export function shareConnections(app: FastifyInstance, personOf: PersonOf, most = MOST_OF_A_PLACE) {
  const networks = new Map<string, { readonly open: Map<string, Socket>; readonly resting: Set<string> }>();
  const hereOf = ({ remoteAddress = "" }: Socket) => networks.get(networkOf(remoteAddress));
  app.server.on("connection", (socket: Socket) => {
    const network = networkOf(socket.remoteAddress ?? "");
    if (["127.0.0.1", networkOf("::1")].includes(network)) return;
    const here = networks.get(network) ?? { open: new Map(), resting: new Set() };
    const name = nameOf(socket);
    networks.set(network, here);
    here.open.set(name, socket);
    here.resting.add(name);
    socket.once("close", () => {
      here.resting.delete(name);
      here.open.delete(name);
      if (here.open.size === 0) networks.delete(network);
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
