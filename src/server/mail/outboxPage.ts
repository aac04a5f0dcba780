import { randomBytes } from "node:crypto";
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { FastifyInstance } from "fastify";
import { PLAIN_PAGE } from "../page.ts";
import { escapeHtml, mailAsHtml, type MailOutbox } from "./mail.ts";

/**
 * Mails hold links that open accounts, so their page has an address that nobody can guess. Anyone who reads it can
 * read the folder DATA, or the words of the server at its start. Asking where a visitor comes from would not do:
 * behind a proxy everybody seems to be at this machine.
 */
export function outboxPath(folder: string): string {
  const file = join(folder, "outbox-page");
  try {
    return readFileSync(file, "utf8");
  } catch {
    const path = `/api/outbox/${randomBytes(24).toString("base64url")}`;
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    writeFileSync(file, path, { mode: 0o600 });
    return path;
  }
}

const STYLE = `:root { color-scheme: light dark; font: 1rem/1.5 system-ui, sans-serif }
  body { max-width: 640px; margin: 0 auto; padding: 24px }
  article { border: 1px solid #8884; border-radius: 20px; padding: 16px 24px; margin: 16px 0 }
  h2 { font-size: 1.125rem; margin: 0 } small { opacity: .7 }`;

/** The mails that were "sent" without a mail server: as a page for people, as JSON for tests. */
export function addOutboxPage(app: FastifyInstance, outbox: MailOutbox, path: string) {
  app.get(path, async (request, reply) => {
    const mails = await outbox.latest();
    reply.headers({
      "cache-control": "no-store",
      "referrer-policy": "no-referrer",
      "content-security-policy": PLAIN_PAGE,
    });
    if (!request.headers.accept?.includes("text/html")) return reply.send(mails);
    const articles = mails.map(
      (mail) => `<article><h2>${escapeHtml(mail.subject)}</h2>
        <small>${escapeHtml(mail.to)} · ${new Date(mail.sent).toUTCString()}</small>${mailAsHtml(mail)}</article>`,
    );
    return reply.type("text/html; charset=utf-8").send(
      `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
      <link rel="icon" href="/icon.svg"><title>Outbox · Vexilo</title><style>${STYLE}</style><h1>Outbox</h1>
      <p>No mail server is set up, so mails wait here. Keep the address of this page to yourself: the links below open accounts.</p>
      ${articles.join("") || "<p>No mails yet.</p>"}</html>`,
    );
  });
}
