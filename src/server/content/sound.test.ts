import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import fastifyStatic from "@fastify/static";
import Fastify from "fastify";
import { afterAll, expect, test } from "vitest";
import { CloudError } from "../../cloud/errors.ts";
import type { ReadOnlyDocuments } from "../documents/index.ts";
import { openSound } from "./sound.ts";
import { type SpeechRecording, SpeechProgram, type SpokenLine } from "./speechProgram.ts";

const folder = mkdtempSync(join(tmpdir(), "sound-"));
afterAll(() => rmSync(folder, { recursive: true }));

const line = (id: string, words: string, pinyin: string, speaker?: string) => ({
  id,
  group_id: "1",
  t_simplified: words.split(" "),
  t_pinyin: pinyin.split(" "),
  ...(speaker && { speaker }),
});
const lesson = {
  date: "2026-12-01",
  speakers: { 2: { id: "2", gender: "male" } },
  sentences: [line("8031_a", "你 好 ！", "nǐ hǎo ！"), line("8031_b", "不 是", "bù shì", "2")],
};
const article = { ...lesson, creator: "ann", users: ["bob"], sentences: [line("abc_a", "好", "hǎo")] };
const said: SpokenLine[] = [];
const needs = (version: string): Parameters<typeof openSound>[1] => ({
  folder,
  documents: {
    read: (path: string) =>
      ({ "cn_articles_lessons/8031": lesson, "cn_articles_private/abc": article })[path] ?? null,
  } as Partial<ReadOnlyDocuments> as ReadOnlyDocuments,
  personOf: ({ headers }) =>
    headers.cookie ? { uid: headers.cookie, guest: false, verified: true, role: "user", since: 0 } : null,
  dictionary: () => ({
    find: (word) => (word === "行" ? 0 : undefined),
    readings: () =>
      ["xing2", "hang2"].map((pinyin) => ({ pinyin, traditional: ["行"], senses: [], sensitive: [] })),
  }),
  reportError: () => {},
  program: {
    version,
    stop() {},
    async speak(line): Promise<SpeechRecording> {
      said.push(line);
      return { mp3: Buffer.from("0123456789"), starts: [50, 300] };
    },
  },
});
function server(version: string, program?: Parameters<typeof openSound>[1]["program"]) {
  const app = Fastify();
  openSound(app, { ...needs(version), ...(program && { program }) });
  void app.register(fastifyStatic, { root: folder, serve: false });
  return app;
}
const app = server("first");
const get = (path: string, headers = {}, from = app) =>
  from.inject({ url: `/api/sound/${path.split("/").map(encodeURIComponent).join("/")}`, headers });

test("a line is said once, by its speaker's voice, and served in ranges with the starts of its words", async () => {
  const both = await Promise.all([
    get("cn_audio_sentences/8031_b.mp3"),
    get("cn_audio_sentences/8031_b.mp3"),
  ]);
  expect(both.map((answer) => answer.payload)).toEqual(["0123456789", "0123456789"]);
  expect(both[0].headers).toMatchObject({ "x-word-starts": "50,300", "x-synthesised": "1" });
  const part = await get("cn_audio_sentences/8031_b.mp3", { range: "bytes=2-4" });
  expect([part.statusCode, part.payload]).toEqual([206, "234"]);
  expect(said.splice(0)).toEqual([{ voice: "M", words: ["bu2", "shi4"] }]);
});

test("another voice says all anew, and what the old one said goes", async () => {
  await get("cn_audio_sentences/8031_a.mp3");
  const after = server("second");
  await after.ready();
  await get("cn_audio_sentences/8031_a.mp3", {}, after);
  expect(said.splice(0)).toHaveLength(2);
  await expect.poll(() => readdirSync(join(folder, "speech"))).toEqual(["second"]);
});

test("a word is said in each of its readings, and only if the dictionary has it", async () => {
  expect((await get("cn_audio_words/行_hang2_M.mp3")).statusCode).toBe(200);
  expect(said.splice(0)).toEqual([{ voice: "M", words: ["hang2"] }]);
  // Texts may write a syllable without its tone, and a day without its capital.
  expect((await get("cn_audio_words/行_Xing5_M.mp3")).statusCode).toBe(200);
  expect(said.splice(0)).toEqual([{ voice: "M", words: ["xing2"] }]);
  for (const path of ["行_xang2_M", "走_zou3_M", "行_hang2_X"]) {
    expect((await get(`cn_audio_words/${path}.mp3`)).statusCode).toBe(404);
  }
  expect(said).toEqual([]);
});

