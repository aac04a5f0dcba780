import { join } from "node:path";
import type { FastifyInstance } from "fastify";
import { DAY } from "../../rules/time.ts";
import { type KeptMail, mailBySmtp, MailOutbox, type SendMail } from "./mail.ts";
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
  const outbox = new MailOutbox(join(settings.folder, "mails"), now);
  addOutboxPage(app, outbox, outboxPath(settings.folder));
  return outbox.send;
}

interface WaitingNeeds {
  readonly sendMail: SendMail;
  /** Whether the link in a mail still works; undefined for another address. */
  works(address: string): boolean | undefined;
  readonly now: () => number;
}

/** Mails that waited on the outbox page go out at the first start with a mail server, as long as they are of use. */
export async function sendWaitingMails(
  { smtpUrl, folder, publicUrl }: MailSettings,
  { sendMail, works, now }: WaitingNeeds,
) {
  if (!smtpUrl) return;
  const isOfUse = ({ button, sent }: KeptMail) => works(button?.address ?? "") ?? sent > now() - DAY;
  await new MailOutbox(join(folder, "mails"), now).empty(async (waiting) => {
    if (!isOfUse(waiting)) return;
    const { sent: _, button, ...mail } = waiting;
    if (!button) return sendMail(mail);
    // People may reach the server in another way by now.
    const { pathname, search } = new URL(button.address);
    await sendMail({ ...mail, button: { ...button, address: publicUrl + pathname + search } });
  });
}
