import fastifyStatic from "@fastify/static";
import Fastify from "fastify";
import { mkdirSync } from "node:fs";
import { join, resolve } from "node:path";
import { openAccounts, providersFrom } from "./accounts/index.ts";
import { openDatabase } from "./documents/database.ts";
import { openMail } from "./mail/index.ts";

/** The whole server, not yet listening: tests and development start it their own way. */
export async function createApp() {
  const app = Fastify();
  const data = resolve(process.env.DATA ?? ".vexilo");
  const publicUrl = process.env.PUBLIC_URL ?? `http://localhost:${process.env.PORT ?? 8080}`;
  mkdirSync(data, { recursive: true, mode: 0o700 });

  const { SMTP_URL: smtpUrl, MAIL_FROM: from } = process.env;
  const sendMail = openMail(app, { smtpUrl, from, folder: join(data, "mails"), publicUrl }, Date.now);
  openAccounts(app, {
    database: openDatabase(join(data, "vexilo.db")),
    sendMail,
    providers: providersFrom(process.env),
    publicUrl,
    adminEmail: process.env.ADMIN_EMAIL,
    now: Date.now,
    reportError: (tag, error) => console.error(tag, error),
    forgetPerson: () => {},
  });

  await app.register(fastifyStatic, { root: resolve("build/web") });
  app.setNotFoundHandler((request, reply) =>
    request.url.startsWith("/api/")
      ? reply.code(404).send({ error: "not-found" })
      : reply.sendFile("index.html"),
  );
  return app;
}