test("a name or a number that the dictionary lacks is said as its characters are read, and not kept", async () => {
  const heard = await get("cn_audio_words/行行_Xing2-hang2_F.mp3");
  expect([heard.statusCode, heard.headers["cache-control"]]).toEqual([200, "private, no-store"]);
  expect(said.splice(0)).toEqual([{ voice: "F", words: ["xing2hang2"] }]);
  for (const path of ["行行_xing2-hao3_F", "行行_xing2_F", "行走_xing2-zou3_F"])
    expect((await get(`cn_audio_words/${path}.mp3`)).statusCode).toBe(404);
  expect(said).toEqual([]);
});

test("lines of an article are said to its readers only, and not kept", async () => {
  const path = "cn_audio_sentences/abc_a.mp3";
  const heard = await get(path, { cookie: "bob" });
  expect([heard.statusCode, heard.headers["cache-control"]]).toEqual([200, "private, no-store"]);
  for (const headers of [{}, { cookie: "eve" }]) expect((await get(path, headers)).statusCode).toBe(404);
  expect(said.splice(0)).toEqual([{ voice: "M", words: ["hao3"] }]);
});

test("a recording goes before the program", async () => {
  mkdirSync(join(folder, "sound/cn_audio_words"), { recursive: true });
  writeFileSync(join(folder, "sound/cn_audio_words/你好_ni3-hao3_F.mp3"), "recorded");
  const answer = await get("cn_audio_words/你好_ni3-hao3_F.mp3");
  expect([answer.payload, answer.headers["x-synthesised"]]).toEqual(["recorded", undefined]);
});

test("what can't be said is missing, and nothing beside the sounds is served", async () => {
  for (const path of ["cn_audio_articles/8031", "cn_audio_sentences/8031_c"])
    expect((await get(`${path}.mp3`)).statusCode).toBe(404);
  expect(said).toEqual([]);
  writeFileSync(join(folder, "secret.mp3"), "secret");
  for (const path of [
    "cn_audio_words/../../secret.mp3",
    "cn_audio_words/..%2f..%2fsecret.mp3",
    "../secret.mp3",
  ]) {
    const answer = await app.inject({ url: `/api/sound/${path}` });
    expect([answer.statusCode, answer.payload === "secret"]).toEqual([404, false]);
  }
});

test("what may be said another time isn't missing", async () => {
  const speak = () => Promise.reject(new CloudError("unavailable"));
  const busy = server("busy", { version: "busy", speak, stop() {} });
  expect((await get("cn_audio_sentences/8031_a.mp3", {}, busy)).statusCode).toBe(503);
});

test("a program that breaks off fails one text, and starts again for the next", async () => {
  const file = join(folder, "program.mjs");
  writeFileSync(
    file,
    `process.stdin.on("data", (text) => {
       if (JSON.parse(text).words.length === 0) process.exit(3);
       console.log(JSON.stringify({ starts: [4], mp3: "AAAA" }));
     });`,
  );
  const program = new SpeechProgram(file);
  const [first, broken, after] = await Promise.allSettled([
    program.speak({ voice: "F", words: ["hao3"] }),
    program.speak({ voice: "F", words: [] }),
    program.speak({ voice: "F", words: ["hao3"] }),
  ]);
  expect([first.status, broken.status, after.status]).toEqual(["fulfilled", "rejected", "fulfilled"]);
  expect((await program.speak({ voice: "F", words: ["hao3"] })).starts).toEqual([4]);
  program.stop();
  await expect(new SpeechProgram(join(folder, "none.mjs")).speak({ voice: "F", words: [] })).rejects.toThrow(
    "ended",
  );
});

test.skipIf(!existsSync("tools/speech/node_modules"))("the real program times every word", async () => {
  const program = new SpeechProgram(resolve("tools/speech/speak.mjs"));
  const words = ["ni3hao3", ",", "wo3", "jiao4", "da4wei4", "."];
  const { mp3, starts } = await program.speak({ voice: "F", words });
  program.stop();
  expect(mp3[0]).toBe(0xff);
  expect(starts).toHaveLength(6);
  expect(starts.toSorted((a, b) => a - b)).toEqual(starts);
  expect(new Set(starts).size).toBe(5);
  expect(starts[0]).toBe(50);
});
