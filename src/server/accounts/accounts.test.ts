import Fastify from "fastify";
import { expect, onTestFinished, test, vi } from "vitest";
import {
  DELETION_GRACE,
  MOST_SIGN_INS,
  SHORTEST_PASSWORD,
  type Account,
  type AccountCall,
} from "../../cloud/account.ts";
import { DAY, HOUR, MINUTE } from "../../rules/time.ts";
import { Documents, openDatabase, Outboxes } from "../documents/index.ts";
import { endAccount } from "../forgetPerson.ts";
import { Ledger } from "../limits/index.ts";
import type { Mail } from "../mail/index.ts";
import type { Caller } from "../person.ts";
import { addAccountRoutes, personFinder } from "./accountRoutes.ts";
import { Accounts } from "./accounts.ts";
import { addLinkPages } from "./linkPages.ts";

const URL = "http://vexilo.test";
const ANNA = { email: "anna@example.org", password: "  correct horse " };

const SOMEBODY = { token: null, device: null, network: "10.0.0.1" };
const BY_GOOGLE = { provider: "google", subject: "1", name: null, photo: null } as const;

/** A server with nobody on it, and one browser that keeps its cookie. */
function aServer({ mailFails = false } = {}) {
  const app = Fastify();
  const mails: Mail[] = [];
  const forgotten: string[] = [];
  const clock: { now: number; sure?: number } = { now: Date.UTC(2027, 0, 31) };
  const database = openDatabase(":memory:");
  const accounts = new Accounts({
    database,
    ledger: new Ledger(() => clock.now),
    publicUrl: URL,
    adminEmail: "Head@Example.org",
    passwordWork: { N: 1024, r: 8, p: 1 },
    now: () => clock.now,
    sureNow: () => clock.sure ?? clock.now,
    reportError: () => {},
    sendMail: async (mail) => {
      if (mailFails) throw new Error("no mail server");
      mails.push(mail);
    },
  });
  accounts.listen({ leaves: (uid) => void forgotten.push(uid) });
  addAccountRoutes(app, {
    accounts,
    publicUrl: URL,
    providers: [],
    phoneKeyOf: async () => [],
    reportError: () => {},
  });
  addLinkPages(app, accounts.links, URL);

  function aBrowser(remoteAddress = "10.0.0.1") {
    const cookies = new Map<string, string>();
    const send = async (url: string, payload: string, more: Record<string, string>) => {
      const headers = { cookie: [...cookies].map((one) => one.join("=")).join(";"), ...more };
      const answer = await app.inject({ remoteAddress, method: "POST", url, headers, payload });
      for (const { name, value } of answer.cookies) cookies.set(name, value);
      return answer;
    };
    const call = async (name: AccountCall, argument: object | null = null, headers = {}) => {
      const more = { "content-type": "application/json", ...headers };
      return (await send(`/api/account/${name}`, JSON.stringify(argument), more)).json();
    };
    /** The button behind the link of a mail. `browser`: the headers of another one, which is signed in. */
    async function press(mail: Mail | undefined, form = "", browser = {}) {
      const payload = form.includes("&") ? form : `${form}&${form.replace("password", "again")}`;
      const headers = { "content-type": "application/x-www-form-urlencoded", ...browser };
      return (await send(mail!.button!.address.slice(URL.length), payload, headers)).statusCode;
    }
    const headers = () => ({ cookie: `vexilo_login=${cookies.get("vexilo_login")}` });
    return { call, press, headers, person: (its = headers()) => personFinder(accounts)({ headers: its }) };
  }

  /** From now on nothing fits into this table. Returns the way to make room again. */
  function fill(table: string, step: "update" | "insert") {
    database.exec(`create trigger full before ${step} on ${table} begin select raise(fail, 'full'); end`);
    return () => database.exec("drop trigger full");
  }
  const elsewhere = aBrowser();
  return {
    accounts,
    database,
    clock,
    mails,
    forgotten,
    aBrowser,
    fill,
    ...aBrowser(),
    press: elsewhere.press,
  };
}

