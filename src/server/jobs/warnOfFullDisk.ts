import { freeSpace, KEPT_FOR_PROGRESS } from "../limits/index.ts";

const GIGABYTE = 1e9;
/** From here on the log warns, while there is time to make room. */
const LITTLE = 5 * GIGABYTE;

export async function warnOfFullDisk(folder: string) {
  const free = await freeSpace(folder);
  if (free > LITTLE) return;
  const left = (free / GIGABYTE).toFixed(1);
  throw new Error(
    `Only ${left} GB are left for ${folder}. Below ${KEPT_FOR_PROGRESS / GIGABYTE} GB people can't add pictures any more.`,
  );
}
