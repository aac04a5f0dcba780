import Fastify from "fastify";
import { expect, test } from "vitest";
import { openAccounts } from "../accounts/index.ts";
import { openNotices } from "../notices/index.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { functionCaller } from "./index.ts";

function aServer() {
  const database = openDatabase(":memory:");
  const forgotten: string[] = [];
  const documents = new Documents(database, Date.now);
  const { accounts } = openAccounts(Fastify(), {
    database,
    publicUrl: "http://localhost",
    now: Date.now,
    reportError: () => {},
    sendMail: async () => {},
    forgetPerson: (uid) => forgotten.push(uid),
  });
  const needs = {
    accounts,
    documents,
    sendMail: async () => {},
    publicUrl: "",
    showNow: () => true,
    push: null,
  };
  const told = openNotices(Fastify(), { ...needs, now: Date.now, reportError: () => {} });
  const call = functionCaller({ accounts, documents, ...told, now: Date.now });
  const aGuest = () => {
    const { uid } = accounts.startGuest({ token: null, place: "here" }).account;
    return { uid, verified: false, guest: true, role: "user" } as const;
  };
  return { documents, call, aGuest, forgotten };
}

test("an app that opens is noted with what the account says, not with what it claims", async () => {
  const { documents, call, aGuest } = aServer();
  const guest = aGuest();
  const device = ["id", "1.2", "7", "de-AT", "", "Phone 9", "17", "", "", "Europe/Vienna"];
  expect(await call(guest, "kratos", device)).toEqual([true, true]);
  expect(documents.read(`athena/${guest.uid}`)).toMatchObject({
    country: "AT",
    timezone: "Europe/Vienna",
    email: null,
    configured_for: 7,
  });
  expect(documents.read(`users/${guest.uid}/private/info`)).toMatchObject({
    device_info: { "Phone 9": { system_locale: "de-AT" } },
  });
  expect(await call(guest, "kratos", { time_zone: "Mars" })).toEqual([true, true]);
});

test("a guest who asks for deletion is gone at once", async () => {
  const { call, aGuest, forgotten } = aServer();
  const guest = aGuest();
  expect(await call(guest, "lethe_v1", null)).toBeNull();
  expect(forgotten).toEqual([guest.uid]);
  expect(await call(guest, "kratos", [])).toEqual([false, false]);
});