test("a guest who signs up keeps the uid, and the mail confirms the address", async () => {
  const { call, headers, person, mails, press, aBrowser, clock } = aServer();
  const guest: Account = await call("startGuest");
  const old = headers();
  expect(guest).toMatchObject({ isGuest: true, email: null, role: "user" });

  const typed = { ...ANNA, email: " Anna@Example.org " };
  expect(await call("signUp", { ...typed, guest: "another guest" })).toEqual({ error: "user-mismatch" });
  const account: Account = await call("signUp", { ...typed, guest: guest.uid });
  expect(account).toMatchObject({ uid: guest.uid, isGuest: false, email: ANNA.email, emailVerified: false });
  expect(person()).toEqual({
    uid: guest.uid,
    email: ANNA.email,
    verified: false,
    role: "user",
    guest: false,
    since: Date.UTC(2027, 0, 31) / DAY,
  });
  expect(person(old)).toBeNull();
  // The answer was lost: the phone asks once more.
  expect(await aBrowser().call("signUp", { ...typed, guest: guest.uid })).toMatchObject({ uid: guest.uid });
  expect(await aBrowser().call("signUp", { ...typed, password: "guessed it", guest: guest.uid })).toEqual({
    error: "invalid-credential",
  });

  expect(await press(mails[0], "", headers())).toBe(200);
  expect(await call("current")).toMatchObject({ emailVerified: true });
  clock.now += MINUTE;
  expect(await press(mails[0], "", headers())).toBe(410);
});

test("anyone who signs up after a guest who left without a connection gets nothing of theirs", async () => {
  const { call } = aServer();
  const guest: Account = await call("startGuest");
  const account: Account = await call("signUp", ANNA);
  expect(account.uid).not.toBe(guest.uid);
});

test("whoever signs up or chooses a new password while the disk is full has lost nothing", async () => {
  const { call, aBrowser, mails, press, fill, accounts, forgotten } = aServer();
  const guest: Account = await call("startGuest");
  for (const [table, step] of [
    ["accounts", "update"],
    ["devices", "insert"],
  ] as const) {
    const makeRoom = fill(table, step);
    expect(await call("signUp", { ...ANNA, guest: guest.uid })).toEqual({ error: "internal-error" });
    makeRoom();
    expect(await call("current")).toMatchObject({ uid: guest.uid, isGuest: true });
  }
  await accounts.removeDue();
  expect(forgotten).toEqual([]);
  expect(await call("signUp", { ...ANNA, guest: guest.uid })).toMatchObject({ uid: guest.uid });

  await call("sendPasswordReset", ANNA);
  const makeRoom = fill("accounts", "update");
  expect(await press(mails.at(-1), "password=brand+new+one")).toBe(500);
  makeRoom();
  expect(await call("current")).toMatchObject({ uid: guest.uid });
  expect(await press(mails.at(-1), "password=brand+new+one")).toBe(200);
  expect(await aBrowser().call("signIn", { ...ANNA, password: "brand new one" })).toMatchObject({
    uid: guest.uid,
  });
});

test("a failed verification mail does not make the sign-up fail", async () => {
  const { call } = aServer({ mailFails: true });
  expect(await call("signUp", ANNA)).toMatchObject({ email: ANNA.email });
  expect(await call("sendVerification")).toEqual({ error: "internal-error" });
});

