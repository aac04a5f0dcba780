import { transcode } from "node:buffer";
import type { Socket } from "node:net";
import websocket from "@fastify/websocket";
import type { FastifyInstance, FastifyRequest } from "fastify";
import type { WebSocket } from "ws";
import { LARGEST_FRAME, SOCKET_PATH } from "../../cloud/protocol.ts";
import { MINUTE } from "../../rules/time.ts";
import { isOwnSite } from "../accounts/index.ts";
import { type Memory, type Payer, payerOf, networkOf, takeTurns } from "../limits/index.ts";
import type { PersonOf } from "../person.ts";
import { AppConnection, type SocketNeeds } from "./appConnection.ts";
import { Connections } from "./connections.ts";
import type { Line } from "./wire.ts";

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
/** In bytes, of a ping or pong from a browser. */
const HEAD_OF_A_SIGN = 6;
const SIGNS_OF_LIFE = ["message", "ping", "pong"];
/** In bytes. What follows waits until the phone has read them. */
const MOST_UNREAD = 100_000;

export { Connections } from "./connections.ts";

/** In bytes. Whole texts are longer. */
const LONG = 100_000;
/** What a frame is about, as far as it begins like those of our app. */
const taskOf = (frame: Buffer) =>
  /^\["(write|get|query|listen|names|call)"/.exec(frame.toString("latin1", 0, 10))?.[1] ?? "frame";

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

/** The TCP connection below it. There is none when a test plays the browser. */
type Tcp = Socket | undefined;

function attach(socket: WebSocket, request: FastifyRequest, needs: SocketRoute) {
  const person = needs.personOf(request);
  const tcp = request.raw.socket as Tcp;
  const line = lineThrough(socket, tcp, payerOf(person, networkOf(request.ip)), needs.memory);
  const connection = new AppConnection(needs, needs.connections, person, line);
  const stopBeating = beat(socket, tcp, () => {
    // Signed out elsewhere, or given another role: the app connects again.
    try {
      const still = needs.personOf(request);
      if (still?.uid !== person?.uid || still?.role !== person?.role) connection.end("session");
    } catch (error) {
      // The disk fails. In a timer it would end the server.
      needs.reportError("beat", error);
    }
  });
  const stopListening = readMessages(socket, tcp, line, connection, needs.memory);
  socket.on("close", () => {
    stopBeating();
    stopListening();
    needs.memory.leave(line);
    connection.closed();
  });
  socket.on("error", () => socket.terminate());
}

function lineThrough(socket: WebSocket, tcp: Tcp, payer: Payer, memory: Memory): Line {
  let kept = 0;
  const line: Line = {
    payer,
    get unread() {
      return socket.bufferedAmount + kept;
    },
    leave: () => socket.terminate(),
    keep(length) {
      kept += length;
      if (length > 0) memory.sent(line);
    },
    send(message) {
      // It would count as unread for ever.
      if (socket.readyState !== socket.OPEN) return true;
      // What is said in one go also leaves in one go.
      if (tcp?.writableCorked === 0) {
        tcp.cork();
        process.nextTick(() => tcp.uncork());
      }
      socket.send(message);
      memory.sent(line);
      return !tcp || socket.bufferedAmount < MOST_UNREAD;
    },
    whenRead: (goOn) => void tcp?.once("drain", goOn),
    close(reason) {
      socket.close(1000, reason);
      // A sleeping phone doesn't answer, and a restart would wait for it.
      setTimeout(() => socket.terminate(), PATIENCE_WITH_GOODBYE).unref();
    },
  };
  return line;
}

/** Ends the socket of who is heard no more, and has a look at the others at each beat. Returns what ends that. */
function beat(socket: WebSocket, tcp: Tcp, look: () => void) {
  let isAlive = true;
  const noteLife = () => (isAlive = true);
  for (const kind of SIGNS_OF_LIFE) socket.on(kind, noteLife);
  tcp?.on("data", noteLife);
  const timer = setInterval(() => {
    if (!isAlive) return socket.terminate();
    isAlive = false;
    socket.ping();
    look();
  }, BEAT_EVERY);
  return () => clearInterval(timer);
}

/** Hears whole messages when it is their turn, and ends the socket of who says too much or too slowly. */
function readMessages(socket: WebSocket, tcp: Tcp, line: Line, connection: AppConnection, memory: Memory) {
  let together = 0;
  for (const kind of SIGNS_OF_LIFE)
    socket.on(kind, () => {
      if (++together > MOST_TOGETHER) cutOff(socket);
    });
  /** Bytes of a message that isn't whole yet. */
  let coming = 0;
  let deadline: NodeJS.Timeout | undefined;
  // Before the frame is taken out of it.
  tcp?.prependListener("data", ({ length }: Buffer) => {
    together = 0;
    coming += length;
    const isSmall = coming <= SMALL;
    if (!(isSmall || connection.hasSaidHello) || !memory.take(line, length)) return socket.terminate();
    if (!isSmall) deadline ??= setTimeout(() => socket.terminate(), PATIENCE_WITH_MESSAGE).unref();
  });
  // Signs of life come between messages, and stand in none.
  for (const kind of ["ping", "pong"])
    socket.on(kind, ({ length }: Buffer) => {
      coming -= length + HEAD_OF_A_SIGN;
      memory.giveBack(line, length + HEAD_OF_A_SIGN);
    });
  const inTurn = takeTurns(socket, line);
  socket.on("message", (data, isBinary) => {
    clearTimeout(deadline);
    deadline = undefined;
    if (isBinary) return socket.close(1003);
    const size = coming;
    coming = 0;
    inTurn(taskOf(data as Buffer), () => {
      memory.giveBack(line, size);
      connection.hear(textOf(data as Buffer));
    });
  });
  return () => clearTimeout(deadline);
}

/** What the library reads with. Its types don't tell of it. */
interface FrameReceiver {
  _loop: boolean;
}

/** The library would still read all that came with it, ten thousand empty messages in one go. */
function cutOff(socket: WebSocket & { readonly _receiver?: FrameReceiver }) {
  if (socket._receiver) socket._receiver._loop = false;
  socket.terminate();
}
