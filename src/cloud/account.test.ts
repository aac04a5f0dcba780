import { afterEach, expect, test, vi } from "vitest";
import { AccountError, callAccount } from "./account.ts";

afterEach(() => vi.unstubAllGlobals());

test.each([
  ["a known refusal", () => Response.json({ error: "wrong-password" }, { status: 400 }), "wrong-password"],
  ["an unknown refusal", () => Response.json({ error: "odd" }, { status: 400 }), "internal-error"],
  ["a proxy's page", () => new Response("<html>", { status: 502 }), "network-request-failed"],
  [
    "a proxy's refusal",
    () => Response.json({ error: "no upstream" }, { status: 503 }),
    "network-request-failed",
  ],
  ["a page that passes for an answer", () => new Response("<html>"), "network-request-failed"],
  ["no connection", () => Promise.reject(new TypeError("Failed to fetch")), "network-request-failed"],
])("%s becomes an AccountError", async (_, answer, code) => {
  vi.stubGlobal("fetch", async () => answer());
  const call = callAccount("signIn", { email: "a@b.cc", password: "x" });
  await expect(call).rejects.toEqual(new AccountError(code as AccountError["code"]));
});
