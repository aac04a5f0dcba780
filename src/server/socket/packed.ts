import { deflateRawSync } from "node:zlib";

/** In characters. What is shorter fits into a few packets as it is. */
export const WORTH_PACKING = 4000;
/** In bytes. Each part that comes tells the phone that the line works. */
const PART = 20_000;
const END = Buffer.alloc(0);

/**
 * A long frame as the messages that bring it. Compressing the socket itself would take memory for each of thousands of
 * phones, and let a short message of a stranger grow to a thousand times its size here.
 */
export function packed(frame: string): Buffer[] {
  const all = deflateRawSync(frame);
  const parts = Array.from({ length: Math.ceil(all.length / PART) }, (_, n) =>
    all.subarray(n * PART, (n + 1) * PART),
  );
  return [...parts, END];
}
