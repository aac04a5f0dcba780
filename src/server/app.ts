import fastifyStatic from "@fastify/static";
import Fastify from "fastify";
import { mkdirSync } from "node:fs";
import { join, resolve } from "node:path";
import { openAccounts } from "./accounts/index.ts";
import { openContent, openSound } from "./content/index.ts";
import { Documents, openDatabase, Outboxes } from "./documents/index.ts";
import { functionCaller } from "./functions/index.ts";
import { openMail } from "./mail/index.ts";
import { readSettings } from "./settings.ts";
import { openSocket } from "./socket/index.ts";

/** The whole server, not yet listening: tests and development start it their own way. */
export async function createApp(settings = readSettings(process.env)) {
  const { data, publicUrl, adminEmail, mail, providers, https, behindProxy } = settings;
  const app = Fastify({ https, trustProxy: behindProxy });
  const now = Date.now;
  const reportError = (tag: string, error: unknown) => console.error(tag, error);
  mkdirSync(data, { recursive: true, mode: 0o700 });

  const database = openDatabase(join(data, "vexilo.db"));
  const documents = new Documents(database, now);
  const outboxes = new Outboxes(database, documents);
  app.addHook("onClose", async () => {
    documents.saveNow();
    database.close();
  });

  const sendMail = openMail(app, { ...mail, folder: join(data, "mails"), publicUrl }, now);
  const { personOf } = openAccounts(app, {
    database,
    sendMail,
    providers,
    publicUrl,
    adminEmail,
    now,
    reportError,
    forgetPerson: () => {},
  });

  const { dictionary } = openContent(app);
  openSound(app, { folder: data, documents, dictionary, reportError });
  const callFunction = functionCaller({ documents, now });
  await openSocket(app, { documents, outboxes, callFunction, personOf, publicUrl, now, reportError });

  await app.register(fastifyStatic, { root: resolve("build/web") });
  app.setNotFoundHandler((request, reply) =>
    request.url.startsWith("/api/")
      ? reply.code(404).send({ error: "not-found" })
      : reply.sendFile("index.html"),
  );
  return app;
}
