import type { FastifyInstance } from "fastify";
import { AccountError, LONGEST_PASSWORD, SHORTEST_PASSWORD } from "../../cloud/accounts.ts";
import { escapeHtml } from "../mail/index.ts";
import { PLAIN_PAGE } from "../page.ts";
import type { MailLinks } from "./mailLinks.ts";
import type { LinkKind } from "./table.ts";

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
} as Record<string, string>;

const STYLE = `
  :root { color-scheme: light dark; font: 17px/1.5 system-ui, sans-serif }
  body { min-height: 100dvh; margin: 0; display: grid; place-items: center; background: light-dark(#f2f7fb, #11161b);
    color: light-dark(#17222c, #eef2f5) }
  main { box-sizing: border-box; width: min(100% - 32px, 420px); padding: 32px 24px; border-radius: 30px;
    text-align: center; background: light-dark(#fff, #1c2329) }
  h1 { font-size: 24px; line-height: 1.25; margin: 0 0 8px }
  b { overflow-wrap: anywhere }
  input, button, a { box-sizing: border-box; display: block; width: 100%; min-height: 55px; margin-top: 16px;
    border: 0; border-radius: 28px; padding: 14px 20px; font: inherit }
  [hidden] { display: none }
  input { background: light-dark(#17222c0f, #ffffff17); color: inherit }
  button, a { background: #42a5f5; color: #17222c; font-weight: 600; text-decoration: none }
  [role=alert] { color: light-dark(#bb3232, #ff9a94) }`;

const page = (title: string, body: string) => `<!doctype html><html lang="en"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><meta name="referrer" content="no-referrer">
<title>${title} · Vexilo</title><style>${STYLE}</style></head><body><main><h1>${title}</h1>${body}</main></body></html>`;

const toApp = (publicUrl: string) => `<a href="${escapeHtml(publicUrl)}/">Open Vexilo</a>`;

const expiredPage = (publicUrl: string) =>
  page(
    "This link no longer works",
    `<p>It was used already, or it is too old. You can ask for a new mail in the app.</p>${toApp(publicUrl)}`,
  );

/** A slip that nobody sees would lock people out. */
const newPassword = (name: string, label: string, more = "") =>
  `<input type="password" name="${name}" aria-label="${label}" placeholder="${label}" autocomplete="new-password"
    minlength="${SHORTEST_PASSWORD}" maxlength="${LONGEST_PASSWORD}" required ${more}>`;

function askingPage(kind: LinkKind, address: string, failure = "") {
  const { title, text, button } = ASKING[kind];
  const password = `<input type="email" autocomplete="username" value="${escapeHtml(address)}" hidden>
    ${newPassword("password", "New password", "autofocus")}${newPassword("again", "The same once more")}`;
  return page(
    title,
    `<p>${text}<br><b>${escapeHtml(address)}</b></p>${failure && `<p role="alert">${failure}</p>`}
    <form method="post">${kind === "reset" ? password : ""}<button>${button}</button></form>`,
  );
}

export function addLinkPages(app: FastifyInstance, links: MailLinks, publicUrl: string) {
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
    pages.get<{ Params: { token: string } }>("/api/account/mail/:token", (request, reply) => {
      const link = links.open(request.params.token);
      return reply
        .code(link ? 200 : 410)
        .send(link ? askingPage(link.kind, link.address) : expiredPage(publicUrl));
    });
    pages.post<{ Params: { token: string } }>("/api/account/mail/:token", async (request, reply) => {
      const { token } = request.params;
      const link = links.open(token);
      if (!link) return reply.code(410).send(expiredPage(publicUrl));
      const typed = (name: string) =>
        request.body instanceof URLSearchParams ? (request.body.get(name) ?? "") : "";
      const password = typed("password");
      if (password !== typed("again")) {
        return reply
          .code(400)
          .send(askingPage(link.kind, link.address, "These were two different passwords."));
      }
      try {
        await links.follow(token, password);
        return await reply.send(
          page(ASKING[link.kind].title, `<p>${ASKING[link.kind].done}</p>${toApp(publicUrl)}`),
        );
      } catch (error) {
        if (!(error instanceof AccountError)) throw error;
        const failure = FAILED[error.code];
        return reply
          .code(failure ? 400 : 410)
          .send(failure ? askingPage(link.kind, link.address, failure) : expiredPage(publicUrl));
      }
    });
  });
}
