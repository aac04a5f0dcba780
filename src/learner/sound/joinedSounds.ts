/**
 * Several sounds played as one. MP3 files that are alike need only stand one behind the other: each consists of frames
 * that can be played alone.
 */

import { SECOND } from "../../rules/time.ts";

/** One file, ready to stand between others. */
export interface Piece {
  /** The frames alone, without titles and tables. */
  readonly frames: Uint8Array<ArrayBuffer>;
  readonly format: Format;
  readonly milliseconds: number;
}

interface Format {
  /** The first four bytes of a frame, without what may differ from one to the next. */
  readonly header: number;
  readonly samplesInFrame: number;
  readonly samplesInSecond: number;
  /** On average: frames may be a byte longer, so that the bitrate holds. */
  readonly bytesInFrame: number;
}

/** All but padding, the private bit, and how two channels are packed. */
const CONSTANT_BITS = 0xfffffcc0;
const PADDING = 1 << 9;
const NO_CHECKSUM = 1 << 16;
const BITRATES = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
const LOW_BITRATES = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160];
const SAMPLE_RATES = [44_100, 48_000, 32_000];
/** In the order of their two bits: 2.5, none, 2 and 1. */
const SLOWED_BY = [4, undefined, 2, 1];
const LAYER_3 = 1;

function formatOf(header: number): Format | undefined {
  const slowedBy = SLOWED_BY[(header >>> 19) & 3];
  const isLayer3 = header >>> 21 === 0x7ff && ((header >>> 17) & 3) === LAYER_3;
  const bitrate = (slowedBy === 1 ? BITRATES : LOW_BITRATES)[(header >>> 12) & 15];
  const samplesInSecond = SAMPLE_RATES[(header >>> 10) & 3]! / (slowedBy ?? 1);
  if (!isLayer3 || !slowedBy || !bitrate || !samplesInSecond) return undefined;
  const samplesInFrame = slowedBy === 1 ? 1152 : 576;
  const bytesInFrame = (samplesInFrame * bitrate * 125) / samplesInSecond;
  return { header: (header & CONSTANT_BITS) >>> 0, samplesInFrame, samplesInSecond, bytesInFrame };
}

/** Programs put a table or a title before the first sound; in a longer file it would tell a wrong length. */
const TABLE = /Xing|Info|VBRI/;
const TITLE_HEAD = 10;

function endOfTitle(bytes: Uint8Array) {
  if (String.fromCharCode(...bytes.subarray(0, 3)) !== "ID3") return 0;
  return TITLE_HEAD + bytes.subarray(6, TITLE_HEAD).reduce((length, part) => length * 128 + part, 0);
}

/** undefined: another kind of file, or one whose bitrate changes, in which players don't find a moment by its place. */
export function pieceOf(bytes: Uint8Array<ArrayBuffer>): Piece | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let begin = endOfTitle(bytes);
  let format: Format | undefined;
  let frames = 0;
  let at = begin;
  while (at + 4 <= bytes.length) {
    const header = view.getUint32(at);
    const own = formatOf(header);
    // Some files end with another title.
    if (!own) break;
    const end = at + Math.floor(own.bytesInFrame) + (header & PADDING ? 1 : 0);
    if (end > bytes.length) break;
    if (frames === 0 && TABLE.test(String.fromCharCode(...bytes.subarray(at, at + 48)))) {
      begin = at = end;
      continue;
    }
    format ??= own;
    if (own.header !== format.header) return undefined;
    frames++;
    at = end;
  }
  if (!format) return undefined;
  const milliseconds = (frames * format.samplesInFrame * SECOND) / format.samplesInSecond;
  return { frames: bytes.subarray(begin, at), format, milliseconds };
}

export const areAlike = (one: Piece, other: Piece) => one.format.header === other.format.header;

/** Frames without a sound. Some are a byte longer, as in all files: else the place of a moment would be missed. */
function silence({ header, samplesInFrame, samplesInSecond, bytesInFrame }: Format, milliseconds: number) {
  const count = Math.round((milliseconds * samplesInSecond) / samplesInFrame / SECOND);
  const bytes = new Uint8Array(Math.floor(count * bytesInFrame));
  const view = new DataView(bytes.buffer);
  for (let index = 0; index < count; index++) {
    const at = Math.floor(index * bytesInFrame);
    const isLonger = Math.floor((index + 1) * bytesInFrame) - at > Math.floor(bytesInFrame);
    view.setUint32(at, header | NO_CHECKSUM | (isLonger ? PADDING : 0));
  }
  return { bytes, milliseconds: (count * samplesInFrame * SECOND) / samplesInSecond };
}

/** Pieces that are alike, with a breath between them, and when each begins, in milliseconds. */
export function joinPieces(pieces: readonly Piece[], breath: number) {
  const pause = silence(pieces[0]!.format, breath);
  const starts: number[] = [];
  let end = 0;
  for (const { milliseconds } of pieces) {
    starts.push(end);
    end += milliseconds + pause.milliseconds;
  }
  const parts = pieces.flatMap(({ frames }, index) => (index === 0 ? [frames] : [pause.bytes, frames]));
  return { file: new Blob(parts, { type: "audio/mpeg" }), starts };
}
