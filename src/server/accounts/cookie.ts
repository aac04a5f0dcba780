import type { IncomingHttpHeaders } from "node:http";

export function readCookie(headers: IncomingHttpHeaders, name: string): string | null {
  for (const pair of headers.cookie?.split(";") ?? []) {
    const split = pair.indexOf("=");
    if (pair.slice(0, split).trim() === name) return pair.slice(split + 1).trim();
  }
  return null;
}

/**
 * Scripts can't read it. "Lax": other sites can't send it with a request of theirs, yet it comes along
 * when a provider or a mail leads back here.
 */
export const cookieText = (name: string, value: string, lasts: number, secure: boolean) =>
  `${name}=${value}; Path=/; Max-Age=${Math.floor(lasts / 1000)}; HttpOnly; SameSite=Lax${secure ? "; Secure" : ""}`;