test("refusals", async () => {
  const { call, aBrowser } = aServer();
  await call("signUp", ANNA);
  const other = aBrowser();
  const cases: [AccountCall, object | null, string][] = [
    ["signUp", { ...ANNA, email: "ANNA@example.org" }, "email-already-in-use"],
    ["signUp", { email: "anna@", password: "long enough" }, "invalid-email"],
    ["signUp", { email: "b@example.org", password: "x".repeat(SHORTEST_PASSWORD - 1) }, "weak-password"],
    ["signIn", { ...ANNA, password: "correct horse" }, "invalid-credential"],
    ["signIn", { ...ANNA, email: "nobody@example.org" }, "invalid-credential"],
    ["signIn", { email: { $ne: "" }, password: 1 }, "invalid-credential"],
    ["signIn", null, "invalid-credential"],
    ["changeEmail", { email: "c@example.org" }, "user-not-found"],
  ];
  for (const [name, argument, error] of cases) {
    expect(await other.call(name, argument), `${name} ${JSON.stringify(argument)}`).toEqual({ error });
  }
  expect(await other.call("signIn", ANNA, { origin: "https://evil.test" })).toEqual({
    error: "operation-not-allowed",
  });
  expect(await other.call("signIn", ANNA)).toMatchObject({ email: ANNA.email });
  await other.call("signOut");
  expect(await other.call("current")).toBeNull();
});

test("guessing is stopped, for a while", async () => {
  const { call, clock } = aServer();
  const guess = () => call("signIn", { email: "nobody@example.org", password: "guess" });
  const answers = await Promise.all(Array.from({ length: 11 }, guess));
  expect(answers.filter(({ error }) => error === "too-many-requests")).toHaveLength(1);
  clock.now += 16 * MINUTE;
  expect(await guess()).toEqual({ error: "invalid-credential" });
});

test("a forgotten password is answered alike with and without an account, and made-up addresses fill no memory", async () => {
  const { call, aBrowser, accounts } = aServer();
  await call("signUp", ANNA);
  const ask = (email: string) => aBrowser("10.0.0.9").call("sendPasswordReset", { email });
  for (const email of [ANNA.email, "nobody@example.org"]) {
    for (let n = 0; n < 5; n++) await ask(email);
    expect([await ask(email), await ask(email)]).toEqual([null, { error: "too-many-requests" }]);
  }
  // Ten thousand others later it isn't remembered any more.
  const caller = { token: null, device: null, network: "10.0.0.9" };
  for (let n = 0; n < 10_000; n++) accounts.sendPasswordReset(caller, `${n}@example.org`);
  expect([await ask("nobody@example.org"), await ask(ANNA.email)]).toEqual([
    null,
    { error: "too-many-requests" },
  ]);
});

test("guessing strangers lock nobody out", async () => {
  const { call, aBrowser, mails } = aServer();
  await call("signUp", ANNA);
  await call("signOut");
  const wrong = { ...ANNA, password: "guess" };
  const guessAt = async (network: string, times: number) => {
    for (let n = 0; n < times; n++) await aBrowser(network).call("signIn", wrong);
  };
  // One machine, and then one with a network of its own.
  await guessAt("10.0.0.9", 110);
  for (let n = 0; n < 30; n++) await guessAt(`2001:db8:1:2:${n}::1`, 1);
  const newPhone = aBrowser("10.0.0.2");
  expect(await newPhone.call("signIn", ANNA)).toMatchObject({ email: ANNA.email });
  // One machine of her school, at everybody's addresses.
  const guessAtAll = (n: number) =>
    aBrowser("10.0.0.4").call("signIn", { ...wrong, email: `${n}@example.org` });
  const answers = await Promise.all(Array.from({ length: 301 }, (_, n) => guessAtAll(n)));
  expect(answers.at(-1)).toEqual({ error: "too-many-requests" });
  expect(await aBrowser("10.0.0.4").call("signIn", ANNA)).toMatchObject({ email: ANNA.email });

  // A crowd: her own phone still comes in, and gets a mail.
  for (let n = 0; n < 10; n++) await guessAt(`10.0.1.${n}`, 10);
  expect(await aBrowser("10.0.0.3").call("signIn", ANNA)).toEqual({ error: "too-many-requests" });
  expect(await call("signIn", ANNA)).toMatchObject({ email: ANNA.email });
  for (let n = 0; n < 7; n++) await aBrowser("10.0.0.9").call("sendPasswordReset", { email: ANNA.email });
  expect(await call("sendPasswordReset", { email: ANNA.email })).toBeNull();

  // Whoever has chosen a password over the mail gets in with it.
  const forgetful = aBrowser("10.0.0.3");
  expect(await forgetful.press(mails.at(-1), "password=brand+new+one")).toBe(200);
  expect(await forgetful.call("signIn", { ...ANNA, password: "brand new one" })).toMatchObject({
    emailVerified: true,
  });
});

