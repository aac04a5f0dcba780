import type { FastifyInstance, FastifyRequest } from "fastify";
import { escapeHtml, mailAsHtml, type Outbox } from "./mail.ts";

const LOCAL_NAMES = ["localhost", "127.0.0.1", "[::1]"];
const LOCAL_PLACES = ["127.0.0.1", "::1", "::ffff:127.0.0.1"];

/**
 * Mails hold links that open accounts, so only somebody at this machine may read them. The address alone
 * doesn't tell: behind a proxy every visitor seems to come from here, and a foreign page can give its own
 * name this machine's address.
 */
export function isAtThisMachine(request: Pick<FastifyRequest, "socket" | "headers">, publicUrl: string) {
  const { headers, socket } = request;
  const host = headers.host ?? "";
  return (
    LOCAL_PLACES.includes(socket.remoteAddress ?? "") &&
    LOCAL_NAMES.includes(new URL(publicUrl).hostname) &&
    URL.canParse(`http://${host}`) &&
    LOCAL_NAMES.includes(new URL(`http://${host}`).hostname) &&
    headers.forwarded === undefined &&
    headers["x-forwarded-for"] === undefined
  );
}

const STYLE = `:root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif }
  body { max-width: 640px; margin: 0 auto; padding: 24px }
  article { border: 1px solid #8884; border-radius: 20px; padding: 16px 24px; margin: 16px 0 }
  h2 { font-size: 18px; margin: 0 } small { opacity: .7 }`;

/** The mails that were "sent" without a mail server: as a page for people, as JSON for tests. */
export function addOutboxPage(app: FastifyInstance, outbox: Outbox, publicUrl: string) {
  app.get("/api/outbox", async (request, reply) => {
    if (!isAtThisMachine(request, publicUrl)) return reply.code(404).send({ error: "not-found" });
    const mails = await outbox.latest();
    reply.header("cache-control", "no-store");
    if (!request.headers.accept?.includes("text/html")) return reply.send(mails);
    const articles = mails.map(
      (mail) => `<article><h2>${escapeHtml(mail.subject)}</h2>
        <small>${escapeHtml(mail.to)} · ${new Date(mail.sent).toUTCString()}</small>${mailAsHtml(mail)}</article>`,
    );
    return reply.type("text/html; charset=utf-8").send(
      `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
      <title>Outbox · Vexilo</title><style>${STYLE}</style><h1>Outbox</h1>
      <p>No mail server is set up, so mails wait here. Only this machine can open this page.</p>
      ${articles.join("") || "<p>No mails yet.</p>"}</html>`,
    );
  });
}
