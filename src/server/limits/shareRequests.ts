import { ReadStream } from "node:fs";
import type { FastifyInstance, FastifyRequest } from "fastify";
import type { PersonOf } from "../person.ts";
import { readInPieces } from "./inPieces.ts";
import type { Memory } from "./memory.ts";
import { networkOf } from "./network.ts";
import { type Payer, payerOf } from "./payer.ts";
import { atOnceOrInTurn, hurry, inTurn, letRest, worked } from "./turns.ts";

/** In bytes. */
const LARGEST_FORM = 100_000;

/**
 * Requests are answered when it is the turn of whoever sends them. Forms are read into the memory, bit by bit as they
 * come. Pictures aren't: they count as what is on its way to the disk.
 */
export function shareRequests(app: FastifyInstance, memory: Memory, personOf: PersonOf) {
  const payers = new WeakMap<FastifyRequest, Payer>();
  app.addHook("onRequest", (request, reply, done) => {
    const { headers, ip } = request;
    const payer = { ...payerOf(personOf(request), networkOf(ip)), task: request.routeOptions.url };
    payers.set(request, payer);
    if (headers["content-length"] === undefined && headers["transfer-encoding"] === undefined) return done();
    const size = Math.min(Number(headers["content-length"] ?? LARGEST_FORM), LARGEST_FORM);
    const holder = { payer, leave: () => void reply.raw.destroy() };
    if (!memory.take(holder, size)) return void reply.code(503).send({ error: "unavailable" });
    reply.raw.once("close", () => memory.leave(holder));
    done();
  });
  const read = app.getDefaultJsonParser("error", "error");
  app.addContentTypeParser("application/json", { parseAs: "string" }, (request, form, done) =>
    inTurn(() => void read(request, form as string, done), payers.get(request)),
  );
  app.addHook("preHandler", (request, _, done) => {
    // Who opens an app is let in at once.
    const wait = request.ws ? atOnceOrInTurn : inTurn;
    wait(() => done(), payers.get(request)!);
  });
  app.addHook("onSend", (_request, _reply, answer, done) => {
    worked();
    done(null, answer instanceof ReadStream ? readInPieces(answer) : answer);
  });
  app.server.on("connection", hurry);
  app.addHook("onReady", async () => letRest(true));
  app.addHook("preClose", async () => letRest(false));
}
