import { createPrivateKey, X509Certificate } from "node:crypto";
import { readFileSync, statSync } from "node:fs";
import { resolve } from "node:path";
import { providersFrom } from "./accounts/index.ts";
import type { LanguageModel } from "./judging/languageModel.ts";

/** What the person who runs the server decides, by environment variables. README.md lists them all. */
interface Settings {
  readonly port: number;
  readonly host: string;
  /** How people reach the server, without a slash at the end: links in mails begin with it. */
  readonly publicUrl: string;
  readonly adminEmail: string | undefined;
  /** Without an SMTP server mails wait on the outbox page. */
  readonly mail: { readonly smtpUrl: string | undefined; readonly from: string | undefined };
  /** Sign-in with others, where it is set up. */
  readonly providers: ReturnType<typeof providersFrom>;
  /** Switches Web Push on: where push services reach the people who run the server. */
  readonly pushContact: string | undefined;
  /** Translates articles for authors whose browser can't. Their texts then leave this machine. */
  readonly translationServer: { readonly address: string; readonly key: string | undefined } | null;
  /** Judges the sentences of learners that rules can't tell. They then leave this machine, unless it runs here. */
  readonly languageModel: LanguageModel | undefined;
  /** 32 bytes, written as 64 digits: seals the drawings of the icon tool. Without it the server makes one. */
  readonly iconKey: string | undefined;
  /** The one folder of everything that the server keeps. */
  readonly data: string;
  /** Texts of the files, for HTTPS without a proxy in front. */
  readonly https: { readonly cert: string; readonly key: string } | null;
  /** A proxy in front tells who calls; without one anybody could pretend to be somebody else. */
  readonly behindProxy: boolean;
}

const PAIRS = [
  ["CERTIFICATE", "CERTIFICATE_KEY"],
  ["LANGUAGE_MODEL", "LANGUAGE_MODEL_NAME"],
  ["GOOGLE_CLIENT_ID", "GOOGLE_CLIENT_SECRET"],
  ["MICROSOFT_CLIENT_ID", "MICROSOFT_CLIENT_SECRET"],
] as const;

type Environment = Readonly<Record<string, string | undefined>>;

/** One sentence for each setting that makes no sense. */
export class SettingsError extends Error {
  constructor(faults: readonly string[]) {
    super(faults.join("\n"));
    this.name = "SettingsError";
  }
}

export function readSettings(environment: Environment): Settings {
  const faults: string[] = [];
  /** An empty variable counts as not set. */
  const read = <Result>(name: string, otherwise: Result, parse: (text: string) => Result, wanted: string) => {
    const text = environment[name]?.trim();
    if (!text) return otherwise;
    try {
      return parse(text);
    } catch {
      // The value stays out of it: it may hold a password.
      faults.push(`${name} must be ${wanted}.`);
      return otherwise;
    }
  };

  const port = read("PORT", 8080, parsePort, "a number from 0 to 65535");
  const certificate = read("CERTIFICATE", null, readText, "a file that can be read");
  const key = read("CERTIFICATE_KEY", null, readText, "a file that can be read");
  for (const [one, other] of PAIRS) {
    if (!environment[one]?.trim() !== !environment[other]?.trim())
      faults.push(`${one} and ${other} belong together.`);
  }
  const translationAddress = read(
    "TRANSLATION_SERVER",
    undefined,
    parseServer,
    'like "https://translate.example.org"',
  );
  const modelAddress = read("LANGUAGE_MODEL", "", parseServer, 'like "http://127.0.0.1:11434/v1"');
  const modelKey = read(
    "LANGUAGE_MODEL_KEY",
    undefined,
    parseToken,
    "a key of plain letters, digits and signs",
  );
  for (const name of ["GOOGLE_ISSUER", "MICROSOFT_ISSUER"])
    read(name, undefined, parseServer, 'like "https://accounts.example.org"');
  if (certificate !== null && key !== null) faults.push(...faultsOfCertificate(certificate, key));
  const scheme = certificate === null ? "http" : "https";
  const settings: Settings = {
    port,
    host: read("HOST", "127.0.0.1", String, ""),
    publicUrl: read(
      "PUBLIC_URL",
      `${scheme}://localhost:${port}`,
      parseAddress,
      'like "https://vexilo.example.org"',
    ),
    adminEmail: read("ADMIN_EMAIL", undefined, parseEmail, "an e-mail address"),
    mail: {
      smtpUrl: read("SMTP_URL", undefined, parseSmtp, 'like "smtps://user:password@mail.example.org"'),
      from: read("MAIL_FROM", undefined, parseSender, 'like "Vexilo <hello@example.org>"'),
    },
    providers: providersFrom(environment),
    pushContact: read("PUSH_CONTACT", undefined, parseContact, 'like "mailto:you@example.org"'),
    translationServer: translationAddress
      ? { address: translationAddress, key: read("TRANSLATION_KEY", undefined, String, "") }
      : null,
    languageModel: modelAddress
      ? { address: modelAddress, name: read("LANGUAGE_MODEL_NAME", "", String, ""), key: modelKey }
      : undefined,
    iconKey: read("ICON_KEY", undefined, parseKey, "64 digits from 0 to f"),
    data: resolve(read("DATA", ".vexilo", parseFolder, "a folder")),
    https: certificate !== null && key !== null ? { cert: certificate, key } : null,
    behindProxy: read("BEHIND_PROXY", false, parseSwitch, '"yes" or "no"'),
  };
  if (settings.https && !settings.publicUrl.startsWith("https:"))
    faults.push("PUBLIC_URL must begin with https: where there is a certificate.");
  if (faults.length > 0) throw new SettingsError(faults);
  return settings;
}

