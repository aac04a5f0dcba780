import Fastify from "fastify";
import type { Data, Value } from "../../cloud/documents.ts";
import { CLOUD_FUNCTIONS, type FunctionName } from "../../cloud/functions.ts";
import type { FileKind } from "../../cloud/uploads.ts";
import type { Dictionary } from "../../rules/dictionary/index.ts";
import type { UserRole } from "../../rules/records/codes.ts";
import { openAccounts } from "../accounts/index.ts";
import { openWorkshop } from "../articles/workshop.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import type { Files } from "../files/index.ts";
import type { Judge } from "../judging/judge.ts";
import { Ledger } from "../limits/index.ts";
import type { Mail } from "../mail/index.ts";
import { openNotices } from "../notices/index.ts";
import type { Person } from "../person.ts";
import { functionCaller } from "./index.ts";

/** A server in memory, for tests of its functions. */
export function aServer({ judge }: { judge?: Judge } = {}) {
  const database = openDatabase(":memory:");
  const forgottenUids: string[] = [];
  const documents = new Documents(database, Date.now);
  const ledger = new Ledger(Date.now);
  const { accounts } = openAccounts(Fastify(), {
    database,
    ledger,
    publicUrl: "http://localhost",
    now: Date.now,
    sureNow: Date.now,
    reportError: () => {},
    sendMail: async () => {},
    phoneKeyOf: async () => [],
  });
  accounts.listen({ leaves: (uid) => void forgottenUids.push(uid) });
  const notices: unknown[][] = [];
  const mails: Mail[] = [];
  /** Otherwise notices go by mail. */
  const apps = { areOpen: true };
  const needs = {
    accounts,
    documents,
    ledger,
    sendMail: async (mail: Mail) => void mails.push(mail),
    publicUrl: "",
    showNow: (uid: string, { title, address }: Data) =>
      apps.areOpen && notices.push([uid, title, address]) > 0,
    push: null,
  };
  const notifying = openNotices({ ...needs, now: Date.now, reportError: () => {} });
  const words = Array.from("我你喝茶叫吗").concat("什么", "名字");
  const dictionary = {
    formOf: (word) => (word === "吗" ? "嗎" : undefined),
    find: (word) => (words.includes(word) ? words.indexOf(word) : undefined),
    longestFrom: () => 2,
    cell: () => "",
    column: () => "",
  } as Pick<Dictionary, "formOf" | "find" | "longestFrom" | "cell" | "column"> as Dictionary;
  const kinds: Readonly<Record<string, string>> = { 茶: "noun", 喜欢: "verb" };
  const find = (word: string) =>
    kinds[word] ? { readings: ["cha2"], senses: [["tea"]], isListed: true, kind: kinds[word] } : undefined;
  const workshop = openWorkshop({
    dictionary,
    book: { find, levelOf: () => 1 },
    simplify: (text) => text.replaceAll("嗎", "吗"),
    isTraditional: (text) => text.includes("嗎") || undefined,
  });
  const removedFiles: string[] = [];
  const files = {
    async remove(_kind: FileKind, _uid: string, path: string) {
      if (path) removedFiles.push(path);
    },
  } as unknown as Files;
  const callByCode = functionCaller({
    drawingsKey: new Uint8Array(32),
    accounts,
    documents,
    ledger,
    files,
    ...notifying,
    workshop,
    judge,
    now: Date.now,
  });
  const call = (person: Person, name: FunctionName, argument: Value) =>
    callByCode(person, CLOUD_FUNCTIONS[name].code, argument);
  const aGuest = () => {
    const { uid } = accounts.startGuest({ token: null, device: null, network: "here" }).account;
    return { uid, verified: false, guest: true, role: "user", since: 0 } as const;
  };
  /** Somebody with an account, and a profile of this name. */
  const aPerson = (name: string, role: UserRole = "user"): Person => {
    const person = { ...aGuest(), guest: false, role };
    database.prepare("update accounts set role = ? where uid = ?").run(role, person.uid);
    void documents.put({ do: "set", path: `users/${person.uid}`, data: { user_id: person.uid, name } });
    return person;
  };
  return {
    accounts,
    documents,
    workshop,
    call,
    callByCode,
    aGuest,
    aPerson,
    notices,
    mails,
    apps,
    forgottenUids,
    removedFiles,
  };
}
