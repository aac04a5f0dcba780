import { redraw } from "../../../controls/index.ts";

/** Wide enough for the largest avatar on a sharp screen. */
const SIDE = 512;

/** The middle of a photo as a small square. */
export const preparePhoto = (file: Blob): Promise<Blob> =>
  redraw(file, ({ width, height }) => {
    const side = Math.min(width, height, SIDE);
    return { width: side, height: side };
  });
