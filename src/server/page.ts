import fastifyStatic from "@fastify/static";
import type { FastifyInstance } from "fastify";
import { resolve } from "node:path";

/** Hands out the app itself. Every address that is no file and no call opens its page. */
export async function openPage(app: FastifyInstance, folder: string) {
  const root = resolve(folder);
  await app.register(fastifyStatic, {
    root,
    preCompressed: true,
    cacheControl: false,
    setHeaders(reply, path) {
      // Photos and recordings go out through the same plugin, and say themselves how long they last.
      if (!path.startsWith(root)) return;
      // Files in "assets" carry a hash in their name; all others may change with the next version.
      const lasting = path.includes("/assets/");
      reply.header("cache-control", lasting ? "public, max-age=31536000, immutable" : "no-cache");
    },
  });
  // Of an older version, such as an open app may still ask for: the start page would pass for them.
  const isMissing = (address: string) => address.startsWith("/api/") || address.startsWith("/assets/");
  app.setNotFoundHandler((request, reply) =>
    isMissing(request.url) ? reply.code(404).send({ error: "not-found" }) : reply.sendFile("index.html"),
  );
}
