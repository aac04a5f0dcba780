import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { pause } from "../../rules/time.ts";
import type { SoundEnding } from "./phoneVoice.ts";
import { isSoundLate, SoundPlayer } from "./soundPlayer.ts";

// Browsers play nothing before a tap.
beforeAll(() => userEvent.click(document.body));

const numbers = (...all: number[]) => new Uint32Array(all);

/** A tenth of a second without a sound, or longer. */
const aFile = (samples = 800) =>
  new Blob(
    [
      ["RIFF", numbers(samples + 36), "WAVEfmt ", numbers(16, 0x10001, 8000, 8000, 0x80001)],
      ["data", numbers(samples), new Uint8Array(samples).fill(128)],
    ].flat(),
    { type: "audio/wav" },
  );

const sentence = { path: "cn_audio_sentences/8031_1.mp3", words: ["行"] };
const reading = { path: "cn_audio_words/行_hang2_F.mp3", words: ["行"], isReading: true };
const synthesised = { file: aFile(), synthesised: true };
const recorded = { file: aFile(), synthesised: false };

const aVoice = (ending: SoundEnding, isReliable = true) => {
  const said: string[] = [];
  return { said, isReliable, speak: async (words: readonly string[]) => (said.push(...words), ending) };
};

test.each([
  ["a recorded sentence", sentence, recorded, aVoice("finished"), [], "finished"],
  ["a sentence that nobody has recorded", sentence, synthesised, aVoice("finished"), ["行"], "finished"],
  ["the same, but the voice doesn't begin", sentence, synthesised, aVoice("missing"), ["行"], "finished"],
  [
    "the same, and the voice was silent before",
    sentence,
    synthesised,
    aVoice("missing", false),
    [],
    "finished",
  ],
  ["a reading", reading, synthesised, aVoice("finished"), [], "finished"],
  ["a reading without a file", reading, undefined, aVoice("finished"), ["行"], "finished"],
  ["a tone without a file", { ...reading, words: [] }, undefined, aVoice("finished"), [], "missing"],
  ["neither file nor voice", sentence, undefined, aVoice("missing"), ["行"], "missing"],
] as const)("file or voice: %s", async (_, sound, file, voice, said, ending) => {
  const player = new SoundPlayer({ load: async () => file }, voice);
  expect(await player.play(sound)).toBe(ending);
  expect(voice.said).toEqual(said);
});

test("a sound is late until it begins, or won't come", async () => {
  for (const file of [recorded, undefined]) {
    let come = () => {};
    const load = () => new Promise<typeof file>((resolve) => (come = () => resolve(file)));
    const player = new SoundPlayer({ load }, aVoice("missing", false));
    const onStart = vi.fn<() => void>(() => expect(isSoundLate()).toBe(false));
    const heard = player.play(sentence, { onStart });
    expect(isSoundLate()).toBe(false);
    await vi.waitFor(() => expect(isSoundLate()).toBe(true));
    come();
    await heard;
    expect([isSoundLate(), onStart.mock.calls.length]).toEqual([false, file ? 1 : 0]);
  }
});

test("on a dark screen a pause, too, finds the word that sounds, and the same sound goes on from there", async () => {
  const drawing = vi.spyOn(globalThis, "requestAnimationFrame").mockReturnValue(1);
  const loaded = vi.spyOn(URL, "createObjectURL");
  const player = new SoundPlayer({ load: async () => undefined }, aVoice("missing"));
  const file = { file: aFile(8000), wordStarts: [0, 200, 400, 600, 800], synthesised: true };
  const words: number[] = [];
  const onWord = (word: number) => void words.push(word);
  const heard = player.playFile(file, { onWord });
  await pause(500);
  player.stop();
  expect([await heard, words.length]).toEqual(["stopped", 2]);
  expect(words.at(-1)).toBeGreaterThan(0);
  const [last = 0] = words.splice(0).slice(-1);
  expect(await player.playFile(file, { onWord, fromWord: last })).toBe("finished");
  expect([words[0], loaded.mock.calls.length]).toEqual([last, 1]);
  drawing.mockRestore();
});

test("only one voice speaks, whichever player it belongs to", async () => {
  const [first, second] = [1, 2].map(
    () => new SoundPlayer({ load: async () => recorded }, aVoice("finished")),
  );
  const stopped = first!.play(sentence);
  const heard = second!.play(sentence);
  // Long after its turn.
  first!.stop();
  expect(await Promise.all([stopped, heard])).toEqual(["stopped", "finished"]);
});
