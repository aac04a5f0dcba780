import Fastify from "fastify";
import { mkdtempSync, readdirSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { Outbox } from "./mail.ts";
import { addOutboxPage, outboxPath } from "./outboxPage.ts";

const folder = join(mkdtempSync(join(tmpdir(), "outbox-")), "data");
afterAll(() => rmSync(folder, { recursive: true }));

test("waiting mails show at one address only, which outlasts a restart", async () => {
  const path = outboxPath(folder);
  expect(outboxPath(folder)).toBe(path);
  const app = Fastify();
  const outbox = new Outbox(join(folder, "mails"), () => 5);
  addOutboxPage(app, outbox, path);
  await outbox.send({ to: "mei@example.org", subject: "<b>Hi</b>", text: "Welcome" });

  for (const url of ["/api/outbox", "/api/outbox/", "/api/outbox/guess"]) {
    expect((await app.inject(url)).statusCode, url).toBe(404);
  }
  expect((await app.inject(path)).json()).toMatchObject([{ to: "mei@example.org", sent: 5 }]);
  const page = await app.inject({ url: path, headers: { accept: "text/html" } });
  expect(page.body).toContain("&lt;b&gt;Hi&lt;/b&gt;");

  for (let more = 0; more < 50; more++) await outbox.send({ to: "tom@example.org", subject: "", text: "" });
  expect(readdirSync(join(folder, "mails"))).toHaveLength(50);
});