test("a reset answers alike for unknown addresses, works once and ends every login", async () => {
  const { call, aBrowser, mails, press, clock } = aServer();
  await call("signUp", ANNA);
  const forgetful = aBrowser();
  expect(await forgetful.call("sendPasswordReset", { email: "nobody@example.org" })).toBeNull();
  expect(await forgetful.call("sendPasswordReset", { email: " ANNA@example.org" })).toBeNull();
  expect(mails).toHaveLength(2);

  expect(await press(mails[1], "password=short")).toBe(400);
  expect(await press(mails[1], "password=brand+new+one&again=brand+new+0ne")).toBe(400);
  // A double tap on the button: the second form comes while the first one still works, or later.
  const twice = [1, 2].map(() => press(mails[1], "password=brand+new+one"));
  expect(await Promise.all(twice)).toEqual([200, 200]);
  expect(await press(mails[1], "password=brand+new+one")).toBe(200);
  expect(await press(mails[1], "password=another+new+one")).toBe(410);
  clock.now += MINUTE;
  expect(await press(mails[1], "password=brand+new+one")).toBe(410);
  expect([await call("current"), await call("whyEnded")]).toEqual([null, "password"]);
  expect(await call("signIn", ANNA)).toEqual({ error: "invalid-credential" });
  expect(await call("signIn", { ...ANNA, password: "brand new one" })).toMatchObject({ emailVerified: true });

  await call("sendPasswordReset", { email: ANNA.email });
  clock.now += 3 * HOUR;
  expect(await press(mails[2], "password=too+late+for+this")).toBe(410);
});

test("a sign-in whose password is still being checked knows of the deletion and of the new password", async () => {
  const { call, mails, press, accounts, clock, forgotten } = aServer();
  const { uid }: Account = await call("signUp", ANNA);
  const comingBack = accounts.signIn(SOMEBODY, ANNA);
  accounts.askDeletion(uid);
  const { token } = await comingBack;
  clock.now += DELETION_GRACE;
  await accounts.removeDue();
  expect([forgotten, accounts.current(token)]).toMatchObject([[], { uid, deletedAt: null }]);

  await call("sendPasswordReset", ANNA);
  const reset = press(mails.at(-1), "password=brand+new+one");
  // They wait for each other, and the last ones end after it.
  const thieves = Array.from({ length: 5 }, () => accounts.signIn(SOMEBODY, ANNA).catch(() => null));
  expect(await reset).toBe(200);
  const tokens = (await Promise.all(thieves)).map((thief) => thief?.token ?? null);
  expect(tokens.filter((one) => accounts.current(one))).toEqual([]);
});

