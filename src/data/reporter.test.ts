/*
 * Hands a Reporter five faults, with a sender that collects reports instead of posting them, and
 * checks which go out and in what form.
 */
import { expect, test } from "vitest";
import { AccountError } from "../cloud/accounts.ts";
import { CloudError } from "../cloud/errors.ts";
import type { Report } from "../cloud/reports.ts";
import { Reporter } from "./reporter.ts";

test("faults are reported with the steps before them, lost connections are not", () => {
  const sent: Report[] = [];
  const { reportError, logBreadcrumb } = new Reporter(async (report) => void sent.push(report));
  logBreadcrumb("vh7f3s");
  logBreadcrumb("cb09da", 3);
  reportError("k2", new CloudError("unavailable"));
  reportError("k3", new AccountError("network-request-failed"));
  reportError("k4", new TypeError("Failed to fetch"));
  // The same class as k3, but this code is no network trouble, so it is sent.
  reportError("k5", new AccountError("internal-error"));
  // A bare string gets wrapped in an Error, hence the "Error: " before its text.
  reportError("k6", 'no "secret" here');
  expect(sent).toMatchObject([
    { tag: "k5", text: "AccountError: internal-error", steps: ["[vh7f3s]", "[cb09da] 3"] },
    { tag: "k6", text: 'Error: no "…" here' },
  ]);
});
