import { createHash } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { join, resolve } from "node:path";
import fastifyStatic from "@fastify/static";
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { BUILD_ADDRESS } from "../rules/version.ts";
import { AppFiles } from "./appFiles.ts";

const PAGE = "/index.html";

/** For pages that the server writes itself: text, styles and forms. */
export const PLAIN_PAGE =
  "default-src 'none'; img-src 'self'; style-src 'unsafe-inline'; form-action 'self'; base-uri 'none'; frame-ancestors 'none'";

/** Runs only our own code, the few lines inside the page included, and stands in no page of others. */
function policyFor(page: string): string {
  const scripts = [...page.matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, code = ""]) => `'sha256-${createHash("sha256").update(code).digest("base64")}'`,
  );
  return [
    "default-src 'self'",
    ["script-src 'self'", ...scripts].join(" "),
    "style-src 'self' 'unsafe-inline'",
    // Photos of those who sign in with others lie elsewhere, and so may the terms.
    "img-src 'self' data: blob: https:",
    "frame-src 'self' https:",
    "font-src 'self' data:",
    "media-src 'self' data: blob:",
    "connect-src 'self' data: blob:",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'self'",
    "frame-ancestors 'self'",
  ].join("; ");
}

const readPage = (folder: string) => {
  const page = join(folder, "index.html");
  return existsSync(page) ? readFileSync(page, "utf8") : "";
};

/** The hash of all files of the app, as its page has it. Empty while nothing is built. */
export const buildIn = (folder: string) => /name="build" content="(\w+)"/.exec(readPage(folder))?.[1] ?? "";

/** Hands out the app itself. Every address that is no file and no call opens its page. */
export async function openPage(app: FastifyInstance, folder: string) {
  const root = resolve(folder);
  const policy = policyFor(readPage(root));
  const build = buildIn(root);
  // For open apps that miss one of their files.
  app.get(BUILD_ADDRESS, (_, reply) => reply.header("cache-control", "no-store").send(build));
  const files = new AppFiles(root);
  // Hands out photos and recordings, which say themselves how long they last.
  await app.register(fastifyStatic, { serve: false, cacheControl: false });

  function send(path: string, request: FastifyRequest, reply: FastifyReply) {
    // Files in "assets" carry a hash in their name; all others may change with the next version.
    const lasting = path.startsWith("/assets/");
    void reply.headers({
      "content-security-policy": policy,
      "cache-control": lasting ? "public, max-age=31536000, immutable" : "no-cache",
    });
    return files.send(path, request, reply);
  }
  app.get<{ Params: { "*": string } }>("/*", (request, reply) => {
    const path = `/${request.params["*"]}`;
    return files.has(path) ? send(path, request, reply) : reply.callNotFound();
  });
  // Of an older version, such as an open app may still ask for: the start page would pass for them.
  const isMissing = (address: string) => address.startsWith("/api/") || address.startsWith("/assets/");
  app.setNotFoundHandler((request, reply) =>
    isMissing(request.url) || !files.has(PAGE)
      ? reply.code(404).send({ error: "not-found" })
      : send(PAGE, request, reply.code(200)),
  );
}
