import Fastify from "fastify";
import { expect, test, vi } from "vitest";
import { HOUR } from "../../rules/time.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { startJobs } from "./index.ts";

test("jobs run at the start and in their time, also after a failure, until the server closes", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const app = Fastify();
  const runs = { reminders: 0, accounts: 0 };
  const reported: string[] = [];
  startJobs(app, {
    folder: ".",
    sureNow: Date.now,
    forgetRest: async () => {},
    documents: new Documents(openDatabase(":memory:"), Date.now),
    accounts: {
      leaving: () => [],
      get: () => null,
      confirmedSince: () => undefined,
      async removeDue() {
        runs.accounts++;
        throw new Error("no disk");
      },
    },
    reminders: {
      async sendDue() {
        runs.reminders++;
      },
    },
    files: { removeUnsent: async () => {} },
    reportError: (name) => reported.push(name),
  });
  await app.ready();
  expect(runs).toEqual({ reminders: 1, accounts: 1 });
  await vi.advanceTimersByTimeAsync(HOUR);
  expect(runs).toEqual({ reminders: 61, accounts: 2 });
  expect(reported).toContain("remove-accounts");
  await app.close();
  await vi.advanceTimersByTimeAsync(HOUR);
  expect(runs).toEqual({ reminders: 61, accounts: 2 });
  vi.useRealTimers();
});
