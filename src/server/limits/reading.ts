import type { IncomingMessage } from "node:http";
import type { Socket } from "node:net";
import type { FastifyInstance } from "fastify";

/** What Node reads the requests of a connection with. Its types don't tell of it. */
interface Parser {
  onIncoming: (request: IncomingMessage, ...others: readonly unknown[]) => number;
}
const NOTHING_FOLLOWS = 2;

/** With HTTPS the next request may be here before Node notes that the answer to the last one has left. */
const MOST_AT_ONCE = 10;

/**
 * Browsers ask one thing after the other on a connection, and say first how long a form or a picture is. Whoever doesn't
 * is cut off: Node has 64 kB of a connection at hand, thousands of requests or of pieces of a form, and would begin them
 * all before it is anybody else's turn. A proxy in front sees to that itself.
 */
export function readCalmly({ server }: FastifyInstance) {
  const open = new WeakMap<Socket, number>();
  const count = (socket: Socket, more: number) => open.set(socket, (open.get(socket) ?? 0) + more);
  const watch = (socket: Socket & { readonly parser?: Parser | null }) => {
    const { parser } = socket;
    if (!parser) return;
    const begin = parser.onIncoming;
    parser.onIncoming = (request, ...others) => {
      const isUsual =
        (open.get(socket) ?? 0) < MOST_AT_ONCE && request.headers["transfer-encoding"] === undefined;
      if (isUsual) return begin(request, ...others);
      socket.destroy();
      return NOTHING_FOLLOWS;
    };
  };
  server.on("connection", watch).on("secureConnection", watch);
  server.on("request", ({ socket }, response) => {
    count(socket, 1);
    response.once("close", () => count(socket, -1));
  });
}
