import Fastify from "fastify";
import { brotliDecompressSync } from "node:zlib";
import { describe, expect, it } from "vitest";
import { openContent } from "./index.ts";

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
    const plain = (await app.inject(file)).rawPayload;
    expect(plain.equals(brotliDecompressSync(packed.rawPayload))).toBe(true);
    expect((await app.inject("/api/dictionary/old.txt")).statusCode).toBe(404);
  });

  it("hands out how a character is drawn", async () => {
    const drawing = (await app.inject(`/api/strokes/${encodeURIComponent("好")}`)).json<{
      strokesData: string;
    }>();
    expect(drawing).toMatchObject({ character: "好", decomposition: "⿰女子", radical: "女" });
    expect((JSON.parse(drawing.strokesData) as { strokes: string[] }).strokes).toHaveLength(6);
    expect((await app.inject("/api/strokes/__proto__")).statusCode).toBe(404);
    expect(content.strokes("x")).toBeUndefined();
  });
});
