import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AccountErrorCode } from "../../../cloud/accounts.ts";
import { seededChance, wander, type Ways } from "../../../content/testing/index.ts";
import { aLearner } from "../../../data/testing/index.ts";
import { fillJourneys } from "../../../journeys/journeys.ts";
import { noteAnswered } from "./answered.ts";
import { Onboarding, TOPICS_TO_ASK } from "./onboarding.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const passes = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
/** A tap waits for nothing: while the app works, the person goes on. */
const tap = (action: () => Promise<void>) => () => {
  void action();
  return passes(0);
};
const TAKEN = "ben@example.org";
const ADDRESSES = ["mei", "mei@example.org", TAKEN, TAKEN];
const PASSWORDS = ["", "short", "long enough", "another one", "another one"];

/** An account service, and a line to it that may die on the way there or on the way back. */
function aService(chance: () => number) {
  const passwords = new Map([[TAKEN, "another one"]]);
  const service = { line: "good" as "good" | "dead" | "one way", owner: "" };
  const answer = (
    name: string,
    { email = "", password = "", guest = "" },
  ): object | AccountErrorCode | null => {
    const account = { uid: guest || "ben", email, isGuest: false, emailVerified: false };
    if (name === "signIn") return passwords.get(email) === password ? account : "invalid-credential";
    if (name !== "signUp") return null;
    if (password.length < 8) return "weak-password";
    // The sign-in of the guest counts no longer once the account was made.
    if (service.owner) return service.owner === email ? account : "user-not-found";
    if (passwords.has(email)) return "email-already-in-use";
    service.owner = email;
    passwords.set(email, password);
    return account;
  };
  vi.stubGlobal("fetch", async (address: string, { body }: { body: string }) => {
    const { line } = service;
    await new Promise((go) => setTimeout(go, line === "good" ? chance() * 2000 : 20_000));
    const reply = line === "dead" ? null : answer(address.split("/").at(-1)!, JSON.parse(body) ?? {});
    if (line !== "good") throw new Error("No answer");
    const isRefused = typeof reply === "string";
    return { ok: !isRefused, json: async () => (isRefused ? { error: reply } : reply) };
  });
  return service;
}

/** Somebody new, who may have been at Google already and is back without an account. */
async function aNewcomer(seed: number) {
  const chance = seededChance(seed);
  const notes = new Map<string, string>();
  vi.stubGlobal("sessionStorage", {
    getItem: (key: string) => notes.get(key) ?? null,
    setItem: (key: string, value: string) => notes.set(key, value),
  });
  const isBack = seed % 2 === 0;
  const answers = { birthday: "1990-05-17", favorite_categories: ["food"], hsk: 1 };
  const { learner } = aLearner({
    account: { isGuest: true, email: null },
    random: chance,
    documents: { "users/ada": { name: "Mei" }, ...(isBack && { "users/ada/private/data": answers }) },
  });
  await learner.ready;
  if (isBack) noteAnswered(learner);
  const walk = {
    chance,
    isIn: false,
    /** What the person sees of their own answers, by question. */
    typed: {} as Record<string, unknown>,
    service: aService(chance),
    open: () => new Onboarding(learner, { callAccount: async () => null as never, finish: letIn }),
  };
  const letIn = () => void (walk.isIn = true);
  fillJourneys({ tell() {}, logEvent() {}, startSession: async () => letIn() } as never);
  const onboarding = walk.open();
  vi.stubGlobal("location", { assign: () => (walk.typed = {}) });
  return { ...walk, onboarding, isIn: () => walk.isIn, learner };
}

type Walk = Awaited<ReturnType<typeof aNewcomer>>;

const shown = ({
  onboarding: { name, birthday, topics, hskLevel, form },
}: Walk): Record<string, unknown> => ({
  name,
  birthday,
  topics,
  hskLevel,
  email: form.email,
  password: form.password,
});

function waysOf(walk: Walk): Ways {
  const { onboarding, chance, typed, service, isIn } = walk;
  if (isIn()) return {};
  const { step, form, isMoving, place } = onboarding;
  const one = <Item>(items: readonly Item[]) => items[Math.floor(chance() * items.length)]!;
  const type = (field: string, action: () => void) => () => {
    action();
    typed[field] = shown(walk)[field];
  };
  const isLast = step === "createAccount";
  const isBusy = isLast && chance() < 0.8;
  const canTurn = form.isTaken || form.mode === "signIn";
  return {
    "a moment": () => passes(500),
    "half a minute": () => passes(30_000),
    "the line changes": () => void (service.line = one(["good", "good", "dead", "one way"])),
    forward: !isMoving && !isBusy && tap(onboarding.next),
    back: place > 0 && !isMoving && !isBusy && tap(onboarding.back),
    name: step === "displayName" && type("name", () => onboarding.typeName(one(["", "Mei", " Li  Na"]))),
    birthday:
      step === "birthday" &&
      type("birthday", () =>
        onboarding.typeBirthday({ day: one(["", "3"]), month: "2", year: one(["2001", "99"]) }),
      ),
    topic: step === "topics" && type("topics", () => onboarding.toggleTopic(one(TOPICS_TO_ASK))),
    level: step === "hskLevel" && type("hskLevel", () => onboarding.chooseLevel(one([1, 4]))),
    email: isLast && !form.busy && type("email", () => form.changeEmail(one(ADDRESSES))),
    password: isLast && !form.busy && type("password", () => form.changePassword(one(PASSWORDS))),
    submit: isLast && tap(form.submit),
    turn: isLast && canTurn && !form.busy && onboarding.turnForm,
    "forgot password": isLast && form.mode === "signIn" && tap(form.forgotPassword),
    skip: isLast && form.canLeave && chance() < 0.1 && tap(onboarding.finish),
  };
}

/** What somebody typed stands where they typed it, whatever happened since, and nobody gets into another account. */
const check = (walk: Walk) =>
  expect({ ...shown(walk), isLost: isLost(walk) }).toMatchObject({ ...walk.typed, isLost: false });
const isLost = ({ onboarding: { form }, service }: Walk) =>
  form.message?.text === "User sign-in failed" && service.owner === "";

const ENOUGH = 20;

/** Plain answers from wherever somebody is, also without a connection. */
async function goOn({ onboarding, isIn }: Walk) {
  for (let taps = 0; taps < ENOUGH && !isIn(); taps++) {
    await passes(60_000);
    onboarding.typeName("Mei");
    onboarding.typeBirthday({ day: "3", month: "2", year: "2001" });
    if (onboarding.topics.length === 0) onboarding.toggleTopic("food");
    onboarding.chooseLevel(2);
    const canSkip = onboarding.step === "createAccount" && onboarding.form.canLeave;
    await tap(canSkip ? onboarding.finish : onboarding.next)();
  }
}

test("10,000 random ways through the first questions: all lead into the app, and nothing typed is lost", async () => {
  let count = 0;
  for (let seed = 1; count < 10_000; seed++) {
    const walk = await aNewcomer(seed);
    const ways = () => {
      count++;
      return waysOf(walk);
    };
    await wander(60, walk.chance, { ways, check: () => check(walk) });
    await goOn(walk);
    expect([walk.isIn(), walk.onboarding.step]).toEqual([true, expect.anything()]);
    await walk.learner.close();
  }
});
