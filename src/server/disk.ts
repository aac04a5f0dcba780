import { statfs } from "node:fs/promises";

const GIGABYTE = 1e9;
/** From here on the log warns, while there is time to make room. */
const LITTLE = 5 * GIGABYTE;
/** The last of it is for what people learn: pictures are refused. */
export const KEPT_FOR_PROGRESS = GIGABYTE;

export async function freeSpace(folder: string): Promise<number> {
  const { bavail, bsize } = await statfs(folder);
  return bavail * bsize;
}

export async function warnOfFullDisk(folder: string) {
  const free = await freeSpace(folder);
  if (free > LITTLE) return;
  const left = (free / GIGABYTE).toFixed(1);
  throw new Error(
    `Only ${left} GB are left for ${folder}. Below ${KEPT_FOR_PROGRESS / GIGABYTE} GB people can't add pictures any more.`,
  );
}