test("the address changes when the link sent to the new one is followed", async () => {
  const { call, mails, press, clock } = aServer();
  await call("signUp", ANNA);
  clock.now += HOUR;
  expect(await call("changeEmail", { email: "new@example.org" })).toEqual({ error: "requires-recent-login" });
  expect(await call("reauthenticate", { password: "wrong" })).toEqual({ error: "invalid-credential" });
  expect(await call("reauthenticate", { password: ANNA.password })).toBeNull();
  expect(await call("checkNewEmail", { email: ANNA.email })).toEqual({ error: "email-already-in-use" });
  await call("changeEmail", { email: "typo@example.org" });
  await call("changeEmail", { email: "new@example.org" });
  expect(await call("current")).toMatchObject({ email: ANNA.email });

  await call("sendPasswordReset", { email: ANNA.email });
  const [, typo, right, reset] = mails;
  expect(await press(typo)).toBe(410);
  expect(await press(right, "password=guessed+it")).toBe(400);
  const twice = [1, 2].map(() => press(right, "password=++correct+horse+"));
  expect(await Promise.all(twice)).toEqual([200, 200]);
  expect(mails.at(-1)!.to).toBe(ANNA.email);
  // It was for another address, and nobody's password is worked out for it any more.
  expect(await press(reset, "password=brand+new+one")).toBe(410);
  expect(await call("signIn", { ...ANNA, email: "new@example.org" })).toMatchObject({ emailVerified: true });
});

test("only who reads the administrator's mails becomes administrator, not who signed up with the address", async () => {
  const { accounts, call, aBrowser, mails, press } = aServer();
  const typed = { ...ANNA, email: "head@example.org" };
  expect(await call("signUp", typed)).toMatchObject({ role: "user" });
  expect(accounts.setRole(typed.email, "teacher")).toBe(false);
  await press(mails[0], "password=only+the+head+knows");
  expect(await call("current")).toBeNull();
  expect(await call("signIn", typed)).toEqual({ error: "invalid-credential" });
  const head = await aBrowser().call("signIn", { ...typed, password: "only the head knows" });
  expect(head).toMatchObject({ role: "admin", emailVerified: true });
});

test.each([
  [true, "admin"],
  [false, "user"],
])("a provider that vouches for the administrator's address: %s", (emailVerified, role) => {
  const identity = { ...BY_GOOGLE, email: "Head@example.org", emailVerified };
  const signIn = () => aServer().accounts.signInWithIdentity(SOMEBODY, identity, null);
  expect(signIn().account.role).toBe(role);
});

test("anyone who came first with somebody else's address loses every way in when its owner does", async () => {
  const { accounts, call, mails, press } = aServer();
  const identity = { ...BY_GOOGLE, email: ANNA.email, emailVerified: false };
  const enter = () => accounts.signInWithIdentity(SOMEBODY, identity, null);
  const { account, token } = enter();
  await call("sendPasswordReset", { email: ANNA.email });
  await press(mails[0], "password=only+anna+knows");
  expect(accounts.current(token)).toBeNull();
  expect(enter).toThrow("account-exists-with-different-credential");
  expect(await call("signIn", { ...ANNA, password: "only anna knows" })).toMatchObject({ uid: account.uid });
});

test("a yes to the mail gives nobody else the address, and throws nobody out who signed up", async () => {
  const { accounts, call, headers, mails, press, aBrowser } = aServer();
  const stranger = aBrowser();
  await stranger.call("signUp", ANNA);
  expect(await press(mails[0])).toBe(400);
  await stranger.call("signUp", { email: "eve@example.org", password: "only eve knows" });
  await stranger.call("changeEmail", { email: "bob@example.org" });
  expect(await press(mails[2])).toBe(400);

  const identity = {
    ...BY_GOOGLE,
    provider: "microsoft",
    email: "cem@example.org",
    emailVerified: false,
  } as const;
  const byMicrosoft = () => accounts.signInWithIdentity(SOMEBODY, identity, null);
  const { account, token } = byMicrosoft();
  await accounts.sendVerification({ ...SOMEBODY, token });
  expect(await press(mails[3])).toBe(400);
  expect(accounts.current(token)?.emailVerified).toBe(false);
  expect(await press(mails[3], "", { cookie: `vexilo_login=${token}` })).toBe(200);
  expect(accounts.current(token)?.emailVerified).toBe(true);
  expect(byMicrosoft().account.uid).toBe(account.uid);

  await call("signUp", { email: "dan@example.org", password: "only dan knows" });
  expect(await press(mails[4], "password=only+dan+knows")).toBe(200);
  expect(accounts.person(headers().cookie.split("=")[1]!)).toMatchObject({ verified: true });
});

