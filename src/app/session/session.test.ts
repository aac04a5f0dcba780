import { reaction } from "mobx";
import { expect, test } from "vitest";
import { AccountError, type Account } from "../../cloud/account.ts";
import type { Learner } from "../../learner/learner.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { pause } from "../../rules/time.ts";
import { lacksNameOrPicture } from "./missingAnswers.ts";
import { Session, type SessionNeeds, type SessionState } from "./session.ts";

const ada = aLearner().learner.account;
const ben: Account = { ...ada, uid: "ben" };
const offline = () => Promise.reject(new AccountError("network-request-failed"));

function aSession(needs: Partial<SessionNeeds>) {
  const opened: Learner[] = [];
  const forgotten: string[] = [];
  const session = new Session(
    {
      currentAccount: async () => ada,
      rememberedAccount: async () => null,
      whyEnded: async () => "password",
      startGuest: async () => {},
      async openLearner(account) {
        const { learner } = aLearner({ uid: account.uid });
        opened.push(learner);
        return learner;
      },
      async forgetLearner(learner) {
        forgotten.push(learner.uid);
        return 0;
      },
      ...needs,
    },
    () => {},
  );
  return { session, opened, forgotten };
}

const seen = ({ state }: Session) => (state.step === "open" ? state.learner.uid : state.step);

test.each([
  ["somebody is signed in", {}, "ada"],
  ["nobody is signed in", { currentAccount: async () => null }, "signed-out"],
  ["a first start has no connection", { currentAccount: offline }, "no-connection"],
  [
    "a known person has no connection",
    { currentAccount: offline, rememberedAccount: async () => ada },
    "ada",
  ],
  ["a store can't be opened", { openLearner: () => Promise.reject(new Error("full disk")) }, "failed"],
  [
    "another person signed in meanwhile",
    { currentAccount: async () => ben, rememberedAccount: async () => ada },
    "ben",
  ],
])("when %s", async (_, needs, step) => {
  const { session } = aSession(needs);
  await session.start();
  expect(seen(session)).toBe(step);
});

test("a sign-in that the server ended takes the person's things off the phone and says so, and what is still unsent", async () => {
  const forgotten: string[] = [];
  const { session } = aSession({
    currentAccount: async () => null,
    rememberedAccount: async () => ada,
    async forgetLearner({ uid }) {
      forgotten.push(uid);
      return 2;
    },
  });
  const steps: SessionState[] = [];
  const stop = reaction(
    () => session.state,
    (state) => steps.push(state),
  );
  await session.start();
  expect(steps.at(-1)).toEqual({ step: "signed-out", dismissed: "ada", why: "password", unsent: 2 });
  expect([steps.filter(({ step }) => step === "signed-out"), forgotten]).toEqual([steps.slice(-1), ["ada"]]);
  stop();
});

test("a slow start never shows a learner after a newer one began", async () => {
  let letAdaIn = () => {};
  const slow = new Promise<void>((resolve) => (letAdaIn = resolve));
  const accounts = [ada, ben];
  const late = aLearner().learner;
  const { session } = aSession({
    currentAccount: async () => accounts.shift()!,
    async openLearner(account) {
      if (account === ben) return aLearner({ uid: "ben" }).learner;
      await slow;
      return late;
    },
  });
  const first = session.start();
  await session.start();
  letAdaIn();
  await first;
  expect(seen(session)).toBe("ben");
  expect(() => late.use(() => late.clock)).toThrow("has left");
});

test.each([
  ["a guest who signed up keeps everything", ada, []],
  ["another person finds nothing of the one before", ben, ["ada"]],
])("%s", async (_, next, gone) => {
  const accounts = [ada, next];
  const { session, forgotten } = aSession({ currentAccount: async () => accounts.shift()! });
  await session.start();
  await session.startAgain();
  expect([seen(session), forgotten]).toEqual([next.uid, gone]);
});

test("signing out ends even when the phone can't be cleared", async () => {
  const { session } = aSession({ forgetLearner: () => Promise.reject(new Error("locked")) });
  await session.start();
  await session.end();
  expect(seen(session)).toBe("signed-out");
});

test("nobody is asked for a name that they gave on another phone", async () => {
  const { learner, cloud } = aLearner({ documents: { "users/ada": {} } });
  // The app opens with the phone's old copy before the line is up.
  cloud.online = false;
  const lacks = lacksNameOrPicture(learner);
  await pause();
  cloud.documents.set("users/ada", { name: "Ada", avatar: "kid_17" });
  cloud.reachable = true;
  expect(await lacks).toBe(false);
  await learner.close();
});
