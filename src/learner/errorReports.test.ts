import { expect, test } from "vitest";
import { CloudError } from "../cloud/errors.ts";
import { APP_VERSION } from "../rules/version.ts";
import { ErrorReports } from "./errorReports.ts";

test("a fault is told once, with the steps before it and without anything personal", () => {
  const sent: string[] = [];
  const reports = new ErrorReports(
    async (report) => sent.push(report),
    () => Date.UTC(2027, 0, 31, 12, 5),
  );
  reports.logBreadcrumb("vh7f3s");
  reports.reportError("save text", new CloudError("unavailable"));
  reports.reportError("load", new TypeError("Failed to fetch"));
  for (let i = 0; i < 3; i++)
    reports.reportError("save text", new Error('No room for "我的秘密" of ada@example.org'));
  expect(sent).toHaveLength(1);
  expect(JSON.parse(sent[0]!)).toMatchObject({
    kind: "error",
    tag: "save text",
    steps: ["12:05:00 vh7f3s"],
    version: APP_VERSION,
  });
  expect(sent[0]).not.toMatch(/秘密|ada@/);
});

test("a fault that only sounds like a lost line is told, also a long one, and again after a tunnel", async () => {
  const sent: string[] = [];
  let online = false;
  const reports = new ErrorReports(async (report) => {
    if (!online) throw new TypeError("Failed to fetch");
    sent.push(report);
  });
  const fail = async () => {
    reports.reportError("list", new TypeError(`this.prefetch is not a function ${"x".repeat(30_000)}`));
    await Promise.resolve();
  };
  await fail();
  online = true;
  await fail();
  await fail();
  expect(sent).toHaveLength(1);
});
