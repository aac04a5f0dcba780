import { expect, test } from "vitest";
import { WordSounds } from "./wordSounds.ts";

const [woman, man] = ["F", "M"].map((voice) => `cn_audio_words/茶_cha2_${voice}.mp3`);

test("a word sounds in the voice that is on the phone; once it was heard, either of them may speak", async () => {
  const onPhone = new Set([man]);
  const played: string[] = [];
  const player = {
    play: async ({ path }: { path: string }) => (played.push(path), "finished" as const),
    prepare: async (path: string) => void onPhone.add(path),
    stop() {},
  };
  const file = { file: new Blob(), synthesised: true };
  const files = {
    isMissing: () => false,
    onPhone: async (path: string) => (onPhone.has(path) ? file : undefined),
  };
  const sounds = new WordSounds({ random: () => 0 }, player, files);
  await sounds.play("茶", "chá");
  await expect.poll(() => onPhone.size).toBe(2);
  await sounds.play("茶", "chá");
  expect(played).toEqual([man, woman]);
  // Whoever leaves at once hears nothing.
  const left = sounds.play("茶", "chá");
  sounds.stop();
  expect([await left, played.length]).toEqual(["stopped", 2]);
});