test("one mailbox gets few mails, however somebody spells it, and nobody's sign-up fails for it", async () => {
  const { call, mails, aBrowser, press } = aServer();
  await call("signUp", ANNA);
  await press(mails[0], "password=++correct+horse+");
  for (let n = 0; n < 10; n++) {
    const domain = n % 2 ? "example.org" : `ex${"\u00ad".repeat(n + 1)}ample.org`;
    const victim = { email: `an.na+${n}@${domain}`, password: "only eve knows" };
    const stranger = aBrowser();
    expect(await stranger.call("signUp", victim)).toMatchObject({ email: victim.email });
    await stranger.call("sendVerification");
    await stranger.call("sendPasswordReset", victim);
  }
  expect(mails).toHaveLength(6);
  expect(await call("sendPasswordReset", ANNA)).toBeNull();
});

test("whoever signs in without end loses the sign-ins that were used the longest ago, and reads why", async () => {
  const { aBrowser, accounts, clock, database } = aServer();
  const [first, second, visited] = [aBrowser(), aBrowser(), aBrowser()];
  const { uid }: Account = await visited.call("signUp", ANNA);
  for (const browser of [first, second]) await browser.call("signIn", ANNA);
  clock.now += 2 * DAY;
  // A visit counts as much as a sign-in.
  await visited.call("current");
  const caller = { ...SOMEBODY, network: "10.0.0.2" };
  const signIns = async (count: number) => {
    for (let n = 0; n < count; n++) await accounts.signIn(caller, ANNA);
  };
  await signIns(MOST_SIGN_INS - 1);
  expect([await first.call("whyEnded"), await second.call("whyEnded")]).toEqual(["signIns", "signIns"]);
  expect(await visited.call("current")).toMatchObject({ uid });
  clock.now += 1;
  await signIns(2 * MOST_SIGN_INS);
  for (const table of ["logins", "endings", "devices"])
    expect(database.prepare(`select count(*) as held from ${table}`).get()).toEqual({ held: MOST_SIGN_INS });
});

test("deletion: a guest goes at once, others have seven days to come back", async () => {
  const { call, accounts, forgotten, clock } = aServer();
  const guest: Account = await call("startGuest");
  accounts.askDeletion(guest.uid);
  expect(await call("current")).toBeNull();
  await expect.poll(() => forgotten).toEqual([guest.uid]);

  const { uid }: Account = await call("signUp", ANNA);
  accounts.askDeletion(uid);
  expect([await call("current"), await call("whyEnded")]).toEqual([null, "deletion"]);
  clock.now += DELETION_GRACE - 1;
  await accounts.removeDue();
  expect(await call("signIn", ANNA)).toMatchObject({ uid, deletedAt: expect.any(Number) });
  expect(await call("current")).toMatchObject({ deletedAt: null });
  accounts.askDeletion(uid);
  clock.now += DELETION_GRACE;
  await accounts.removeDue();
  expect(forgotten).toEqual([guest.uid, uid]);
  expect(await call("whyEnded")).toBe("deleted");
  expect(await call("signIn", ANNA)).toEqual({ error: "invalid-credential" });

  const staying: Account = await call("startGuest");
  await accounts.removeDue();
  expect(forgotten).toHaveLength(2);
  await call("signOut");
  await accounts.removeDue();
  expect(forgotten.at(-1)).toBe(staying.uid);

  // Whoever finds their older account leaves the guest behind.
  await call("signUp", { email: "b@example.org", password: "long enough" });
  const found: Account = await call("startGuest");
  await call("signIn", { email: "b@example.org", password: "long enough" });
  await accounts.removeDue();
  expect(forgotten.at(-1)).toBe(found.uid);
});

