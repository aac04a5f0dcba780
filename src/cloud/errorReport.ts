/**
 * What went wrong on phones, for the people who mend it. Cleaned before it leaves the phone, and again
 * before the server writes it down: no address, text, password or token is in it.
 */
export interface ErrorReport {
  readonly kind: "error" | "message";
  /** A short word for the place in the code. */
  readonly tag: string;
  readonly text: string;
  readonly stack?: string;
  /** Tags of the steps before it, oldest first. */
  readonly steps?: readonly string[];
  /** The page's address without what stands behind "?". */
  readonly page?: string;
  readonly version?: string;
}

/** Places that keep their code, so that the log counts them together over the years. New ones are called by words. */
export const ERROR_TAGS = {
  interfaceTexts: "v8ijwx",
  timeOfUse: "vnxg7v",
  visit: "v72v9s",
  guestLeaves: "v73dw",
  asker: "vdy2d",
  feedback: "bct8x0",
} as const;

export const REPORTS_ADDRESS = "/api/reports";
/** In characters of JSON. */
export const LARGEST_REPORT = 20_000;

/** What is cut off may tell that the last word was an address or a token. */
const BEYOND = 300;

/**
 * Error messages quote what they stumbled over: a learner's sentence, an address, a link with its token. Anybody can
 * send texts that are all quotes or all letters: each expression reads a letter once, however long the text is.
 */
export const withoutSecrets = (text: string, longest = LARGEST_REPORT) =>
  text
    .slice(0, longest + BEYOND)
    .replace(/(?<![^\s<>"'(),:;])[^\s<>"'(),:;]+@[^\s<>"'(),:;]+/g, "(address)")
    .replace(/\?[^\s)]*/g, "")
    .replace(/"[^"\n]*"|“[^“”\n]*”|「[^「」\n]*」|`[^`\n]*`/g, '"…"')
    .replace(/\p{Script=Han}+/gu, "…")
    .replace(/[\w-]{32,}/g, "(token)")
    .slice(0, longest);
