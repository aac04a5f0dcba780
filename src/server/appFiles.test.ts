import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { brotliCompressSync } from "node:zlib";
import Fastify from "fastify";
import { afterAll, expect, test } from "vitest";
import { openPage } from "./page.ts";

const folder = mkdtempSync(join(tmpdir(), "vexilo-page-"));
const SCRIPT = "alert('好')".repeat(20_000);
mkdirSync(join(folder, "assets"));
writeFileSync(join(folder, "index.html"), "<script>start()</script>");
writeFileSync(join(folder, "assets/a-1.js"), SCRIPT);
writeFileSync(join(folder, "assets/a-1.js.br"), brotliCompressSync(SCRIPT));
const app = Fastify();
await openPage(app, folder);
afterAll(async () => {
  await app.close();
  rmSync(folder, { recursive: true });
});
const get = (url: string, headers: Record<string, string> = {}) => app.inject({ url, headers });

test("each address that is no file opens the page, and a missing file doesn't", async () => {
  for (const url of ["/", "/word/%E5%A5%BD", "/../../package.json"]) {
    const { statusCode, headers, body } = await get(url);
    expect([statusCode, body]).toEqual([200, "<script>start()</script>"]);
    expect(headers).toMatchObject({
      "cache-control": "no-cache",
      "content-type": "text/html; charset=utf-8",
    });
    expect(headers["content-security-policy"]).toContain("script-src 'self' 'sha256-");
  }
  for (const url of ["/assets/a-0.js", "/api/nothing"]) expect((await get(url)).statusCode).toBe(404);
});

test("a file comes packed, in parts, and only when the browser hasn't got it", async () => {
  const whole = await get("/assets/a-1.js");
  expect(whole.body).toBe(SCRIPT);
  expect(whole.headers["cache-control"]).toContain("immutable");
  const packed = await get("/assets/a-1.js", { "accept-encoding": "gzip, br" });
  expect(packed.rawPayload).toEqual(brotliCompressSync(SCRIPT));
  expect(packed.headers).toMatchObject({ "content-encoding": "br", vary: "accept-encoding" });

  const { etag, "last-modified": modified } = whole.headers as Record<string, string>;
  const size = whole.rawPayload.length;
  const asked = async (headers: Record<string, string>) => {
    const { statusCode, rawPayload, headers: said } = await get("/assets/a-1.js", headers);
    return [statusCode, rawPayload.length, said["content-range"]];
  };
  expect(await asked({ "if-none-match": `"x", ${etag}` })).toEqual([304, 0, undefined]);
  expect(await asked({ "if-modified-since": modified! })).toEqual([304, 0, undefined]);
  expect(await asked({ "if-none-match": '"x"', "if-modified-since": modified! })).toEqual([
    200,
    size,
    undefined,
  ]);
  expect(await asked({ range: "bytes=5-9" })).toEqual([206, 5, `bytes 5-9/${size}`]);
  expect(await asked({ range: "bytes=-5" })).toEqual([206, 5, `bytes ${size - 5}-${size - 1}/${size}`]);
  expect(await asked({ range: "bytes=5-", "if-range": '"x"' })).toEqual([200, size, undefined]);
  expect(await asked({ range: `bytes=${size}-` })).toEqual([416, 0, `bytes */${size}`]);
});