const readText = (file: string): string | null => readFileSync(file, "utf8");

function parsePort(text: string): number {
  if (!/^\d{1,5}$/.test(text) || Number(text) > 65535) throw new RangeError();
  return Number(text);
}

function parseAddress(text: string): string {
  const { protocol, origin, pathname } = new URL(text);
  if (!["http:", "https:"].includes(protocol) || pathname !== "/") throw new RangeError();
  return origin;
}

/** It may lie below a path. With a name and a password in it nobody could ask there, and a log would hold them. */
function parseServer(text: string): string {
  const { protocol, username, password } = new URL(text);
  if (!/^https?:$/.test(protocol) || username || password) throw new RangeError();
  return text.replace(/\/+$/, "");
}

function parseSmtp(text: string): string {
  if (!/^smtps?:$/.test(new URL(text).protocol)) throw new RangeError();
  return text;
}

function parseSender(text: string): string {
  if (!/^(?:[^<>]*<[^@\s<>]+@[^@\s<>]+>|[^@\s<>]+@[^@\s<>]+)$/.test(text)) throw new RangeError();
  return text;
}

/** It may still have to be made. */
function parseFolder(text: string): string {
  if (statSync(text, { throwIfNoEntry: false })?.isDirectory() === false) throw new RangeError();
  return text;
}

/** Files are easily mixed up, and the words of the browser or of the TLS library tell nobody which. */
function faultsOfCertificate(certificate: string, key: string): string[] {
  const parse = <Result>(make: () => Result) => {
    try {
      return make();
    } catch {
      return undefined;
    }
  };
  const issued = parse(() => new X509Certificate(certificate));
  const secret = parse(() => createPrivateKey(key));
  if (issued && secret)
    return issued.checkPrivateKey(secret)
      ? []
      : ["CERTIFICATE_KEY must be the key of CERTIFICATE, and is that of another one."];
  const isSwapped = certificate.includes("PRIVATE KEY") && key.includes("BEGIN CERTIFICATE");
  if (isSwapped) return ["CERTIFICATE and CERTIFICATE_KEY must change places."];
  return [
    ...(issued
      ? []
      : ["CERTIFICATE must be a certificate, a text that begins with -----BEGIN CERTIFICATE-----."]),
    ...(secret ? [] : ["CERTIFICATE_KEY must be the private key of the certificate, without a password."]),
  ];
}

function parseEmail(text: string): string {
  if (!/^[^@\s]+@[^@\s]+$/.test(text)) throw new RangeError();
  return text.toLowerCase();
}

function parseKey(text: string): string {
  if (!/^[0-9a-f]{64}$/i.test(text)) throw new RangeError();
  return text;
}

/** What a header can hold. */
function parseToken(text: string): string {
  if (!/^[!-~]+$/.test(text)) throw new RangeError();
  return text;
}

function parseContact(text: string): string {
  if (!/^(mailto:[^@\s]+@[^@\s]+|https:\/\/\S+)$/.test(text)) throw new RangeError();
  return text;
}

function parseSwitch(text: string): boolean {
  if (!/^(yes|no)$/i.test(text)) throw new RangeError();
  return text.toLowerCase() === "yes";
}
