import { PHOTO_SIDE } from "../../../cloud/uploads.ts";
import { redraw } from "../../../controls/index.ts";

/** The middle of a photo as a small square. */
export const preparePhoto = (file: Blob): Promise<Blob> =>
  redraw(file, ({ width, height }) => {
    const side = Math.min(width, height, PHOTO_SIDE);
    return { width: side, height: side };
  });
