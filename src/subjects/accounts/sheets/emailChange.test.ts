import { expect, test, vi } from "vitest";
import { AccountError, type AccountErrorCode } from "../../../cloud/account.ts";
import { EmailChange } from "./emailChange.ts";

function aChange(refusals: Partial<Record<string, AccountErrorCode>> = {}) {
  const signOut = vi.fn<(email: string) => void>();
  const call = vi.fn<(name: string) => Promise<null>>(async (name) => {
    const code = refusals[name];
    if (code) throw new AccountError(code);
    return null;
  });
  const change = new EmailChange(signOut, call);
  change.typePassword(" pass ");
  return { change, call, signOut, refusals };
}

test("password, new address, then the mail and the way out", async () => {
  const { change, call, signOut } = aChange();
  await change.proceed();
  change.typeEmail(" new@example.org ");
  await change.proceed();
  // "Enter" once more.
  await change.proceed();
  expect(change.step).toBe("send");
  expect(signOut).not.toHaveBeenCalled();
  await change.sendAndSignOut();
  expect(signOut).toHaveBeenCalledExactlyOnceWith("new@example.org");
  expect(call.mock.calls).toEqual([
    ["reauthenticate", { password: " pass " }],
    ["checkNewEmail", { email: "new@example.org" }],
    ["checkNewEmail", { email: "new@example.org" }],
    ["changeEmail", { email: "new@example.org" }],
  ]);
});

test("each refusal has its own words and keeps the step", async () => {
  const { change, refusals, signOut } = aChange({ reauthenticate: "invalid-credential" });
  await change.proceed();
  expect(change).toMatchObject({ step: "password", passwordFault: "Invalid credential / wrong password" });
  delete refusals.reauthenticate;
  await change.proceed();

  for (const email of [".a@b.cc", "a.@b.cc", "a..b@c.dd", "a@b.c", "a b@c.dd", ""]) {
    change.typeEmail(email);
    await change.proceed();
    expect(change.emailFault, email).toBe("Invalid email address");
  }
  change.typeEmail("taken@example.org");
  refusals.checkNewEmail = "email-already-in-use";
  await change.proceed();
  expect(change).toMatchObject({ step: "address", emailFault: "Email is already in use" });

  delete refusals.checkNewEmail;
  await change.proceed();
  refusals.changeEmail = "requires-recent-login";
  await change.sendAndSignOut();
  expect(change).toMatchObject({ step: "password", password: "", busy: false });
  expect(signOut).not.toHaveBeenCalled();
  change.typePassword("pass");
  await change.proceed();
  expect(change).toMatchObject({ step: "address", emailFault: "" });
});
