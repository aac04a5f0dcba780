import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import Fastify from "fastify";
import OidcProvider from "oidc-provider";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type Account, providerSignInAddress } from "../../cloud/account.ts";
import { openDatabase } from "../documents/index.ts";
import { Ledger } from "../limits/index.ts";
import { openAccounts } from "./index.ts";

/** A real OpenID Connect provider on this machine; its own sign-in page accepts any name. */
const providerServer = createServer();
const app = Fastify();
let ownAddress = "";
const PHOTO = "https://photos.test/mei.jpg";
const photos: [uid: string, address: string][] = [];

beforeAll(async () => {
  await new Promise<void>((listening) => providerServer.listen(0, "127.0.0.1", listening));
  const issuer = `http://127.0.0.1:${(providerServer.address() as AddressInfo).port}`;

  // The return address must be known to the provider, so the port comes before the routes.
  const probe = createServer();
  await new Promise<void>((listening) => probe.listen(0, "127.0.0.1", listening));
  const { port } = probe.address() as AddressInfo;
  await new Promise((closed) => probe.close(closed));
  ownAddress = `http://127.0.0.1:${port}`;

  const provider = new OidcProvider(issuer, {
    clients: [
      {
        client_id: "vexilo",
        client_secret: "secret",
        redirect_uris: [`${ownAddress}/api/account/provider/google/return`],
      },
    ],
    cookies: { keys: ["test"] },
    conformIdTokenClaims: false,
    claims: { openid: ["sub"], email: ["email", "email_verified"], profile: ["name", "picture"] },
    findAccount: (_: unknown, id: string) => ({
      accountId: id,
      claims: () => ({ sub: id, email: `${id}@Example.org`, email_verified: true, name: id, picture: PHOTO }),
    }),
  });
  providerServer.on("request", provider.callback());
  const { accounts } = openAccounts(app, {
    database: openDatabase(":memory:"),
    ledger: new Ledger(Date.now),
    sureNow: Date.now,
    publicUrl: ownAddress,
    providers: { google: { clientId: "vexilo", clientSecret: "secret", issuer } },
    sendMail: async () => {},
    phoneKeyOf: async () => [],
    now: Date.now,
    reportError: () => {},
  });
  accounts.listen({ photoCame: (uid, address) => void photos.push([uid, address]) });
  await app.listen({ port, host: "127.0.0.1" });
});

afterAll(async () => {
  await app.close();
  providerServer.closeAllConnections();
  await new Promise((closed) => providerServer.close(closed));
});

/** Follows redirects and fills the provider's forms, with one jar of cookies for each site. */
function aBrowser() {
  const jars = new Map<string, Map<string, string>>();

  async function send(url: URL, method = "GET", body: string | URLSearchParams | null = null) {
    const jar = jars.get(url.host) ?? new Map<string, string>();
    jars.set(url.host, jar);
    const cookie = [...jar].map((pair) => pair.join("=")).join("; ");
    const headers = new Headers({ cookie });
    if (typeof body === "string") headers.set("content-type", "application/json");
    const answer = await fetch(url, { method, body, headers, redirect: "manual" });
    for (const set of answer.headers.getSetCookie()) {
      const [name, value] = set.split(";")[0]!.split("=", 2) as [string, string];
      jar.set(name, value);
    }
    return answer;
  }

  async function visit(address: string, form?: Record<string, string>): Promise<{ url: URL; page: string }> {
    const url = new URL(address);
    const answer = await (form ? send(url, "POST", new URLSearchParams(form)) : send(url));
    const next = answer.headers.get("location");
    if (next !== null && !next.includes("signin=")) return visit(new URL(next, url).href);
    return { url: new URL(next ?? url, url), page: await answer.text() };
  }

  async function signInWithGoogle(name: string, guest?: string) {
    let at = await visit(ownAddress + providerSignInAddress("google", "/login?a=1", guest));
    while (!at.url.searchParams.has("signin")) {
      const action = /action="([^"]+)"/.exec(at.page)?.[1];
      const prompt = /name="prompt" value="([^"]+)"/.exec(at.page)?.[1];
      at = await visit(new URL(action!, at.url).href, { prompt: prompt!, login: name, password: "any" });
    }
    return at.url.pathname + at.url.search;
  }

  async function call(name: string): Promise<Account> {
    const answer = await send(new URL(`/api/account/${name}`, ownAddress), "POST", "null");
    return (await answer.json()) as Account;
  }
  return { visit, signInWithGoogle, call };
}

test("a guest who continues with Google keeps the uid, and finds it again elsewhere", async () => {
  const phone = aBrowser();
  const guest = await phone.call("startGuest");
  expect(await phone.signInWithGoogle("mei", guest.uid)).toBe("/login?a=1&signin=new&provider=google");
  const linked = await phone.call("current");
  expect(linked).toMatchObject({ uid: guest.uid, email: "mei@example.org", signInWith: ["google"] });
  expect(photos).toEqual([[guest.uid, PHOTO]]);

  const laptop = aBrowser();
  expect(await laptop.signInWithGoogle("mei")).toBe("/login?a=1&signin=ok&provider=google");
  expect(await laptop.call("current")).toMatchObject({ uid: guest.uid });
});

test("a guest never slips out of what they did into an older account", async () => {
  await aBrowser().signInWithGoogle("lin");
  const phone = aBrowser();
  const guest = await phone.call("startGuest");
  expect(await phone.signInWithGoogle("lin", guest.uid)).toBe(
    "/login?a=1&signin=credential-already-in-use&provider=google",
  );
  expect(await phone.call("current")).toMatchObject({ uid: guest.uid, isGuest: true });
});

test.each([
  ["google?returnTo=https://evil.test/x", /^http:\/\/127.0.0.1:\d+\/interaction/],
  ["google/return?error=access_denied", /\/\?signin=sign-in-failed&provider=google$/],
  ["google/return?code=stolen&state=x", /\/\?signin=sign-in-failed&provider=google$/],
  [
    "microsoft?returnTo=//evil.test/x",
    /^http:\/\/127.0.0.1:\d+\/\?signin=operation-not-allowed&provider=microsoft$/,
  ],
  [
    "microsoft?returnTo=/.//x//evil.test",
    /^http:\/\/127.0.0.1:\d+\/x\/\/evil.test\?signin=operation-not-allowed&provider=microsoft$/,
  ],
])("%s", async (path, end) => {
  const { url } = await aBrowser().visit(`${ownAddress}/api/account/provider/${path}`);
  expect(url.href).toMatch(end);
});
