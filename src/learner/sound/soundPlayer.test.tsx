import { expect, test } from "vitest";
import { SoundPlayer } from "./soundPlayer.ts";

const synthesised = { file: new Blob(["no sound"]), synthesised: true };

test.each([
  ["a sentence that nobody has recorded", synthesised, false, ["行"]],
  ["a reading", synthesised, true, []],
  ["a reading without a file", undefined, true, ["行"]],
])("the phone's voice and %s", async (_, file, isReading, expected) => {
  const said: string[] = [];
  const voice = { speak: async (words: readonly string[]) => said.push(...words) > 0, stop() {} };
  const player = new SoundPlayer({ load: async () => file }, () => voice);
  await player.play({ path: "cn_audio_words/行_hang2_F.mp3", words: ["行"], isReading });
  expect(said).toEqual(expected);
});
