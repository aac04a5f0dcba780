import type { FastifyInstance } from "fastify";
import { statfs } from "node:fs/promises";
import { HOUR } from "../content/time.ts";

const GIGABYTE = 1e9;
/** From here on the log warns, while there is time to make room. */
const LITTLE = 5 * GIGABYTE;
/** The last of it is for what people learn: pictures are refused. */
export const KEPT_FOR_PROGRESS = GIGABYTE;
const LOOK_EVERY = HOUR;

export async function freeSpace(folder: string): Promise<number> {
  const { bavail, bsize } = await statfs(folder);
  return bavail * bsize;
}

/** Tells in the log when the disk fills up. */
export function watchDisk(
  app: FastifyInstance,
  folder: string,
  reportError: (tag: string, error: unknown) => void,
) {
  const look = async () => {
    const free = await freeSpace(folder);
    if (free > LITTLE) return;
    const left = (free / GIGABYTE).toFixed(1);
    throw new Error(`Only ${left} GB are left for ${folder}. Below 1 GB people can't add pictures any more.`);
  };
  const lookAndTell = () => void look().catch((error: unknown) => reportError("disk", error));
  const timer = setInterval(lookAndTell, LOOK_EVERY).unref();
  app.addHook("onClose", async () => clearInterval(timer));
  lookAndTell();
}
