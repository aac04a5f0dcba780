import { createCipheriv, randomBytes } from "node:crypto";
import { readFileSync, writeFileSync } from "node:fs";
import { readFile } from "node:fs/promises";
import type { FastifyInstance } from "fastify";
import { DRAWINGS_ADDRESS } from "../cloud/functions.ts";
import { sendInPieces } from "./limits/index.ts";

/** Made once and kept, unless a setting names one. */
export function drawingsKey(file: string, setting: string | undefined): Buffer {
  if (setting) return Buffer.from(setting, "hex");
  try {
    return readFileSync(file);
  } catch {
    const key = randomBytes(32);
    writeFileSync(file, key, { mode: 0o600 });
    return key;
  }
}

/**
 * Hands out the drawings from which administrators choose pictures for words, sealed: only they get the key. The
 * first 16 bytes are not used, the next 16 begin the cipher. They are sealed once for all.
 */
export function addDrawings(app: FastifyInstance, key: Buffer) {
  let sealed: Promise<Buffer> | undefined;
  app.get(DRAWINGS_ADDRESS, async (_, reply) => {
    sealed ??= sealDrawings(key);
    return sendInPieces(reply.type("application/octet-stream"), await sealed);
  });
}

async function sealDrawings(key: Buffer): Promise<Buffer> {
  const start = randomBytes(32);
  const cipher = createCipheriv("aes-256-cbc", key, start.subarray(16));
  return Buffer.concat([start, cipher.update(await readFile("data/drawings.gz")), cipher.final()]);
}
