import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fillJourneys } from "../../../journeys/journeys.ts";
import { pick } from "../../../rules/chance.ts";
import { seededChance, wander, type Ways } from "../../../rules/testing/index.ts";
import { aService, passes, TAKEN, tap } from "../testing/aService.ts";
import { SignInForm } from "./signInForm.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const TYPED = {
  name: ["", "Mei"],
  email: ["", "mei", "mei@example.org", TAKEN],
  password: ["", "short", "long enough", "another one"],
};

test("10,000 random ways to sign in and up: nothing typed is lost, and all get in", async () => {
  fillJourneys({ tell() {}, logEvent() {} } as never);
  vi.stubGlobal("location", { assign() {} });
  let gone = 0;
  for (let seed = 1; gone < 10_000; seed++) {
    const chance = seededChance(seed);
    const service = aService(chance);
    let isIn = false;
    const mode = seed % 2 === 0 ? "signIn" : "signUp";
    const form = new SignInForm(mode, { asksName: mode === "signUp", onDone: () => void (isIn = true) });
    let typed = { name: "", email: "", password: "" };
    const type = (field: keyof typeof typed, change: (text: string) => void) => () => {
      const text = pick(TYPED[field], chance)!;
      change(text);
      typed = { ...typed, [field]: text };
    };
    const ways = (): Ways =>
      isIn
        ? {}
        : {
            "a moment": () => passes(500),
            "half a minute": () => passes(30_000),
            "the line changes": () =>
              void (service.line = pick(["good", "good", "dead", "one way"], chance)!),
            name: !form.busy && type("name", form.changeName),
            email: !form.busy && type("email", form.changeEmail),
            password: !form.busy && type("password", form.changePassword),
            submit: tap(form.submit),
            "forgot password": mode === "signIn" && tap(form.forgotPassword),
            Google: chance() < 0.2 && tap(() => form.continueWith("google", "/")),
            "another page, and back": form.giveUp,
          };
    const check = () => {
      const { name, email, password } = form;
      expect({ name, email, password }).toEqual(typed);
    };
    gone += await wander(60, chance, { ways, check });

    service.line = "good";
    await passes(60_000);
    form.changeName("Li");
    form.changeEmail(mode === "signIn" ? TAKEN : "li@example.org");
    form.changePassword("another one");
    await tap(form.submit)();
    await passes(10_000);
    expect([isIn, form.message?.kind]).toEqual([true, "success"]);
  }
});
