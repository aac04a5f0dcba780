import websocket from "@fastify/websocket";
import type { FastifyInstance, FastifyRequest } from "fastify";
import { transcode } from "node:buffer";
import type { Socket } from "node:net";
import type { WebSocket } from "ws";
import { LARGEST_FRAME, SOCKET_PATH } from "../../cloud/protocol.ts";
import { MINUTE } from "../../rules/time.ts";
import { isOwnSite } from "../accounts/index.ts";
import { type Memory, payerOf, placeOf, takeTurns } from "../limits/index.ts";
import type { PersonOf } from "../person.ts";
import { Connection, type SocketNeeds } from "./appConnection.ts";
import { Connections } from "./connections.ts";

const PATIENCE_WITH_GOODBYE = 3000;
/** The largest message comes through on the slowest line that the app takes for one. */
const PATIENCE_WITH_MESSAGE = 4 * MINUTE;
/** In bytes, with what is around it. Strangers may say no more, and nobody takes long for it. */
const SMALL = 2000;
/** Browsers send a long message in pieces, each of some kilobytes. */
const MOST_PIECES = 500;
/** Messages that come in one go, of 64 kB at most. A phone that comes out of a tunnel says some hundred. */
const MOST_TOGETHER = 1000;
/** Proxies and phones drop connections that stay silent. */
const BEAT_EVERY = 30_000;
/** A phone that reads more slowly than this piles up connects again and catches up. */
const MOST_WAITING = 16_000_000;

export { Connections } from "./connections.ts";

/** In bytes. Whole texts are longer. */
const LONG = 100_000;
/** A megabyte of Chinese takes many milliseconds in one step, and half of them in two. */
const textOf = (bytes: Buffer) =>
  bytes.length > LONG ? transcode(bytes, "utf8", "ucs2").toString("ucs2") : bytes.toString();

interface SocketRoute extends SocketNeeds {
  readonly connections: Connections;
  readonly memory: Memory;
  readonly personOf: PersonOf;
  readonly publicUrl: string;
}

export async function openSocket(app: FastifyInstance, needs: SocketRoute) {
  const { connections } = needs;
  needs.documents.whenSaved(connections.passOn);
  // A character takes up to three bytes.
  const options = { maxPayload: 3 * LARGEST_FRAME, maxFragments: MOST_PIECES };
  await app.register(websocket, { options });
  // The library opens a socket at every address, and nobody would count what it is sent there.
  app.addHook("onRequest", async (request, reply) => {
    if (request.ws && request.routeOptions.url !== SOCKET_PATH)
      await reply.code(404).send({ error: "not-found" });
  });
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
    (socket, request) => attach(socket, request, needs),
  );
  app.addHook("preClose", async () => connections.endAll());
}

/** What the library reads with. Its types don't tell of it. */
interface Reader {
  _loop: boolean;
}

/** The library would still read all that came with it, ten thousand empty messages in one go. */
function cutOff(socket: WebSocket & { readonly _receiver?: Reader }) {
  if (socket._receiver) socket._receiver._loop = false;
  socket.terminate();
}

function attach(socket: WebSocket, request: FastifyRequest, needs: SocketRoute) {
  const { connections, memory } = needs;
  const findPerson = () => needs.personOf(request);
  const person = findPerson();
  // There is none when a test plays the browser.
  const wire = request.raw.socket as Socket | undefined;
  const payer = payerOf(person, placeOf(request.ip));
  const phone = {
    payer,
    get unread() {
      return socket.bufferedAmount;
    },
    leave: () => socket.terminate(),
    send(message: string | Buffer) {
      if (socket.bufferedAmount > MOST_WAITING) return socket.terminate();
      // What is said in one go also leaves in one go.
      if (wire?.writableCorked === 0) {
        wire.cork();
        process.nextTick(() => wire.uncork());
      }
      socket.send(message);
      memory.sent(phone);
    },
    close(reason: string) {
      socket.close(1000, reason);
      // A sleeping phone doesn't answer, and a restart would wait for it.
      setTimeout(() => socket.terminate(), PATIENCE_WITH_GOODBYE).unref();
    },
  };
  const connection = new Connection(needs, connections, person, phone);
  let isAlive = true;
  const beat = setInterval(() => {
    if (!isAlive) return socket.terminate();
    isAlive = false;
    socket.ping();
    // Signed out elsewhere, or given another role: the app connects again.
    try {
      const still = findPerson();
      if (still?.uid !== person?.uid || still?.role !== person?.role) connection.end("session");
    } catch (error) {
      // The disk fails. In a timer it would end the server.
      needs.reportError("beat", error);
    }
  }, BEAT_EVERY);
  let together = 0;
  for (const kind of ["message", "ping", "pong"]) {
    socket.on(kind, () => {
      isAlive = true;
      if (++together > MOST_TOGETHER) cutOff(socket);
    });
  }
  const inTurn = takeTurns(socket, payer);
  /** Bytes of a message that isn't whole yet. */
  let coming = 0;
  let deadline: NodeJS.Timeout | undefined;
  // Before the frame is taken out of it.
  wire?.prependListener("data", ({ length }: Buffer) => {
    isAlive = true;
    together = 0;
    coming += length;
    const isSmall = coming <= SMALL;
    if (!(isSmall || connection.hasSaidHello) || !memory.take(phone, length)) return socket.terminate();
    if (!isSmall) deadline ??= setTimeout(() => socket.terminate(), PATIENCE_WITH_MESSAGE).unref();
  });
  socket.on("message", (data, isBinary) => {
    clearTimeout(deadline);
    deadline = undefined;
    if (isBinary) return socket.close(1003);
    const size = coming;
    coming = 0;
    inTurn(() => {
      memory.giveBack(phone, size);
      connection.hear(textOf(data as Buffer));
    });
  });
  socket.on("close", () => {
    clearInterval(beat);
    clearTimeout(deadline);
    memory.leave(phone);
    connection.closed();
  });
  socket.on("error", () => socket.terminate());
}