test("all go whose time has come, also behind one who can't go yet", async () => {
  const { accounts, forgotten, clock } = aServer();
  const leaving = Array.from({ length: 2100 }, () => accounts.startGuest(SOMEBODY).account.uid).sort();
  for (const uid of leaving) accounts.askDeletion(uid);
  accounts.listen({
    leaves(uid) {
      if (uid === leaving[0]) throw new Error("The disk is full");
    },
  });
  clock.now++;
  await accounts.removeDue();
  expect(forgotten).toEqual(leaving);
  expect(leaving.filter((uid) => accounts.get(uid))).toEqual([leaving[0]]);
});

test("a guest who is deleted in the middle of signing in costs nobody else what they write", async () => {
  const { accounts, database, call } = aServer();
  const documents = new Documents(database, Date.now);
  const outboxes = new Outboxes(database, documents);
  const faults: unknown[] = [];
  const others = {
    files: { forgetPerson: async () => {} },
    connections: { end() {} },
    notices: { notifySoon() {} },
  };
  accounts.listen({
    leaves: (uid) =>
      endAccount(uid, { documents, outboxes, ...others }).catch((error: unknown) => void faults.push(error)),
  });
  await call("signUp", ANNA);
  const identity = { ...BY_GOOGLE, email: "b@example.org", emailVerified: true };
  accounts.signInWithIdentity(SOMEBODY, identity, null);
  for (const enter of [
    (caller: Caller) => accounts.signIn(caller, ANNA),
    (caller: Caller) => accounts.signInWithIdentity(caller, identity, null),
  ]) {
    const { account, token } = accounts.startGuest(SOMEBODY);
    accounts.askDeletion(account.uid);
    const saved = documents.put({ do: "set", path: "users/bob", data: { name: "Bob" } });
    expect(await enter({ ...SOMEBODY, token })).toMatchObject({ isNew: false });
    await saved;
    await expect.poll(() => accounts.get(account.uid)).toBeNull();
  }
  expect([faults, documents.failures]).toEqual([[], 0]);
});

test.each([2 * 365 * DAY, -25 * 365 * DAY])(
  "a clock that is wrong by %i costs no guest anything",
  async (jump) => {
    const { aBrowser, accounts, forgotten, clock } = aServer();
    const [before, meanwhile] = [aBrowser(), aBrowser()];
    const guest: Account = await before.call("startGuest");
    clock.sure = clock.now;
    clock.now += jump;
    expect(await before.call("current")).toMatchObject({ uid: guest.uid });
    const late: Account = await meanwhile.call("startGuest");
    await accounts.removeDue();
    clock.now -= jump;
    delete clock.sure;
    expect(await before.call("current")).toMatchObject({ uid: guest.uid });
    expect(await meanwhile.call("current")).toMatchObject({ uid: late.uid });
    await accounts.removeDue();
    expect(forgotten).toEqual([]);
  },
);

test("a guest who has left is forgotten a minute later, unless the server has stopped meanwhile", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const { accounts, forgotten, fill, call } = aServer();
  // Whoever couldn't sign in on a full disk is still a guest.
  await call("signUp", ANNA);
  const { token } = accounts.startGuest(SOMEBODY);
  const makeRoom = fill("devices", "insert");
  await expect(accounts.signIn({ ...SOMEBODY, token }, ANNA)).rejects.toThrow("full");
  makeRoom();
  vi.advanceTimersByTime(MINUTE);
  expect(forgotten).toEqual([]);
  const leave = () => {
    const { account, token } = accounts.startGuest(SOMEBODY);
    accounts.signOut({ ...SOMEBODY, token });
    return account.uid;
  };
  const uid = leave();
  vi.advanceTimersByTime(MINUTE);
  expect(forgotten).toEqual([uid]);
  leave();
  accounts.close();
  vi.advanceTimersByTime(MINUTE);
  expect(forgotten).toEqual([uid]);
});
