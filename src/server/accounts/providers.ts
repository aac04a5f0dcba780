import type { FastifyInstance, FastifyRequest } from "fastify";
import * as openid from "openid-client";
import { AccountError, accountErrorCode, PROVIDERS, type Provider } from "../../cloud/account.ts";
import { MINUTE } from "../../rules/time.ts";
import { callerOf, keepLogin } from "./accountRoutes.ts";
import type { Accounts, NewLogin } from "./accounts.ts";
import type { Identity } from "./accountTable.ts";
import { cookieText, readCookie } from "./cookie.ts";

export interface ProviderSettings {
  readonly clientId: string;
  readonly clientSecret: string;
  /** Another OpenID Connect provider in the place of the usual one, as tests have. */
  readonly issuer?: string;
}

const ISSUERS: Record<Provider, string> = {
  google: "https://accounts.google.com",
  microsoft: "https://login.microsoftonline.com/common/v2.0",
};

/** GOOGLE_CLIENT_ID with GOOGLE_CLIENT_SECRET, the same for MICROSOFT; each may name a GOOGLE_ISSUER. */
export function providersFrom(variables: Readonly<Record<string, string | undefined>>) {
  const providers: Partial<Record<Provider, ProviderSettings>> = {};
  for (const provider of PROVIDERS) {
    const value = (name: string) => variables[`${provider.toUpperCase()}_${name}`];
    const [clientId, clientSecret, issuer] = [value("CLIENT_ID"), value("CLIENT_SECRET"), value("ISSUER")];
    if (clientId && clientSecret) providers[provider] = { clientId, clientSecret, ...(issuer && { issuer }) };
  }
  return providers;
}

/** What must come back from the provider to the same browser; kept in a cookie of its own meanwhile. */
interface Underway {
  readonly provider: Provider;
  readonly state: string;
  readonly nonce: string;
  readonly verifier: string;
  readonly returnTo: string;
  /** The guest who is to be linked. */
  readonly guest: string | null;
}
const UNDERWAY = "vexilo_provider";
const UNDERWAY_LASTS = 15 * MINUTE;

