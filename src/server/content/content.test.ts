import { brotliDecompressSync, gunzipSync } from "node:zlib";
import Fastify from "fastify";
import { describe, expect, it } from "vitest";
import type { ReadOnlyDocuments } from "../documents/index.ts";
import { openContent, openExamples, wordDocuments } from "./index.ts";

describe("content over HTTP", () => {
  const app = Fastify();
  const content = openContent(app);

  it("hands out the packed dictionary under its hash, and only under that", async () => {
    const { file } = (await app.inject("/api/dictionary")).json<{ file: string }>();
    const packed = await app.inject({ url: file, headers: { "accept-encoding": "gzip, br" } });
    expect(packed.headers).toMatchObject({
      "content-encoding": "br",
      "cache-control": expect.stringContaining("immutable"),
    });
    expect(packed.rawPayload.length).toBeLessThan(4e6);
    const { rawPayload: plain, headers } = await app.inject(file);
    // Its length is only known where it isn't unpacked anew for each who asks.
    expect(headers["content-length"]).toBe(String(plain.length));
    expect(plain.equals(brotliDecompressSync(packed.rawPayload))).toBe(true);
    const gzipped = await app.inject({ url: file, headers: { "accept-encoding": "gzip" } });
    expect(gunzipSync(gzipped.rawPayload).equals(plain)).toBe(true);
    expect((await app.inject("/api/dictionary/old.txt")).statusCode).toBe(404);
  });

  it("hands out how a character is drawn", async () => {
    const drawing = (await app.inject(`/api/strokes/${encodeURIComponent("好")}`)).json<{
      strokes_data: string;
    }>();
    expect(drawing).toMatchObject({ character: "好", decomposition: "⿰女子", radical: "女" });
    expect((JSON.parse(drawing.strokes_data) as { strokes: string[] }).strokes).toHaveLength(6);
    expect((await app.inject("/api/strokes/__proto__")).statusCode).toBe(404);
    expect(content.strokes("x")).toBeUndefined();
  });

  it("hands out the picture of a word alone", async () => {
    const pictureOf = (word: string) => app.inject(`/api/pictures/${encodeURIComponent(word)}`);
    expect((await pictureOf("茶")).body).toMatch(/^<.+>$/s);
    expect((await pictureOf("constructor")).statusCode).toBe(404);
  });

  it("works out the documents of words", () => {
    const sentences = [
      {
        id: "9_a",
        group_id: "9_0",
        t_simplified: ["学生"],
        t_pinyin: ["xué shēng"],
        translation: "Students",
      },
      {
        id: "9_b",
        group_id: "9_1",
        t_simplified: ["他", "是", "学生", "。"],
        t_pinyin: ["tā", "shì", "xué shēng", "。"],
        translation: "He is a student.",
      },
    ];
    const lesson = {
      active: true,
      hsk: 1,
      title: "学生",
      category: "education",
      date: "2027-01-01",
      words: [],
      sentences,
    };
    const later = sentences.map((sentence) => ({ ...sentence, id: sentence.id.replace("9", "10") }));
    const lessons: Partial<ReadOnlyDocuments> = {
      // The second one comes out tomorrow.
      findPaths: () => ["cn_articles_lessons/9", "cn_articles_lessons/10"],
      read: (path: string) =>
        path.endsWith("/9") ? lesson : { ...lesson, date: "2027-01-02", sentences: later },
      whenSaved: () => {},
      now: Date.parse("2027-01-01T12:00"),
    };
    const words = wordDocuments({
      dictionary: content.dictionary,
      examples: openExamples(lessons as ReadOnlyDocuments),
    });
    expect(words.read("学生")).toMatchObject({
      simplified: "学生",
      traditional: "學生",
      hsk: 1,
      primary: { english: "student; pupil" },
      word_components: [{ word: "学" }, { word: "生" }],
      sentences: { hsk1: { "9_b": { text_id: "9", english: "He is a student." } } },
    });
    expect(Object.keys(words.read("学生")!.sentences as object)).toHaveLength(1);
    expect(words.read("不存在的词")).toBeNull();
  });
});
