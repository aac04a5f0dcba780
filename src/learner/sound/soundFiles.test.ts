import "fake-indexeddb/auto";
import { forceCloseDatabase } from "fake-indexeddb";
import { expect, test, vi } from "vitest";
import { DAY, pause } from "../../rules/time.ts";
import { SOUND_KINDS, SoundFiles } from "./soundFiles.ts";

function aSource() {
  const source = {
    today: 0,
    online: true,
    asked: [] as string[],
    now: () => source.today * DAY,
    async download(path: string) {
      source.asked.push(path);
      if (!source.online) throw new TypeError("Failed to fetch");
      return path.includes("missing") ? undefined : { file: new Blob([path]), synthesised: false };
    },
    async isRecorded() {
      if (!source.online) throw new TypeError("Failed to fetch");
      return true;
    },
  };
  return source;
}

test("downloads a recording once, keeps it for a month, and plays an old one offline", async () => {
  const source = aSource();
  const files = new SoundFiles(source);
  const path = "cn_audio_words/你好_ni3-hao3_F.mp3";
  const both = await Promise.all([files.load(path), files.load(path)]);
  expect(both[0]).toBe(both[1]);
  await settled();
  source.today = 20;
  await new SoundFiles(source).load(path);
  await settled();
  source.today = 29;
  await files.load(path);
  expect(source.asked).toEqual([path]);

  source.today = 120;
  source.online = false;
  expect(await files.load(path)).toBeDefined();
  expect(await files.isRecorded(path)).toBe(true);
  await expect(files.isRecorded("another")).rejects.toThrow("Failed to fetch");
  await settled();
  source.online = true;
  await files.load(path);
  await settled();
  expect(source.asked).toHaveLength(3);
});

test("what is on the phone sounds at once, however old, on a line that only looks alive", async () => {
  const source = aSource();
  const path = "cn_audio_words/水_shui3_F.mp3";
  await new SoundFiles(source).load(path);
  await settled();
  source.today = 200;
  source.download = () => new Promise(() => {});
  expect(await new SoundFiles(source).load(path)).toBeDefined();
});

test("a corrected recording reaches those who hear the word often, without a wait", async () => {
  const source = aSource();
  const files = new SoundFiles(source);
  const path = "cn_audio_words/行_xing2_F.mp3";
  for (const day of [0, 20, 40, 60]) {
    source.today = day;
    expect(await files.load(path)).toBeDefined();
    await settled();
  }
  expect(source.asked).toHaveLength(2);
});

test("a missing recording and a missing connection both give nothing, and are asked for again", async () => {
  const source = aSource();
  const files = new SoundFiles(source);
  expect(await files.load("cn_audio_sentences/missing.mp3")).toBeUndefined();
  source.online = false;
  expect(await files.load("cn_audio_sentences/aB3.mp3")).toBeUndefined();
  expect(["missing", "aB3"].map((name) => files.isMissing(`cn_audio_sentences/${name}.mp3`))).toEqual([
    true,
    false,
  ]);
  source.online = true;
  expect(await files.load("cn_audio_sentences/aB3.mp3")).toBeDefined();
});

test("recordings still sound in a tunnel after the phone has closed their store, as it may in a pocket", async () => {
  const opening = vi.spyOn(indexedDB, "open");
  const source = aSource();
  const files = new SoundFiles(source);
  const path = "cn_audio_words/茶_cha2_F.mp3";
  await files.load(path);
  await settled();
  forceCloseDatabase(opening.mock.results[0]!.value.result);
  source.online = false;
  expect(await files.load(path)).toBeDefined();
});

test("the oldest recordings of a kind give way when there are too many of it", async () => {
  const source = aSource();
  const files = new SoundFiles(source);
  const limit = SOUND_KINDS.cn_audio_articles.limit;
  for (let index = 0; index <= limit; index++) {
    source.today = index / limit;
    await files.load(`cn_audio_articles/${index}.mp3`);
  }
  await settled();
  source.asked.length = 0;
  await files.load("cn_audio_articles/1.mp3");
  await files.load("cn_audio_articles/0.mp3");
  expect(source.asked).toEqual(["cn_audio_articles/0.mp3"]);
});

const settled = () => pause(50);