interface ProviderRoutes {
  readonly accounts: Accounts;
  readonly publicUrl: string;
  readonly settings: Readonly<Partial<Record<Provider, ProviderSettings>>>;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** Only a page of the app: otherwise a link could use our sign-in to send people elsewhere. */
function ownPath(path: unknown, publicUrl: string): string {
  const url = typeof path === "string" && URL.canParse(path, publicUrl) ? new URL(path, publicUrl) : null;
  // With two slashes at the beginning a path names another site.
  const own = url?.origin === new URL(publicUrl).origin ? url.pathname + url.search : "/";
  return own.replace(/^\/+/, "/");
}

function readUnderway(request: FastifyRequest): Underway {
  const cookie = readCookie(request.headers, UNDERWAY);
  if (cookie === null) throw new AccountError("sign-in-failed");
  return JSON.parse(Buffer.from(cookie, "base64url").toString()) as Underway;
}

const textOrNull = (value: unknown) => (typeof value === "string" && value !== "" ? value : null);

/** Sign-in with Google and Microsoft: the browser goes there and comes back with a code. */
export function addProviderRoutes(app: FastifyInstance, routes: ProviderRoutes) {
  const { accounts, publicUrl, settings, reportError } = routes;
  const secure = publicUrl.startsWith("https:");
  const configurations = new Map<Provider, Promise<openid.Configuration>>();

  function configuration(provider: Provider): Promise<openid.Configuration> {
    const own = settings[provider];
    if (!own) throw new AccountError("operation-not-allowed");
    const issuer = new URL(own.issuer ?? ISSUERS[provider]);
    const insecure = issuer.protocol === "http:" ? { execute: [openid.allowInsecureRequests] } : {};
    const finding =
      configurations.get(provider) ??
      openid
        .discovery(issuer, own.clientId, own.clientSecret, undefined, insecure)
        .catch((error: unknown) => {
          configurations.delete(provider);
          throw error;
        });
    configurations.set(provider, finding);
    return finding;
  }

  const redirectAddress = (provider: Provider) => `${publicUrl}/api/account/provider/${provider}/return`;

  async function identityFrom(request: FastifyRequest, underway: Underway): Promise<Identity> {
    const address = new URL(request.url, publicUrl);
    if (address.searchParams.get("error") === "access_denied") throw new AccountError("web-context-canceled");
    const tokens = await openid.authorizationCodeGrant(await configuration(underway.provider), address, {
      pkceCodeVerifier: underway.verifier,
      expectedState: underway.state,
      expectedNonce: underway.nonce,
    });
    const claims = tokens.claims();
    if (!claims) throw new AccountError("sign-in-failed");
    return {
      provider: underway.provider,
      subject: claims.sub,
      email: textOrNull(claims.email),
      emailVerified: claims.email_verified === true,
      name: textOrNull(claims.name),
      photo: textOrNull(claims.picture),
    };
  }

  function refusalOf(tag: string, error: unknown) {
    if (error instanceof AccountError) return error.code;
    reportError(tag, error);
    return error instanceof TypeError ? "network-request-failed" : "sign-in-failed";
  }

  const backToApp = (returnTo: string, provider: Provider, result: string) => {
    const url = new URL(returnTo, publicUrl);
    url.searchParams.set("signin", result);
    url.searchParams.set("provider", provider);
    return url.pathname + url.search;
  };

  const resultOf = ({ account, isNew }: NewLogin) =>
    account.deletedAt !== null ? "kept" : isNew ? "new" : "ok";

  for (const provider of PROVIDERS) {
    app.get<{ Querystring: { returnTo?: string; guest?: string } }>(
      `/api/account/provider/${provider}`,
      async (request, reply) => {
        const returnTo = ownPath(request.query.returnTo, publicUrl);
        try {
          const server = await configuration(provider);
          const underway: Underway = {
            provider,
            state: openid.randomState(),
            nonce: openid.randomNonce(),
            verifier: openid.randomPKCECodeVerifier(),
            returnTo,
            guest: textOrNull(request.query.guest),
          };
          const value = Buffer.from(JSON.stringify(underway)).toString("base64url");
          reply.header("set-cookie", cookieText(UNDERWAY, value, UNDERWAY_LASTS, secure));
          const address = openid.buildAuthorizationUrl(server, {
            redirect_uri: redirectAddress(provider),
            scope: "openid email profile",
            state: underway.state,
            nonce: underway.nonce,
            code_challenge: await openid.calculatePKCECodeChallenge(underway.verifier),
            code_challenge_method: "S256",
            // The usual ones let people choose an account each time; others may not know the word.
            ...(settings[provider]?.issuer ? {} : { prompt: "select_account" }),
          });
          return await reply.redirect(address.href);
        } catch (error) {
          return reply.redirect(backToApp(returnTo, provider, refusalOf(`${provider}-start`, error)));
        }
      },
    );

    app.get(`/api/account/provider/${provider}/return`, async (request, reply) => {
      let returnTo = "/";
      reply.header("set-cookie", cookieText(UNDERWAY, "", 0, secure));
      try {
        const underway = readUnderway(request);
        returnTo = ownPath(underway.returnTo, publicUrl);
        if (underway.provider !== provider) throw new AccountError("sign-in-failed");
        const identity = await identityFrom(request, underway);
        const signedIn = accounts.signInWithIdentity(callerOf(request), identity, underway.guest);
        keepLogin(reply, signedIn, publicUrl);
        return await reply.redirect(backToApp(returnTo, provider, resultOf(signedIn)));
      } catch (error) {
        const code = accountErrorCode(refusalOf(`${provider}-return`, error));
        return reply.redirect(backToApp(returnTo, provider, code));
      }
    });
  }
}
