import { expect, test } from "vitest";
import { anMp3, FRAME } from "../testing/sounds.ts";
import { areAlike, joinPieces, pieceOf } from "./joinedSounds.ts";

const codes = (text: string) => Array.from(text, (letter) => letter.charCodeAt(0));
const bytes = (...parts: (string | Uint8Array)[]) =>
  new Uint8Array(parts.flatMap((part) => (typeof part === "string" ? codes(part) : [...part])));

/** 44,100 samples a second, 128 kbit/s, in two channels. */
const RECORDED = [0xfffb9004, 417] as const;
const withTable = anMp3(1);
withTable.set(codes("Xing"), 13);

test.each([
  ["of the speech program", anMp3(10), 10 * FRAME],
  [
    "with titles and a table around it",
    bytes("ID3\x04\0\0\0\0\x01\x02", "\0".repeat(130), withTable, anMp3(10), "TAG…"),
    10 * FRAME,
  ],
  ["that was cut off", anMp3(10).subarray(0, 1000), 9 * FRAME],
  ["of a person", anMp3(10, ...RECORDED), (10 * 1152 * 1000) / 44_100],
  ["whose bitrate changes", bytes(anMp3(2), anMp3(2, 0xfff350c4, 130)), undefined],
  ["that is no MP3", bytes("RIFF…WAVEfmt "), undefined],
])("a file %s", (_, file, milliseconds) => {
  expect(pieceOf(file)?.milliseconds).toBe(milliseconds);
});

test("joined files are one with a breath between them, in which each moment has its place", async () => {
  const [first, second, recorded] = [anMp3(40), anMp3(20), anMp3(5, ...RECORDED)].map((file) =>
    pieceOf(file)!,
  );
  expect([areAlike(first!, second!), areAlike(first!, recorded!)]).toEqual([true, false]);
  const { file, starts } = joinPieces([first!, second!], 300);
  const joined = pieceOf(new Uint8Array(await file.arrayBuffer()))!;
  expect(joined.frames.length).toBe(file.size);
  expect(starts).toEqual([0, expect.closeTo(joined.milliseconds - 20 * FRAME)]);
  expect(starts[1]! - 40 * FRAME).toBeCloseTo(300, -2);
  // Players find a moment by its share of the bytes.
  const breath = file.size - 60 * 104;
  expect(breath / (starts[1]! - 40 * FRAME)).toBeCloseTo(4, 1);
});
