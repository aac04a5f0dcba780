import Fastify from "fastify";
import { expect, test } from "vitest";
import { answerQuestions, openContent } from "../src/server/content/index.ts";
import type { DictionaryShelf as Shelf } from "../src/storage/dictionary/dictionaryShelf.ts";
import { DictionaryShelf } from "../src/storage/dictionary/dictionaryShelf.ts";
import { OpenedDictionary } from "../src/storage/dictionary/openedDictionary.ts";

const GUEST = { uid: "mia", role: "user", guest: true, since: 0, verified: false } as const;

test("a phone without the dictionary hears the same from the server, as long as somebody is signed in", async () => {
  const app = Fastify();
  let person: typeof GUEST | null = GUEST;
  openContent(app);
  answerQuestions(app, () => person);
  const fetch = async (url: string, { method = "GET", body }: RequestInit = {}) => {
    const headers = { "content-type": "application/json" };
    const answer = await app.inject({
      url,
      method: method as "GET",
      headers,
      ...(body && { payload: body as string }),
    });
    const isPacked = answer.headers["content-encoding"] === "gzip";
    const stream = new Blob([new Uint8Array(answer.rawPayload)]).stream();
    return new Response(isPacked ? stream.pipeThrough(new DecompressionStream("gzip")) : stream, {
      status: answer.statusCode,
    });
  };
  const source = { fetch: fetch as typeof globalThis.fetch };
  const shelf = new DictionaryShelf(source, new OpenedDictionary(source), 0);
  const ask = async (from: Shelf) => ({
    search: await from.search("tea", false),
    wordsIn: await from.wordsIn("我喜歡喝茶"),
    inSimplified: await from.inSimplified("我喜歡喝茶"),
    partsOf: await from.partsOf("⿰麥面"),
    details: [await from.details("茶"), await from.details("没有这个词")],
    briefDetails: await from.briefDetails(["打", "茶"]),
    entries: await from.entries(["茶", "没有这个词"]),
    levels: await from.levels(),
    wordsOfLevel: await from.wordsOfLevel(2),
    traditionalForms: await from.traditionalForms(),
  });
  const fromServer = await ask(shelf);
  await expect(shelf.search("茶".repeat(6000), false)).rejects.toThrow("413");
  await expect(shelf.wordsIn("茶".repeat(501))).rejects.toThrow("400");
  person = null;
  await expect(shelf.search("tea", false)).rejects.toThrow("401");
  // What a training began with lasts into a tunnel.
  expect(await shelf.briefDetails(["茶", "水"])).toEqual(fromServer.briefDetails.slice(1));
  await shelf.prepare();
  expect(await ask(shelf)).toEqual(fromServer);
  expect(fromServer.wordsIn.map(({ simplified }) => simplified)).toEqual(["我", "喜欢", "喝", "茶"]);
  expect([...fromServer.levels.keys()]).toEqual(expect.arrayContaining(fromServer.wordsOfLevel));
  expect(fromServer.inSimplified).toBe("我喜欢喝茶");
});
