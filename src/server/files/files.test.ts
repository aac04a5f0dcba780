import { mkdirSync, mkdtempSync, readdirSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import Fastify from "fastify";
import { afterAll, expect, test } from "vitest";
import { CloudError } from "../../cloud/errors.ts";
import { DAY } from "../../rules/time.ts";
import { openPage } from "../page.ts";
import { openFiles } from "./index.ts";

const folder = mkdtempSync(join(tmpdir(), "files-"));
afterAll(() => rmSync(folder, { recursive: true }));

/** The beginning of a picture with so many pixels. */
const aPng = (width: number, height: number) =>
  Buffer.from(
    [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 73, 72, 68, 82].concat(
      [width, height].flatMap((side) => [0, 0, side >> 8, side & 255]),
      [8, 0, 0, 0, 0, 0, 0, 0, 0],
      [0, 0, 0, 1, 73, 68, 65, 84],
    ),
  );
const PNG = aPng(10, 10);
/** Drawn in so many passes over the whole picture. */
const aJpeg = (passes: number) =>
  Buffer.from(`ffd8ffc200110800020002${"00".repeat(10)}${"ffda0008010100000000ff00".repeat(passes)}`, "hex");
const app = Fastify();
let now = 1_000_000_000_000;
let time = 0;
/** What each has here. */
const sizes = new Map<string, number>();
const sizeOf = (uid: string) => sizes.get(uid) ?? 0;
/** The picture in everybody's profile. */
let avatar = "";
const files = openFiles(app, {
  folder: join(folder, "files"),
  publicUrl: "http://localhost",
  personOf: ({ headers }) =>
    headers.cookie
      ? {
          uid: headers.cookie,
          verified: true,
          guest: false,
          since: 0,
          role: headers.cookie === "root" ? "admin" : "user",
        }
      : null,
  now: () => now + time++,
  sureNow: () => now + time,
  disk: {
    admit({ uid }, _, size) {
      if (uid === "max" && sizeOf(uid) + size > 200) throw new CloudError("resource-exhausted");
    },
  },
  documents: {
    countSize: (uid, more) => sizes.set(uid, sizeOf(uid) + more),
    readFields: (path) => (path === "users/leaving" ? null : { avatar }),
    isGone: (uid) => uid === "gone",
  },
  reportError: () => {},
});
// The page goes out through the same plugin, and has its own wishes.
mkdirSync(join(folder, "page"));
await openPage(app, join(folder, "page"));

const upload = async (who: string, payload: Buffer, kind = "user_images") => {
  const headers = { cookie: who, "content-type": "application/octet-stream" };
  return (await app.inject({ method: "POST", url: `/api/files/${kind}`, headers, payload })).json();
};
const get = (url: string, headers = {}) => app.inject({ url, headers });

test("a picture gets a name from the server, and only the latest three and the one in use stay", async () => {
  const { path } = await upload("mei", PNG);
  expect(path).toMatch(/^user_images\/mei\/1000000000000-\w+\.png$/);
  const seen = await get(`/api/files/${path}`, { cookie: "tom" });
  expect(seen.rawPayload).toEqual(PNG);
  expect(seen.headers["cache-control"]).toMatch(/^private.*immutable/);
  expect((await get(`/api/files/${path}`)).statusCode).toBe(404);

  await Promise.all(Array.from({ length: 8 }, () => upload("mei", PNG)));
  expect(readdirSync(join(folder, "files/user_images/mei"))).toHaveLength(3);
  expect(sizeOf("mei")).toBe(3 * PNG.length);
  expect((await get(`/api/files/${path}`, { cookie: "tom" })).statusCode).toBe(404);

  ({ path: avatar } = await upload("mei", PNG));
  for (let lost = 0; lost < 4; lost++) await upload("mei", PNG);
  expect((await get(`/api/files/${avatar}`, { cookie: "tom" })).statusCode).toBe(200);
});

test("whoever has asked for the deletion of the account sees the own picture, and nobody else does", async () => {
  const { path } = await upload("leaving", PNG);
  expect((await get(`/api/files/${path}`, { cookie: "leaving" })).statusCode).toBe(200);
  expect((await get(`/api/files/${path}`, { cookie: "tom" })).statusCode).toBe(404);
});

test("what is not a picture, too large, or nobody's is refused and leaves nothing", async () => {
  expect(await upload("eva", Buffer.from("<svg onload='alert(1)'/>"))).toEqual({ error: "invalid-argument" });
  expect(await upload("", PNG)).toEqual({ error: "unauthenticated" });
  expect(await upload("eva", Buffer.alloc(10_000_001))).toEqual({ error: "resource-exhausted" });
  expect(await upload("eva", aPng(20_000, 20_000))).toEqual({ error: "resource-exhausted" });
  // Each takes a phone some milliseconds.
  expect(await upload("eva", aJpeg(10_000))).toEqual({ error: "resource-exhausted" });
  expect(readdirSync(join(folder, "files/user_images"))).not.toContain("eva");
  expect(await upload("eva", aJpeg(12))).toHaveProperty("path");
});

test("pictures between a person and support are seen by both, and by nobody else", async () => {
  const { path: own } = await upload("mei", PNG, "chat_images");
  const { path: answer } = await upload("root", PNG, "chat_images?of=mei");
  const { path: report } = await upload("mei", PNG, "user_feedback");
  for (const path of [own, answer, report]) {
    const seenBy = async (cookie: string) => (await get(`/api/files/${path}`, { cookie })).statusCode;
    expect([await seenBy("mei"), await seenBy("root"), await seenBy("tom")]).toEqual([200, 200, 404]);
  }
  expect(await upload("tom", PNG, "chat_images?of=mei")).toEqual({ error: "permission-denied" });
  expect(await upload("root", PNG, "chat_images?of=..%2Ftom")).toEqual({ error: "permission-denied" });
  expect(await upload("root", PNG, "user_images?of=mei")).toEqual({ error: "permission-denied" });
});

test("only pictures of the named person can be removed", async () => {
  const { path } = await upload("mei", PNG, "user_feedback");
  await files.remove("user_feedback", "tom", path);
  await files.remove("user_feedback", "tom", `user_feedback/tom/../../${path}`);
  expect((await get(`/api/files/${path}`, { cookie: "mei" })).statusCode).toBe(200);
  await files.remove("user_feedback", "mei", path);
  expect((await get(`/api/files/${path}`, { cookie: "mei" })).statusCode).toBe(404);
});

test("pictures count, also when older ones go, and have an end", async () => {
  for (let more = 0; more < 5; more++) await upload("max", PNG);
  expect(sizeOf("max")).toBe(3 * PNG.length);
  const large = Buffer.concat([PNG, Buffer.alloc(90)]);
  expect(await upload("max", large)).toEqual({ error: "resource-exhausted" });
});

test("a picture whose message never came goes after a month", async () => {
  const sent = await upload("lea", PNG, "chat_images");
  await upload("lea", PNG, "chat_images");
  const left = async () => {
    await files.removeUnsent("chat_images", async (uid) => (uid === "lea" ? [sent.path] : []));
    return readdirSync(join(folder, "files/chat_images/lea"));
  };
  expect(await left()).toHaveLength(2);
  now += 31 * DAY;
  expect(await left()).toEqual([sent.path.split("/").at(-1)]);
});

test("no picture stays of somebody who left while it was on its way", async () => {
  expect(await upload("gone", PNG)).toEqual({ error: "unauthenticated" });
  expect(readdirSync(join(folder, "files/user_images"))).not.toContain("gone");
});
