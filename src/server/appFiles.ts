import { existsSync, readdirSync, readFileSync, statSync } from "node:fs";
import { extname, join, sep } from "node:path";
import type { FastifyReply, FastifyRequest } from "fastify";
import { sendInPieces } from "./limits/index.ts";

const TYPES: Readonly<Record<string, string>> = {
  ".css": "text/css; charset=utf-8",
  ".html": "text/html; charset=utf-8",
  ".js": "application/javascript; charset=utf-8",
  ".json": "application/json; charset=utf-8",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".webmanifest": "application/manifest+json",
  ".woff2": "font/woff2",
};
/** What the build has packed lies beside the file. */
const PACKED = [
  ["br", ".br"],
  ["gzip", ".gz"],
] as const;

interface AppFile {
  readonly bytes: Buffer;
  readonly modified: string;
  /** Names this version of the file. */
  readonly tag: string;
}

/**
 * The files of the app, all in memory: 12 MB. From the disk each of thousands who ask would have the thread read bit by bit,
 * and nobody new got in.
 */
export class AppFiles {
  readonly #files = new Map<string, AppFile>();

  constructor(folder: string) {
    // Whoever develops may never have built it.
    if (!existsSync(folder)) return;
    for (const name of readdirSync(folder, { recursive: true }) as string[]) {
      const path = join(folder, name);
      const { mtime, size } = statSync(path);
      if (!statSync(path).isFile()) continue;
      this.#files.set(`/${name.replaceAll(sep, "/")}`, {
        bytes: readFileSync(path),
        modified: mtime.toUTCString(),
        tag: `W/"${size.toString(16)}-${mtime.getTime().toString(16)}"`,
      });
    }
  }

  has = (path: string) => this.#files.has(path);

  send(path: string, { headers }: FastifyRequest, reply: FastifyReply) {
    const packed = PACKED.find(
      ([name, end]) =>
        new RegExp(`\\b${name}\\b`).test(headers["accept-encoding"] ?? "") && this.has(path + end),
    );
    const file = this.#files.get(path + (packed?.[1] ?? ""))!;
    void reply.headers({
      "accept-ranges": "bytes",
      "content-type": TYPES[extname(path)] ?? "application/octet-stream",
      etag: file.tag,
      "last-modified": file.modified,
      vary: "accept-encoding",
    });
    if (isKnown(file, headers)) return reply.code(304).removeHeader("content-type").send();
    if (packed) void reply.header("content-encoding", packed[0]);
    const { length } = file.bytes;
    const part = isSame(file, headers["if-range"]) ? partOf(headers.range, length) : undefined;
    if (!part) return sendInPieces(reply, file.bytes);
    const [start, end] = part;
    if (start >= end)
      return reply
        .code(416)
        .headers({ "cache-control": "no-store", "content-range": `bytes */${length}` })
        .send();
    void reply.code(206).header("content-range", `bytes ${start}-${end - 1}/${length}`);
    return sendInPieces(reply, file.bytes.subarray(start, end));
  }
}

type Headers = FastifyRequest["headers"];

/** The browser has this version. */
function isKnown({ tag, modified }: AppFile, headers: Headers): boolean {
  const tags = headers["if-none-match"];
  if (tags !== undefined) return tags === "*" || tags.includes(tag);
  return Date.parse(headers["if-modified-since"] ?? "") >= Date.parse(modified);
}

const isSame = ({ tag, modified }: AppFile, version: unknown) =>
  version === undefined || version === tag || version === modified;

/** For a download that goes on where it broke off. Who asks for several parts gets the whole. */
function partOf(
  range: string | undefined,
  length: number,
): readonly [start: number, end: number] | undefined {
  const [, first = "", last = ""] = /^bytes=(\d*)-(\d*)$/.exec(range ?? "") ?? [];
  if (first === "" && last === "") return undefined;
  if (first === "") return [Math.max(0, length - Number(last)), length];
  return [Number(first), last === "" ? length : Math.min(Number(last) + 1, length)];
}
