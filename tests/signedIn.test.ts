import "fake-indexeddb/auto";
import { expect, test, vi } from "vitest";
import { AccountError, type Account, type AccountErrorCode } from "../src/cloud/account.ts";
import { SignedIn, type Platform } from "../src/learner/signedIn.ts";
import { phoneInPage } from "../src/storage/phone.ts";
import { aNetwork, callServer, claimsOf, eventually } from "./support/server.ts";

/** A phone with its cookie and its storage; `aPage()` is the app opened again on it. */
function aPhone() {
  let cookie = "";
  const network = aNetwork(() => cookie);
  const notes = new Map<string, string>();
  const claimed = new Set<string>();
  const reported: string[] = [];
  /** What each question to the account service fails with. */
  const refusal: { code?: AccountErrorCode } = {};
  const call = async (name: string, argument: unknown) => {
    if (!network.state.connected || refusal.code)
      throw new AccountError(refusal.code ?? "network-request-failed");
    const result = await callServer(name, argument, cookie);
    cookie = result.cookie;
    return result.answer;
  };
  const device: Platform = {
    openPhone: async () => phoneInPage(),
    claims: () => claimsOf(claimed),
    connect: network.connect,
    callAccount: call as Platform["callAccount"],
    notes: {
      getItem: (name) => notes.get(name) ?? null,
      setItem: (name, value) => void notes.set(name, value),
      removeItem: (name) => void notes.delete(name),
    },
    now: Date.now,
    random: Math.random,
    lifecycle: () => ({ ready: Promise.resolve(), close() {} }),
  };
  const aPage = () =>
    new SignedIn(
      {
        reportError: (tag, error) => reported.push(`${tag}: ${String(error)}`),
        logBreadcrumb: () => {},
        tookBack: () => {},
        askWhoIsHere: () => reported.push("session ended"),
        leftElsewhere: () => reported.push("left elsewhere"),
      },
      device,
    );
  return { ...network, call, aPage, refusal, reported };
}

const signUp = (phone: ReturnType<typeof aPhone>, email: string) =>
  phone.call("signUp", { email, password: "correct horse" }) as Promise<Account>;

test("the app opens in a tunnel for the person who used it last, and for nobody else", async () => {
  const phone = aPhone();
  expect(await phone.aPage().currentAccount()).toBeNull();
  expect(await phone.aPage().rememberedAccount()).toBeNull();
  const account = await signUp(phone, "ada@example.org");
  const learner = await phone.aPage().openLearner(account);
  await learner.ready;
  learner.settings.change({ hsk: 4 });
  await learner.close();

  phone.goOffline();
  const page = phone.aPage();
  expect(await page.rememberedAccount()).toEqual(account);
  const again = await page.openLearner(account);
  await again.ready;
  expect([again.settings.hskLevel, again.settings.knowledge]).toEqual([4, "known"]);
  await again.close();
  expect(phone.reported).toEqual([]);
});

test("all phones of a person get one key, also those that ask at once, and nobody else gets it", async () => {
  const phone = aPhone();
  expect(await phone.call("phoneKey", null)).toBeNull();
  const { uid } = await signUp(phone, "key@example.org");
  const [first, second] = await Promise.all([phone.call("phoneKey", null), phone.call("phoneKey", null)]);
  expect(first).toEqual({ uid, key: expect.objectContaining({ length: 32 }) });
  expect(second).toEqual(first);
});

test("who signs in on a full phone learns all the same", async () => {
  const full = vi.spyOn(IDBObjectStore.prototype, "put").mockImplementation(() => {
    throw new DOMException("The disk is full", "QuotaExceededError");
  });
  const phone = aPhone();
  const learner = await phone.aPage().openLearner(await signUp(phone, "ivy@example.org"));
  await learner.ready;
  await learner.settings.change({ hsk: 4 })!.delivered;
  expect(learner.settings.hskLevel).toBe(4);
  await learner.close();
  full.mockRestore();
});

test("a second tab starts no guest over the one who learns here, but does after that one has left", async () => {
  const phone = aPhone();
  const page = phone.aPage();
  await page.startGuest();
  const first = (await page.currentAccount())!;
  const second = phone.aPage();
  await second.startGuest();
  expect((await second.currentAccount())?.uid).toBe(first.uid);

  const learner = await page.openLearner(first);
  await learner.ready;
  phone.goOffline();
  await page.forgetLearner(learner);
  phone.goOnline();
  await page.startGuest();
  expect((await page.currentAccount())?.uid).not.toBe(first.uid);
});

test("who signed in after somebody has left offline stays signed in", async () => {
  const phone = aPhone();
  const page = phone.aPage();
  await page.startGuest();
  const learner = await page.openLearner((await page.currentAccount())!);
  await learner.ready;
  phone.goOffline();
  await page.forgetLearner(learner);
  phone.goOnline();
  const next = await signUp(phone, "eva@example.org");
  expect((await phone.aPage().currentAccount())?.uid).toBe(next.uid);
});

test("what was unsent when somebody left offline goes out when they return, and not before", async () => {
  const phone = aPhone();
  const ada = await signUp(phone, "eva@example.org");
  const page = phone.aPage();
  const learner = await page.openLearner(ada);
  await learner.ready;
  phone.goOffline();
  await eventually(() => expect(learner.cloud.online).toBe(false));
  learner.settings.change({ hsk: 5 });
  expect(await page.forgetLearner(learner)).toBe(1);

  // Without a connection the server still takes the phone for hers; the phone doesn't.
  const restarted = phone.aPage();
  expect(await restarted.rememberedAccount()).toBeNull();
  expect(await restarted.currentAccount()).toBeNull();
  phone.goOnline();
  expect(await phone.aPage().currentAccount()).toBeNull();

  const bo = await signUp(phone, "bo@example.org");
  const other = await phone.aPage().openLearner(bo);
  await other.ready;
  expect([other.settings.hskLevel, other.cloud.waiting]).toEqual([1, 0]);
  expect(await phone.aPage().forgetLearner(other)).toBe(0);
  expect(await phone.aPage().currentAccount()).toBeNull();

  const back = (await phone.call("signIn", {
    email: "eva@example.org",
    password: "correct horse",
  })) as Account;
  const returned = await phone.aPage().openLearner(back);
  expect(returned.leftBehind).toBe(1);
  await eventually(() => expect(returned.cloud.waiting).toBe(0));
  await eventually(() => expect(returned.settings.hskLevel).toBe(5));
  await returned.close();
  expect(phone.reported).toEqual([]);
});

test("who signs out is signed out, whatever the server answers", async () => {
  const phone = aPhone();
  const page = phone.aPage();
  const ada = await signUp(phone, "ida@example.org");
  const learner = await page.openLearner(ada);
  phone.refusal.code = "internal-error";
  await page.forgetLearner(learner);
  expect(await phone.aPage().rememberedAccount()).toBeNull();
  expect(await phone.aPage().currentAccount()).toBeNull();
  delete phone.refusal.code;
  await phone.aPage().startGuest();
  expect((await phone.aPage().currentAccount())?.uid).not.toBe(ada.uid);
});

test("who leaves in one tab does not sign out who came in another", async () => {
  const phone = aPhone();
  const page = phone.aPage();
  const learner = await page.openLearner(await signUp(phone, "tom@example.org"));
  const mila = await signUp(phone, "mila@example.org");
  const other = await phone.aPage().openLearner(mila);
  await page.forgetLearner(learner);
  expect(await phone.aPage().currentAccount()).toEqual(mila);
  expect(await phone.aPage().rememberedAccount()).toEqual(mila);
  await other.close();
});
