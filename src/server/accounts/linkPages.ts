import type { FastifyInstance, FastifyRequest } from "fastify";
import {
  AccountError,
  LONGEST_PASSWORD,
  type Provider,
  providerSignInAddress,
  SHORTEST_PASSWORD,
} from "../../cloud/account.ts";
import { escapeHtml } from "../mail/index.ts";
import { PLAIN_PAGE } from "../page.ts";
import { callerOf, keepDevice } from "./accountRoutes.ts";
import type { LinkKind, MailLink } from "./accountTable.ts";
import type { MailLinks, Proof } from "./mailLinks.ts";

/**
 * The pages behind the links of mails. They work in every browser and mail program, without the app.
 * Opening one changes nothing, since mail programs look at links before people do: the button does.
 */
const ASKING: Record<LinkKind, { title: string; text: string; button: string; done: string }> = {
  verify: {
    title: "Confirm your address",
    text: "Is this your email address?",
    button: "Yes, confirm",
    done: "Thank you! Your address is confirmed.",
  },
  change: {
    title: "Use your new address",
    text: "From now on you sign in with this address.",
    button: "Use this address",
    done: "Done! Please sign in with your new address.",
  },
  reset: {
    title: "Choose a new password",
    text: `It needs at least ${SHORTEST_PASSWORD} characters.`,
    button: "Save password",
    done: "Done! You can sign in with your new password.",
  },
};

const FAILED = {
  "weak-password": `This password is too weak. Please take at least ${SHORTEST_PASSWORD} characters, and not your address.`,
  "email-already-in-use": "Another account uses this address already.",
  "wrong-password": "This is not the password of the account.",
  "too-many-requests": "These were too many tries. Please wait a few minutes.",
} as Record<string, string>;

const STYLE = `
  :root { color-scheme: light dark; font: 1.0625rem/1.5 system-ui, sans-serif }
  body { min-height: 100dvh; margin: 0; display: grid; place-items: center; background: light-dark(#f2f7fb, #11161b);
    color: light-dark(#17222c, #eef2f5) }
  main { box-sizing: border-box; width: min(100% - 32px, 420px); padding: 32px 24px; border-radius: 30px;
    text-align: center; background: light-dark(#fff, #1c2329) }
  h1 { font-size: 1.5rem; line-height: 1.25; margin: 0 0 8px }
  b { overflow-wrap: anywhere }
  input, button, a { box-sizing: border-box; display: block; width: 100%; min-height: 55px; margin-top: 16px;
    border: 0; border-radius: 28px; padding: 14px 20px; font: inherit }
  main p a { display: inline; padding: 0; background: none; color: inherit; text-decoration: underline }
  [hidden] { display: none }
  input { background: light-dark(#17222c0f, #ffffff17); color: inherit }
  button, a { background: #42a5f5; color: #17222c; font-weight: 600; text-decoration: none }
  [role=alert] { color: light-dark(#bb3232, #ff9a94) }
  /* It comes where the button was: the second tap of a double one would open the app before anything was read. */
  main > a { animation: rest 0.5s }
  @keyframes rest { from, to { pointer-events: none } }`;

const page = (title: string, body: string) => `<!doctype html><html lang="en"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><meta name="referrer" content="no-referrer">
<link rel="icon" href="/icon.svg"><title>${title} · Vexilo</title><style>${STYLE}</style></head><body><main><h1>${title}</h1>${body}</main></body></html>`;

const toApp = (publicUrl: string) => `<a href="${escapeHtml(publicUrl)}/">Open Vexilo</a>`;

const expiredPage = (publicUrl: string) =>
  page(
    "This link no longer works",
    `<p>It was used already, or it is too old. You can ask for a new mail in the app.</p>${toApp(publicUrl)}`,
  );

const donePage = (kind: LinkKind, publicUrl: string) =>
  page(ASKING[kind].title, `<p>${ASKING[kind].done}</p>${toApp(publicUrl)}`);

/** A slip that nobody sees would lock people out. */
const newPassword = (name: string, label: string, more = "") =>
  `<input type="password" name="${name}" aria-label="${label}" placeholder="${label}" autocomplete="new-password"
    minlength="${SHORTEST_PASSWORD}" maxlength="${LONGEST_PASSWORD}" required ${more}>`;

