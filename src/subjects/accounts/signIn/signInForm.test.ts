import { expect, test, vi } from "vitest";
import { AccountError, type Account, type AccountErrorCode } from "../../../cloud/account.ts";
import { fillJourneys } from "../../../journeys/journeys.ts";
import { pause } from "../../../rules/time.ts";
import {
  ACCOUNT_STAYS,
  SignInForm,
  type SignInMode,
  type SignInNeeds,
  type SignInSteps,
} from "./signInForm.ts";

function aForm(
  mode: SignInMode,
  answer: (name: string) => unknown = () => ({ uid: "mei" }),
  steps: Partial<SignInSteps> = {},
) {
  const calls: unknown[][] = [];
  const done = vi.fn<() => void>();
  const went = vi.fn<(address: string) => void>();
  const needs = {
    callAccount: async (name: string, argument: unknown) => {
      calls.push([name, argument]);
      return answer(name);
    },
    goTo: went,
    pause: async () => {},
    isOffline: () => false,
    logEvent: () => {},
  } as SignInNeeds;
  const form = new SignInForm(mode, { onDone: done, ...steps }, needs);
  form.changeEmail(" Mei@example.org ");
  form.changePassword(" pass word ");
  return { form, calls, done, went };
}

test.each<[SignInMode, string, string, string]>([
  ["signIn", "", "x", "Please enter email address"],
  ["signIn", "   ", "x", "Please enter valid email address"],
  ["signIn", "mei@example", "x", "Please enter valid email address"],
  ["signIn", "mei@example.org", "", "Please enter password"],
  ["signUp", "   ", "x", "Email needs to be set"],
  ["signUp", "mei", "x", "Email format is incorrect"],
  ["signUp", "mei@example.org", "", "Password needs to be set"],
])("%s with %j and %j asks nobody", async (mode, email, password, text) => {
  const { form, calls } = aForm(mode);
  form.changeEmail(email);
  form.changePassword(password);
  await form.submit();
  expect(form.message).toEqual({ text, kind: "error" });
  expect(calls).toEqual([]);
});

test("whoever doesn't want to lose what a guest has learned stays as they are", async () => {
  const { form, calls, went } = aForm("signIn", undefined, { mayGoOn: async () => false });
  await form.submit();
  await form.continueWith("google", "/");
  expect([calls, went.mock.calls, form.busy]).toEqual([[], [], false]);
});

test("on a dead line whoever waits reads why, and afterwards what became of it", async () => {
  vi.useFakeTimers();
  const { form } = aForm("signIn", () =>
    pause(20_000).then(() => Promise.reject(new AccountError("network-request-failed"))),
  );
  const submitted = form.submit();
  await vi.advanceTimersByTimeAsync(1_000);
  expect(form.message).toBeNull();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(form.message).toMatchObject({ kind: "waiting" });
  await vi.advanceTimersByTimeAsync(20_000);
  await submitted;
  expect(form.message).toEqual({ text: "Network error", kind: "error" });
  vi.useRealTimers();
});

test("a sign-up whose answer was lost ends in the account that it made", async () => {
  const lost = () => Promise.reject(new AccountError("network-request-failed"));
  const taken = () => Promise.reject(new AccountError("email-already-in-use"));
  const answers = [lost, lost, taken, () => ({ uid: "mei" }) as Account];
  const asking: boolean[] = [];
  const { form, calls, done } = aForm("signUp", () => answers.shift()!(), {
    onAsking: (is) => asking.push(is),
  });
  await form.submit();
  expect(calls.map(([name]) => name)).toEqual(["signUp", "signUp", "signUp", "signIn"]);
  expect([asking, done.mock.calls.length]).toEqual([[true, false], 1]);
});

test.each<[SignInMode, AccountErrorCode, string]>([
  ["signIn", "invalid-credential", "Email/password combination is incorrect"],
  ["signIn", "too-many-requests", "Too many sign-in attempts made. Please try again later"],
  ["signIn", "network-request-failed", "Network error"],
  ["signIn", "user-disabled", "User is disabled"],
  ["signUp", "email-already-in-use", "Account already exists"],
  ["signUp", "weak-password", "Password is too weak"],
  ["signUp", "internal-error", "User sign-in failed"],
])("%s refused with %s frees the button and says why", async (mode, code, text) => {
  const { form, done } = aForm(mode, () => Promise.reject(new AccountError(code)));
  await form.submit();
  expect(form.message).toEqual({ text, kind: "error" });
  expect(form.busy).toBe(false);
  expect(done).not.toHaveBeenCalled();
});

test("a double tap signs in once; blanks stay in the password only", async () => {
  const { form, calls, done } = aForm("signIn");
  await Promise.all([form.submit(), form.submit()]);
  expect(calls).toEqual([["signIn", { email: "Mei@example.org", password: " pass word " }]]);
  expect(done).toHaveBeenCalledOnce();
});

test("Google leads away once the answers so far are kept", async () => {
  const { form, went } = aForm("signUp", undefined, {
    onLeaving: async () => expect(went).not.toHaveBeenCalled(),
  });
  await form.continueWith("google", "/read/1?a=b");
  expect(went).toHaveBeenCalledWith("/api/account/provider/google?returnTo=%2Fread%2F1%3Fa%3Db");

  const inTunnel = aForm("signUp", () => Promise.reject(new AccountError("network-request-failed")));
  await inTunnel.form.continueWith("google", "/");
  expect([inTunnel.form.message?.text, inTunnel.went.mock.calls]).toEqual(["Network error occurred", []]);
});

test("a guest who signs up says who they are; a page that asks for a name insists on it", async () => {
  const { form, calls } = aForm("signUp", undefined, { guest: "g1", asksName: true });
  await form.submit();
  expect(form.message?.text).toBe("Name needs to be set");
  form.changeName("Mei");
  await form.submit();
  expect(calls).toEqual([["signUp", { email: "Mei@example.org", password: " pass word ", guest: "g1" }]]);
});

test("whoever takes back a deletion reads so once the app is open", async () => {
  const seen: string[] = [];
  fillJourneys({ tell: (sentence: string) => seen.push(sentence) } as never);
  const kept = { uid: "mei", deletedAt: 1 } as Account;
  const { form } = aForm("signIn", () => kept, { onDone: async () => void seen.push("open") });
  await form.submit();
  expect(seen).toEqual(["open", ACCOUNT_STAYS]);
});
