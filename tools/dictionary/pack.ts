import { brotliCompressSync, constants } from "node:zlib";

export function pack(text: string) {
  return brotliCompressSync(text, {
    params: {
      [constants.BROTLI_PARAM_QUALITY]: 11,
      [constants.BROTLI_PARAM_MODE]: constants.BROTLI_MODE_TEXT,
      [constants.BROTLI_PARAM_LGWIN]: 24,
      [constants.BROTLI_PARAM_SIZE_HINT]: Buffer.byteLength(text),
    },
  });
}

/**
 * Many small texts in one file, each compressed by itself so that the server can hand it out as it is.
 * The first line tells the length of each, in their order.
 */
export function packEach(texts: ReadonlyMap<string, string>) {
  const packed = [...texts].map(([name, text]) => [name, pack(text)] as const);
  const lengths = Object.fromEntries(packed.map(([name, bytes]) => [name, bytes.length]));
  return Buffer.concat([Buffer.from(`${JSON.stringify(lengths)}\n`), ...packed.map(([, bytes]) => bytes)]);
}
