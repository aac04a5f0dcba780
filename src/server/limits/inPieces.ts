import type { ReadStream } from "node:fs";
import { pipeline, Readable, Transform } from "node:stream";
import type { FastifyReply } from "fastify";
import { whoPays } from "./payer.ts";
import { inTurn } from "./turns.ts";

const PIECE = 64_000;

function piecesOf(bytes: Buffer) {
  const payer = whoPays();
  let at = 0;
  return new Readable({
    read() {
      inTurn(() => {
        if (this.destroyed) return;
        this.push(at < bytes.length ? bytes.subarray(at, (at += PIECE)) : null);
      }, payer);
    },
  });
}

/** Something large leaves bit by bit, as fast as it is read: a hundred of them at once would hold up everybody. */
export const sendInPieces = (reply: FastifyReply, bytes: Buffer) =>
  reply.header("content-length", bytes.length).send(piecesOf(bytes));

/** The same for a file on the disk, such as a photo. */
export function readInPieces(file: ReadStream): Readable {
  const payer = whoPays();
  const pieces = new Transform({
    transform: (piece, _, done) => inTurn(() => done(null, piece), payer),
  });
  // Whoever sends it hears of a failure.
  return pipeline(file, pieces, () => {});
}
