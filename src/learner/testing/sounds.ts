/** The header of a frame as the server's speech program writes them: 576 samples of 22,050 a second, in 104 bytes. */
const HEADER = 0xfff340c4;
export const FRAME = (576 / 22_050) * 1000;

/** An MP3 file of silence. `header` may tell of another kind. */
export function anMp3(frames: number, header = HEADER, length = 104) {
  const bytes = new Uint8Array(frames * length);
  const view = new DataView(bytes.buffer);
  for (let frame = 0; frame < frames; frame++) view.setUint32(frame * length, header);
  return bytes;
}
