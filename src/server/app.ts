import fastifyStatic from "@fastify/static";
import Fastify from "fastify";
import { resolve } from "node:path";

/** The whole server, not yet listening: tests and development start it their own way. */
export async function createApp() {
  const app = Fastify();
  await app.register(fastifyStatic, { root: resolve("build/web") });
  app.setNotFoundHandler((request, reply) =>
    request.url.startsWith("/api/")
      ? reply.code(404).send({ error: "not-found" })
      : reply.sendFile("index.html"),
  );
  return app;
}
