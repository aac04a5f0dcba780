interface Picture {
  readonly type: "jpg" | "png" | "webp";
  readonly width: number;
  readonly height: number;
}

type Size = readonly [width: number, height: number];

const starts = (bytes: Buffer, signature: readonly number[] | string, at = 0) =>
  Buffer.from(signature as string).equals(bytes.subarray(at, at + signature.length));

/**
 * What a file is by its first bytes, whatever it calls itself, and how large it gets when it is shown. Null for all
 * else. Drawings (SVG) are left out: they can carry scripts, and this server's address would vouch for them.
 */
export function readPicture(head: Buffer): Picture | null {
  const found = (type: Picture["type"], size: Size | null) =>
    size && size[0] > 0 && size[1] > 0 ? { type, width: size[0], height: size[1] } : null;
  try {
    if (starts(head, [0xff, 0xd8, 0xff])) return found("jpg", sizeOfJpeg(head));
    if (starts(head, [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]) && starts(head, "IHDR", 12)) {
      return found("png", isStill(head) ? [head.readUInt32BE(16), head.readUInt32BE(20)] : null);
    }
    if (starts(head, "RIFF") && starts(head, "WEBP", 8)) return found("webp", sizeOfWebp(head));
  } catch (error) {
    // It ends too early.
    if (!(error instanceof RangeError)) throw error;
  }
  return null;
}

/** One that moves keeps a phone busy as long as it is in view, and the app sends none. A part before the picture says it. */
function isStill(png: Buffer): boolean {
  for (let at = 8; ; at += 12 + png.readUInt32BE(at)) {
    if (starts(png, "IDAT", at + 4)) return true;
    if (starts(png, "acTL", at + 4)) return false;
  }
}

/** Of the usual kinds of picture. Browsers show no others. */
const BEGINS_PICTURE = [0xc0, 0xc1, 0xc2];
/** Parts of another kind that can stand before it. */
const STANDS_BEFORE = [0xc4, 0xdb, 0xdd, 0xfe];

/**
 * Parts follow each other, each with its length; the one that begins the picture says the size. Browsers also find their
 * way through much that nobody writes by accident, and read another size there: such a picture is refused.
 */
function sizeOfJpeg(bytes: Buffer): Size | null {
  let at = 2;
  while (bytes.readUInt8(at) === 0xff) {
    // It may be written several times.
    while (bytes.readUInt8(at + 1) === 0xff) at++;
    const kind = bytes.readUInt8(at + 1);
    if (BEGINS_PICTURE.includes(kind)) return [bytes.readUInt16BE(at + 7), bytes.readUInt16BE(at + 5)];
    const isOfProgram = kind >= 0xe0 && kind <= 0xef;
    if (!isOfProgram && !STANDS_BEFORE.includes(kind)) return null;
    at += 2 + bytes.readUInt16BE(at + 2);
  }
  return null;
}

function sizeOfWebp(bytes: Buffer): Size | null {
  const fourteenBits = 0x3fff;
  switch (bytes.toString("latin1", 12, 16)) {
    case "VP8 ":
      if (!starts(bytes, [0x9d, 0x01, 0x2a], 23)) return null;
      return [bytes.readUInt16LE(26) & fourteenBits, bytes.readUInt16LE(28) & fourteenBits];
    case "VP8L": {
      if (bytes[20] !== 0x2f) return null;
      const both = bytes.readUInt32LE(21);
      return [(both & fourteenBits) + 1, ((both >>> 14) & fourteenBits) + 1];
    }
    case "VP8X":
      // It moves.
      if (bytes.readUInt8(20) & 2) return null;
      return [bytes.readUIntLE(24, 3) + 1, bytes.readUIntLE(27, 3) + 1];
    default:
      return null;
  }
}

/**
 * A JPEG may be drawn in passes over the whole picture, each a bit sharper. Ten are usual, but each can be as short as
 * twelve bytes: a small file would keep the phone of whoever looks at it busy for minutes.
 */
const MOST_PASSES = 100;
const BEGINS_PASS = Buffer.from([0xff, 0xda]);

/** `jpeg` comes in pieces. Inside of what is drawn these two bytes never stand together. */
export async function hasTooManyPasses(jpeg: AsyncIterable<Buffer>): Promise<boolean> {
  let passes = 0;
  let before = Buffer.alloc(0);
  for await (const piece of jpeg) {
    const bytes = Buffer.concat([before, piece]);
    for (let at = -1; (at = bytes.indexOf(BEGINS_PASS, at + 1)) !== -1;) {
      if (++passes > MOST_PASSES) return true;
    }
    before = bytes.subarray(-1);
  }
  return false;
}
