import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fillJourneys } from "../../../journeys/journeys.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { seededChance, wander, type Ways } from "../../../rules/testing/index.ts";
import { aService, passes, TAKEN, tap } from "../testing/aService.ts";
import { noteAnswered } from "./answered.ts";
import { Onboarding, TOPICS_TO_ASK } from "./onboarding.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const ADDRESSES = ["mei", "mei@example.org", TAKEN, TAKEN];
const PASSWORDS = ["", "short", "long enough", "another one", "another one"];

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
    open: () => new Onboarding(learner, { callAccount: async () => null, finish: letIn }),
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
  const { step, form, isMoving, index } = onboarding;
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
    back: index > 0 && !isMoving && !isBusy && tap(onboarding.back),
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
  let gone = 0;
  for (let seed = 1; gone < 10_000; seed++) {
    const walk = await aNewcomer(seed);
    gone += await wander(60, walk.chance, { ways: () => waysOf(walk), check: () => check(walk) });
    await goOn(walk);
    expect(walk.isIn(), walk.onboarding.step).toBe(true);
    await walk.learner.close();
  }
});
