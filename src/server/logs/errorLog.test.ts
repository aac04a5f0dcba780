import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { Ledger } from "../limits/index.ts";
import { ErrorLog } from "./errorLog.ts";

const folder = mkdtempSync(join(tmpdir(), "reports-"));
afterAll(() => rmSync(folder, { recursive: true }));

test("a report keeps the fault and loses what is private", async () => {
  const log = new ErrorLog(folder, () => Date.UTC(2027, 0, 31), new Ledger(() => 0));
  await log.write({
    tag: "vh7f3s",
    text: 'No account anna@example.org: unexpected token in "我的密码 is secret1", 你好',
    stack:
      "at https://vexilo.test/x.js?token=abc:1:2\nat /api/account/mail/eUU8EPEKyt_k3kS5Rl8ixhhvivQMp7Nlg_YFDmIuVeQ",
    password: "secret2",
    steps: ["a", { b: 1 }],
  });
  await log.write("no report");
  const lines = readFileSync(join(folder, "2027-01-31.jsonl"), "utf8").trim().split("\n");
  expect(lines).toHaveLength(1);
  expect(JSON.parse(lines[0]!)).toMatchObject({
    tag: "vh7f3s",
    text: 'No account (address): unexpected token in "…", …',
    stack: "at https://vexilo.test/x.js\nat /api/account/mail/(token)",
  });
  expect(lines[0]).not.toMatch(/secret|anna|abc/);
});

test("a report that is one long word, or nothing but quotes, keeps nobody waiting", async () => {
  const log = new ErrorLog(folder, () => 0, new Ledger(() => 0));
  const start = performance.now();
  for (const letter of ["a", "“", "「", "@"]) await log.write({ tag: "x", text: letter.repeat(59_000) });
  expect(performance.now() - start).toBeLessThan(500);
});
