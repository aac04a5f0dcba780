import type { IncomingHttpHeaders } from "node:http";
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { AccountError, type AccountCall, type AccountCalls, type Provider } from "../../cloud/account.ts";
import { networkOf } from "../limits/index.ts";
import type { Caller, PersonOf } from "../person.ts";
import type { Accounts, NewLogin } from "./accounts.ts";
import { LOGIN_LASTS } from "./accountTable.ts";
import { cookieText, readCookie } from "./cookie.ts";

const COOKIE = "vexilo_login";
const DEVICE_COOKIE = "vexilo_device";
/** Ours are shorter. Anybody can send a cookie of their own, and it is remembered. */
const LONGEST_DEVICE = 100;

interface AccountRoutes {
  readonly accounts: Accounts;
  readonly publicUrl: string;
  readonly providers: readonly Provider[];
  readonly phoneKeyOf: (uid: string) => Promise<readonly number[]>;
  readonly reportError: (tag: string, error: unknown) => void;
}

const tokenOf = (headers: IncomingHttpHeaders) => readCookie(headers, COOKIE);

export const callerOf = (request: FastifyRequest): Caller => ({
  token: tokenOf(request.headers),
  device: readCookie(request.headers, DEVICE_COOKIE)?.slice(0, LONGEST_DEVICE) ?? null,
  network: networkOf(request.ip),
});

/** The person behind the cookie, for the socket and every other route. */
export const personFinder =
  (accounts: Accounts): PersonOf =>
  ({ headers }) =>
    accounts.person(tokenOf(headers));

/** Browsers name the site that a request comes from; only our own may act for the person (against CSRF). */
export function isOwnSite({ origin, host }: IncomingHttpHeaders, publicUrl: string): boolean {
  if (origin === undefined) return true;
  return origin === new URL(publicUrl).origin || (URL.canParse(origin) && new URL(origin).host === host);
}

const keepCookie = (reply: FastifyReply, name: string, value: string, publicUrl: string) =>
  reply.header("set-cookie", cookieText(name, value, LOGIN_LASTS, publicUrl.startsWith("https:")));

/** From now on this browser is known to be one of that person. */
export const keepDevice = (reply: FastifyReply, device: string, publicUrl: string) =>
  keepCookie(reply, DEVICE_COOKIE, device, publicUrl);

export function keepLogin(
  reply: FastifyReply,
  { token, device }: Pick<NewLogin, "token" | "device">,
  publicUrl: string,
) {
  keepCookie(reply, COOKIE, token, publicUrl);
  if (device !== null) keepDevice(reply, device, publicUrl);
}

function textField(argument: unknown, name: string): string {
  const value = typeof argument === "object" && argument ? Object.entries(argument) : [];
  const text = value.find(([key]) => key === name)?.[1];
  // Half a character fits no name.
  if (typeof text !== "string" || !text.isWellFormed()) throw new AccountError("invalid-credential");
  return text;
}

const optionalField = (argument: unknown, name: string) =>
  typeof argument === "object" && argument && name in argument ? textField(argument, name) : null;

type Handlers = {
  [Name in AccountCall]: (
    argument: unknown,
    caller: Caller,
    reply: FastifyReply,
  ) => AccountCalls[Name][1] | Promise<AccountCalls[Name][1]>;
};

function handlers({ accounts, publicUrl, providers, phoneKeyOf }: AccountRoutes): Handlers {
  const enter = (reply: FastifyReply, signedIn: NewLogin) => {
    keepLogin(reply, signedIn, publicUrl);
    return signedIn.account;
  };
  const emailAndPassword = (argument: unknown) => ({
    email: textField(argument, "email"),
    password: textField(argument, "password"),
  });
  return {
    current(_, { token }, reply) {
      const account = accounts.current(token);
      if (account && accounts.renew(token!)) keepLogin(reply, { token: token!, device: null }, publicUrl);
      return account;
    },
    async phoneKey(_, { token }) {
      const uid = accounts.person(token)?.uid;
      return uid === undefined ? null : { uid, key: await phoneKeyOf(uid) };
    },
    whyEnded: (_, { token }) => accounts.whyEnded(token),
    async startGuest(_, caller, reply) {
      await accounts.waitForRoom(caller);
      return enter(reply, accounts.startGuest(caller));
    },
    signUp: async (argument, caller, reply) =>
      enter(
        reply,
        await accounts.signUp(caller, {
          ...emailAndPassword(argument),
          guest: optionalField(argument, "guest"),
        }),
      ),
    signIn: async (argument, caller, reply) =>
      enter(reply, await accounts.signIn(caller, emailAndPassword(argument))),
    signOut(_, caller, reply) {
      accounts.signOut(caller);
      reply.header("set-cookie", cookieText(COOKIE, "", 0, publicUrl.startsWith("https:")));
      return null;
    },
    async reauthenticate(argument, caller) {
      await accounts.reauthenticate(caller, textField(argument, "password"));
      return null;
    },
    checkNewEmail(argument, caller) {
      accounts.checkNewEmail(caller, textField(argument, "email"));
      return null;
    },
    async changeEmail(argument, caller) {
      await accounts.changeEmail(caller, textField(argument, "email"));
      return null;
    },
    async sendVerification(_, caller) {
      await accounts.sendVerification(caller);
      return null;
    },
    sendPasswordReset(argument, caller) {
      accounts.sendPasswordReset(caller, textField(argument, "email"));
      return null;
    },
    setDisplayName: (argument, caller) => accounts.setDisplayName(caller, textField(argument, "name")),
    providers: () => providers,
  };
}

export function addAccountRoutes(app: FastifyInstance, routes: AccountRoutes) {
  for (const [name, handle] of Object.entries(handlers(routes))) {
    app.post(`/api/account/${name}`, { bodyLimit: 10_000 }, async (request, reply) => {
      reply.header("cache-control", "no-store");
      try {
        if (!isOwnSite(request.headers, routes.publicUrl)) throw new AccountError("operation-not-allowed");
        const answer = await handle(request.body, callerOf(request), reply);
        // Fastify sends nothing at all for null.
        return await reply.type("application/json").send(JSON.stringify(answer));
      } catch (error) {
        const refusal = error instanceof AccountError ? error : new AccountError("internal-error");
        if (refusal !== error) routes.reportError(`account/${name}`, error);
        return reply.code(refusal.code === "too-many-requests" ? 429 : 400).send({ error: refusal.code });
      }
    });
  }
}
