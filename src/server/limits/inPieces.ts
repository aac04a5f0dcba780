import type { FastifyReply } from "fastify";
import { Readable } from "node:stream";
import { inTurn } from "./turns.ts";

const PIECE = 64_000;

async function* piecesOf(bytes: Buffer) {
  for (let at = 0; at < bytes.length; at += PIECE) {
    await new Promise<void>((resolve) => inTurn(resolve));
    yield bytes.subarray(at, at + PIECE);
  }
}

/** Something large leaves bit by bit, as fast as it is read: a hundred of them at once would hold up everybody. */
export const sendInPieces = (reply: FastifyReply, bytes: Buffer) =>
  reply.header("content-length", bytes.length).send(Readable.from(piecesOf(bytes), { objectMode: false }));
