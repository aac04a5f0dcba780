import websocket from "@fastify/websocket";
import type { FastifyInstance, FastifyRequest } from "fastify";
import type { Socket } from "node:net";
import type { WebSocket } from "ws";
import { LARGEST_FRAME, SOCKET_PATH } from "../../cloud/protocol.ts";
import { isOwnSite, placeOf } from "../accounts/index.ts";
import type { PersonOf } from "../person.ts";
import { Connection, type SocketNeeds } from "./connection.ts";
import { Connections } from "./connections.ts";
import { takeTurns } from "./turns.ts";
import { Unread } from "./unread.ts";

const PATIENCE_WITH_GOODBYE = 3000;
/** Proxies and phones drop connections that stay silent. */
const BEAT_EVERY = 30_000;
const LONG = 100_000;
/** A phone that reads more slowly than this piles up connects again and catches up. */
const MOST_WAITING = 16_000_000;

interface SocketRoute extends SocketNeeds {
  readonly personOf: PersonOf;
  readonly publicUrl: string;
}

export async function openSocket(app: FastifyInstance, needs: SocketRoute): Promise<Connections> {
  const connections = new Connections(needs.now);
  const unread = new Unread();
  needs.documents.whenSaved(connections.tell);
  // A character takes up to three bytes.
  await app.register(websocket, { options: { maxPayload: 3 * LARGEST_FRAME } });
  app.get(
    SOCKET_PATH,
    {
      websocket: true,
      // Browsers let every site open a socket here, with our cookie.
      preValidation: async (request, reply) => {
        if (!isOwnSite(request.headers, needs.publicUrl))
          await reply.code(403).send({ error: "permission-denied" });
      },
    },
    (socket, request) => attach(socket, request, needs, connections, unread),
  );
  app.addHook("preClose", async () => connections.endAll());
  return connections;
}

function attach(
  socket: WebSocket,
  request: FastifyRequest,
  needs: SocketRoute,
  connections: Connections,
  unread: Unread,
) {
  const { room } = needs;
  const findPerson = () => needs.personOf(request);
  const person = findPerson();
  // There is none when a test plays the browser.
  const wire = request.raw.socket as Socket | undefined;
  const place = placeOf(request.ip);
  const connection = new Connection(needs, connections, person, {
    place,
    send(message) {
      if (socket.bufferedAmount > MOST_WAITING) return socket.terminate();
      // What is said in one go also leaves in one go.
      if (wire?.writableCorked === 0) {
        wire.cork();
        process.nextTick(() => wire.uncork());
      }
      socket.send(message);
      if (message.length > LONG) unread.add(socket, place);
    },
    close(reason) {
      socket.close(1000, reason);
      // A sleeping phone doesn't answer, and a restart would wait for it.
      setTimeout(() => socket.terminate(), PATIENCE_WITH_GOODBYE).unref();
    },
  });
  let isAlive = true;
  const beat = setInterval(() => {
    if (!isAlive) return socket.terminate();
    isAlive = false;
    socket.ping();
    // Signed out elsewhere, or given another role: the app connects again.
    const still = findPerson();
    if (still?.uid !== person?.uid || still?.role !== person?.role) connection.end("session");
  }, BEAT_EVERY);
  socket.on("pong", () => (isAlive = true));
  const inTurn = takeTurns(socket, { place, uid: connection.uid });
  /** Bytes that have come, up to the end of the last whole frame and since then, and aren't heard yet. */
  let unheard = 0;
  let coming = 0;
  // Before the frame is taken out of it.
  wire?.prependListener("data", ({ length }: Buffer) => {
    if (!room.take(place, length)) return socket.terminate();
    coming += length;
  });
  socket.on("message", (data, isBinary) => {
    isAlive = true;
    if (isBinary) return socket.close(1003);
    const size = coming;
    coming = 0;
    unheard += size;
    inTurn(() => {
      unheard -= size;
      room.giveBack(place, size);
      // oxlint-disable-next-line typescript/no-base-to-string -- ws hands over a Buffer
      connection.hear(data.toString());
    });
  });
  socket.on("close", () => {
    clearInterval(beat);
    room.giveBack(place, unheard + coming);
    unheard = coming = 0;
    connection.closed();
  });
  socket.on("error", () => socket.terminate());
}
