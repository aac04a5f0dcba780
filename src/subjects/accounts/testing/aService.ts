import { vi } from "vitest";
import { type AccountErrorCode, SHORTEST_PASSWORD } from "../../../cloud/account.ts";
import type { Chance } from "../../../rules/chance.ts";

/** With a clock that stands still. */
export const passes = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
/** A tap waits for nothing: while the app works, the person goes on. */
export const tap = (action: () => Promise<void>) => () => {
  void action();
  return passes(0);
};
/** Somebody has an account with this address and the password "another one". */
export const TAKEN = "ben@example.org";

/** An account service, and a line to it that may die on the way there or on the way back. */
export function aService(chance: Chance) {
  const passwords = new Map([[TAKEN, "another one"]]);
  const service = { line: "good" as "good" | "dead" | "one way", owner: "" };
  const answer = (
    name: string,
    { email = "", password = "", guest = "" },
  ): object | AccountErrorCode | null => {
    const account = { uid: guest || "ben", email, isGuest: false, emailVerified: false };
    if (name === "signIn") return passwords.get(email) === password ? account : "invalid-credential";
    if (name !== "signUp") return null;
    if (password.length < SHORTEST_PASSWORD) return "weak-password";
    // The sign-in of the guest counts no longer once the account was made.
    if (guest && service.owner) return service.owner === email ? account : "user-not-found";
    if (passwords.has(email)) return "email-already-in-use";
    if (guest) service.owner = email;
    passwords.set(email, password);
    return account;
  };
  vi.stubGlobal("fetch", async (address: string, { body }: { body: string }) => {
    const { line } = service;
    await new Promise((go) => setTimeout(go, line === "good" ? chance() * 2000 : 20_000));
    const reply = line === "dead" ? null : answer(address.split("/").at(-1)!, JSON.parse(body) ?? {});
    if (line !== "good") throw new Error("No answer");
    const isRefused = typeof reply === "string";
    return { ok: !isRefused, json: async () => (isRefused ? { error: reply } : reply) };
  });
  return service;
}
