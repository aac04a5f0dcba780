import { createHash } from "node:crypto";
import { mkdir, readFile, readdir, rename, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { DAY } from "../../rules/time.ts";
import { eachAlone } from "../limits/index.ts";

export interface Mail {
  readonly to: string;
  readonly subject: string;
  /** Paragraphs, separated by empty lines. */
  readonly text: string;
  /** What the person is asked to press, below the text. */
  readonly button?: { readonly label: string; readonly address: string };
}

export type SendMail = (mail: Mail) => Promise<void>;

const ESCAPES: Record<string, string> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;",
};
export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => ESCAPES[sign]!);

const mailAsText = ({ text, button }: Mail) =>
  button ? `${text}\n\n${button.label}:\n${button.address}\n` : `${text}\n`;

export function mailAsHtml({ text, button }: Mail): string {
  const paragraphs = text.split("\n\n").map((paragraph) => `<p>${escapeHtml(paragraph)}</p>`);
  const link =
    button &&
    `<p><a href="${escapeHtml(button.address)}" style="display:inline-block;padding:12px 24px;border-radius:24px;` +
      `background:#42a5f5;color:#17222c;text-decoration:none;font-weight:600">${escapeHtml(button.label)}</a></p>`;
  return `<div style="font:16px/1.5 system-ui,sans-serif;max-width:480px">${paragraphs.join("")}${link ?? ""}</div>`;
}

/** Hands mails to the SMTP server at `url`, e.g. smtps://user:password@mail.example.org. */
export function mailBySmtp(url: string, from: string): SendMail {
  // Large, so only a server that has a mail server reads it at its start.
  const transport = import("nodemailer").then(({ createTransport }) => createTransport(url));
  return async (mail) => {
    const { to, subject } = mail;
    await (await transport).sendMail({ from, to, subject, text: mailAsText(mail), html: mailAsHtml(mail) });
  };
}

export interface KeptMail extends Mail {
  readonly sent: number;
}

/** As long as the links in them work at the longest. Of a kind of mail the newest one to each address stays. */
const KEPT = 7 * DAY;
/** Some 20 MB. Nobody signs up so many people without a mail server, but a machine can. */
const MOST_KEPT = 20_000;
/** On the page. */
const SHOWN = 1000;

const nameAt = (moment: number) => String(moment).padStart(15, "0");

/** Without an SMTP server mails are kept in a folder, where the outbox page finds them. */
export class MailOutbox {
  readonly #folder: string;
  readonly #now: () => number;

  constructor(folder: string, now: () => number) {
    this.#folder = folder;
    this.#now = now;
  }

  send: SendMail = async (mail) => {
    await mkdir(this.#folder, { recursive: true, mode: 0o700 });
    const sent = this.#now();
    const kind = createHash("sha256").update(`${mail.to}\n${mail.subject}`).digest("hex").slice(0, 32);
    const file = join(this.#folder, `${nameAt(sent)}-${kind}.json`);
    // Renamed when complete, so that the page never reads half a mail.
    await writeFile(`${file}.new`, JSON.stringify({ ...mail, sent }, null, 2), { mode: 0o600 });
    await rename(`${file}.new`, file);
    const oldest = join(this.#folder, nameAt(sent - KEPT));
    const isOld = (one: string, index: number) =>
      index >= MOST_KEPT || one < oldest || (one < file && one.endsWith(`-${kind}.json`));
    await Promise.all((await this.#files()).filter(isOld).map((old) => rm(old, { force: true })));
  };

  /** Newest first. */
  async latest(): Promise<KeptMail[]> {
    const files = (await this.#files()).slice(0, SHOWN);
    return Promise.all(files.map(async (file) => JSON.parse(await readFile(file, "utf8")) as KeptMail));
  }

  /** Hands over what waits, oldest first. What was taken is gone; what fails stays for the next time. */
  async empty(take: (mail: KeptMail) => Promise<void>) {
    await eachAlone((await this.#files()).reverse(), async (file) => {
      await take(JSON.parse(await readFile(file, "utf8")) as KeptMail);
      await rm(file, { force: true });
    });
  }

  async #files(): Promise<string[]> {
    const files = await readdir(this.#folder).catch(() => []);
    const mails = files.filter((file) => file.endsWith(".json"));
    return mails
      .toSorted()
      .reverse()
      .map((file) => join(this.#folder, file));
  }
}