/** For people whose address somebody else has typed. */
const NOT_MINE: Record<LinkKind, string> = {
  verify:
    'Did you never sign up, or forget the password? Choose “Forgot password” <a href="/login">in the app</a>: then nobody else gets in.',
  change: "You didn’t ask for this? Close this page, and nothing will change.",
  reset: "",
};

const NOT_SIGNED_IN =
  "That didn’t work. Maybe somebody else is signed in to the app in this browser: open this link where you are.";

const NAMES: Record<Provider, string> = { google: "Google", microsoft: "Microsoft" };

const FIELDS = {
  new: newPassword("password", "New password", "autofocus") + newPassword("again", "The same once more"),
  present: `<input type="password" name="password" aria-label="Vexilo password"
    placeholder="Vexilo password" autocomplete="current-password" maxlength="${LONGEST_PASSWORD}" required>`,
};

/** `signIn`: where a provider vouches for people, who then come back to this page. */
function askingPage(
  { kind, address }: MailLink,
  proof: Proof,
  signIn: (provider: Provider) => string,
  failure = "",
) {
  const { title, text, button } = ASKING[kind];
  const fields = kind === "reset" ? FIELDS.new : proof === "password" ? FIELDS.present : "";
  const user = fields && `<input type="email" autocomplete="username" value="${escapeHtml(address)}" hidden>`;
  const way =
    typeof proof === "string"
      ? `<form method="post">${user}${fields}<button>${button}</button></form>`
      : proof.map((one) => `<a href="${escapeHtml(signIn(one))}">Sign in with ${NAMES[one]}</a>`).join("");
  return page(
    title,
    `<p>${text}<br><b>${escapeHtml(address)}</b></p>${failure && `<p role="alert">${failure}</p>`}
    ${way}${proof === "none" ? "" : `<p>${NOT_MINE[kind]}</p>`}`,
  );
}

interface OfLink {
  Params: { token: string };
  Querystring: { signin?: string };
}

export function addLinkPages(app: FastifyInstance, links: MailLinks, publicUrl: string) {
  function asking(request: FastifyRequest<OfLink>, link: MailLink, failure?: string) {
    const caller = callerOf(request);
    const returnTo = `/api/account/mail/${request.params.token}`;
    const signIn = (provider: Provider) =>
      providerSignInAddress(provider, returnTo, links.uidOf(caller) ?? "");
    return askingPage(link, links.proof(link, caller), signIn, failure);
  }

  void app.register(async (pages) => {
    pages.addContentTypeParser(
      "application/x-www-form-urlencoded",
      { parseAs: "string", bodyLimit: 10_000 },
      (_, body, done) => done(null, new URLSearchParams(String(body))),
    );
    pages.addHook("onRequest", async (_, reply) => {
      reply.type("text/html; charset=utf-8").headers({
        "cache-control": "no-store",
        "referrer-policy": "no-referrer",
        "content-security-policy": PLAIN_PAGE,
      });
    });
    pages.get<OfLink>("/api/account/mail/:token", (request, reply) => {
      const link = links.open(request.params.token);
      if (!link) return reply.code(410).send(expiredPage(publicUrl));
      const { signin = "ok" } = request.query;
      return reply.send(asking(request, link, ["ok", "new", "kept"].includes(signin) ? "" : NOT_SIGNED_IN));
    });
    pages.post<OfLink>("/api/account/mail/:token", async (request, reply) => {
      const { token } = request.params;
      const caller = callerOf(request);
      const form = request.body instanceof URLSearchParams ? request.body : new URLSearchParams();
      const password = form.get("password") ?? "";
      /** Of two forms that a double tap sends, browsers show the answer to the second. */
      const answerUsed = async () => {
        const done = await links.justDone(token, caller, password);
        return done ? reply.send(donePage(done, publicUrl)) : reply.code(410).send(expiredPage(publicUrl));
      };
      const link = links.open(token);
      if (!link) return answerUsed();
      if (link.kind === "reset" && password !== form.get("again")) {
        return reply.code(400).send(asking(request, link, "These were two different passwords."));
      }
      try {
        const { device } = await links.follow(token, caller, password);
        if (device !== undefined) keepDevice(reply, device, publicUrl);
        return await reply.send(donePage(link.kind, publicUrl));
      } catch (error) {
        if (!(error instanceof AccountError)) throw error;
        const failure = FAILED[error.code];
        return failure ? await reply.code(400).send(asking(request, link, failure)) : await answerUsed();
      }
    });
  });
}
