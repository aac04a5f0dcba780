import { mkdtempSync, readdirSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import Fastify from "fastify";
import { afterAll, expect, test } from "vitest";
import { DAY } from "../../rules/time.ts";
import { sendWaitingMails } from "./index.ts";
import { MailOutbox } from "./mail.ts";
import { addOutboxPage, outboxPath } from "./outboxPage.ts";

const folder = join(mkdtempSync(join(tmpdir(), "outbox-")), "data");
afterAll(() => rmSync(folder, { recursive: true }));

test("with a mail server the mails that waited go out, to the address that holds now, unless their links have ended", async () => {
  const waiting = join(folder, "waiting");
  const outbox = new MailOutbox(join(waiting, "mails"), () => 0);
  const mail = (subject: string, address?: string) =>
    outbox.send({
      to: "mei@example.org",
      subject,
      text: "",
      ...(address && { button: { label: "Go", address: `http://localhost:8080${address}` } }),
    });
  await mail("refused");
  await mail("works", "/api/account/mail/new");
  await mail("ended", "/api/account/mail/old");
  await mail("notice", "/support?a=1");
  const sent: unknown[] = [];
  const settings = { smtpUrl: "smtp://mail", folder: waiting, publicUrl: "https://v.org" };
  const needs = {
    works: (address: string) => (address.includes("/mail/") ? address.endsWith("new") : undefined),
    now: () => 5,
  };
  const send = () =>
    sendWaitingMails(settings, {
      ...needs,
      sendMail: async ({ subject, button }) => {
        if (subject === "refused") throw new Error("No such address");
        sent.push([subject, button?.address]);
      },
    });
  await expect(send()).rejects.toThrow("No such address");
  await expect(send()).rejects.toThrow("No such address");
  expect(sent).toEqual(
    expect.arrayContaining([
      ["works", "https://v.org/api/account/mail/new"],
      ["notice", "https://v.org/support?a=1"],
    ]),
  );
  expect(sent).toHaveLength(2);
});

test("waiting mails show at one address only, which outlasts a restart", async () => {
  const path = outboxPath(folder);
  expect(outboxPath(folder)).toBe(path);
  const app = Fastify();
  let now = 5;
  const outbox = new MailOutbox(join(folder, "mails"), () => now);
  addOutboxPage(app, outbox, path);
  await outbox.send({ to: "mei@example.org", subject: "<b>Hi</b>", text: "Welcome" });

  for (const url of ["/api/outbox", "/api/outbox/", "/api/outbox/guess"]) {
    expect((await app.inject(url)).statusCode, url).toBe(404);
  }
  expect((await app.inject(path)).json()).toMatchObject([{ to: "mei@example.org", sent: 5 }]);
  const page = await app.inject({ url: path, headers: { accept: "text/html" } });
  expect(page.body).toContain("&lt;b&gt;Hi&lt;/b&gt;");

  // A class signs up, and somebody asks again and again.
  const confirm = { subject: "Confirm", text: "" };
  for (let pupil = 0; pupil < 60; pupil++) await outbox.send({ to: `${pupil}@example.org`, ...confirm });
  now = 6;
  for (let more = 0; more < 60; more++) await outbox.send({ to: "tom@example.org", ...confirm });
  expect((await outbox.latest()).map(({ to }) => to)).toEqual(
    expect.arrayContaining(["mei@example.org", "0@example.org"]),
  );
  expect(readdirSync(join(folder, "mails"))).toHaveLength(62);
  now += 8 * DAY;
  await outbox.send({ to: "tom@example.org", ...confirm });
  expect(readdirSync(join(folder, "mails"))).toHaveLength(1);
});
