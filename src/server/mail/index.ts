import type { FastifyInstance } from "fastify";
import { join } from "node:path";
import { mailBySmtp, Outbox, type SendMail } from "./mail.ts";
import { addOutboxPage, outboxPath } from "./outboxPage.ts";

export { escapeHtml, type Mail, type SendMail } from "./mail.ts";
export { outboxPath } from "./outboxPage.ts";

interface MailSettings {
  /** e.g. smtps://user:password@mail.example.org; without it mails wait on the outbox page. */
  readonly smtpUrl?: string | undefined;
  /** The sender, e.g. "Vexilo <hello@example.org>". */
  readonly from?: string | undefined;
  /** Where the server keeps everything. */
  readonly folder: string;
  readonly publicUrl: string;
}

export function openMail(app: FastifyInstance, settings: MailSettings, now: () => number): SendMail {
  if (settings.smtpUrl) {
    const host = new URL(settings.publicUrl).hostname;
    return mailBySmtp(settings.smtpUrl, settings.from ?? `Vexilo <no-reply@${host}>`);
  }
  const outbox = new Outbox(join(settings.folder, "mails"), now);
  addOutboxPage(app, outbox, outboxPath(settings.folder));
  return outbox.send;
}
