import { afterEach, expect, test } from "vitest";
import { pause } from "../../rules/time.ts";
import { Gate, inTurn, paidBy, takingPauses, turn, worked, onBehalfOf } from "./index.ts";
import { Queues } from "./queues.ts";
import { ThreadClock } from "./threadClock.ts";
import { letRest } from "./turns.ts";

const workFor = (milliseconds: number) => {
  const end = performance.now() + milliseconds;
  while (performance.now() < end);
};

const payer = (network: string, uid: string, crowd = "people") => ({ network, crowd, uid });

test("a flood waits behind itself, also when it comes from many guests of one network", () => {
  const queues = new Queues<string>();
  for (let n = 0; n < 1000; n++) queues.add(payer("school", `guest ${n % 100}`, "newcomers"), "flood");
  for (const name of ["ann", "ann", "bob"]) queues.add(payer("school", name), name);
  queues.add(payer("home", "cem"), "cem");
  const first = Array.from({ length: 8 }, () => queues.next()?.item);
  expect(first.filter((item) => item !== "flood")).toEqual(["cem", "ann", "bob", "ann"]);
  while (queues.next());
  expect(queues.size).toBe(0);
});

test("where too much waits, the longest queue gives way", () => {
  const queues = new Queues<string>();
  queues.add(payer("home", "cem"), "cem");
  for (const name of ["ann", "ann", "bob"]) queues.add(payer("school", name), name);
  for (let n = 0; n < 10; n++) queues.add(payer("school", `guest ${n % 5}`, "newcomers"), `flood ${n}`);
  const dropped = Array.from({ length: 7 }, () => queues.dropLast());
  expect(dropped.every((item) => item.startsWith("flood"))).toBe(true);
  const left = Array.from({ length: queues.size }, () => queues.next()!.item);
  expect(left.filter((item) => !item.startsWith("flood")).toSorted()).toEqual(["ann", "ann", "bob", "cem"]);
});

test("who took long waits until others had as much, in the next crowd and at the next network", () => {
  for (const quick of [payer("a", "quick"), payer("a", "quick", "newcomers"), payer("b", "quick")]) {
    const queues = new Queues<string>();
    for (let n = 0; n < 100; n++) {
      queues.add(payer("a", "slow"), "slow");
      queues.add(quick, "quick");
    }
    const done: string[] = [];
    for (let n = 0; n < 60; n++) {
      const { item, pay } = queues.next()!;
      pay(item === "slow" ? 40 : 1);
      done.push(item);
    }
    expect(done.filter((item) => item === "slow").length).toBeLessThan(4);
  }
});

test("long work that takes pauses leaves others their turns, however much of it one person began", async () => {
  let worked = 0;
  const flood = Array.from({ length: 50 }, () =>
    paidBy(payer("a", "flood"), async () => {
      const pause = takingPauses();
      for (let n = 0; n < 5; n++) {
        workFor(6);
        worked += 6;
        await pause();
      }
    }),
  );
  const before = worked;
  await new Promise<void>((resolve) => inTurn(resolve, payer("b", "ann")));
  // By the work and not by the clock: this machine may be busy with something else.
  expect(worked - before).toBeLessThan(100);
  await Promise.all(flood);
});

afterEach(() => letRest(false));

/** By its own clock: a busy machine has others at work meanwhile. */
const holdUp = (milliseconds: number) => {
  const clock = new ThreadClock();
  clock.begin(0);
  while (clock.workedOf(Infinity) < milliseconds);
};
const slow = payer("a", "slow");
const doneFor = async (who: typeof slow, task: string) => {
  let isDone = false;
  inTurn(() => (isDone = true), { ...who, task });
  await pause(50);
  return isDone;
};

test.each([
  ["in one go", async () => inTurn(() => holdUp(300), { ...slow, task: "find" })],
  [
    "after a wait for something else",
    () =>
      paidBy({ ...slow, task: "find" }, async () => {
        await turn();
        await pause(5);
        holdUp(300);
        worked();
      }),
  ],
  [
    "in what is done for many",
    async () =>
      inTurn(
        () =>
          onBehalfOf(
            () => ({ ...slow, task: "find" }),
            () => holdUp(300),
          ),
        payer("b", "ann", "people at b"),
      ),
  ],
])("whoever holds up all others %s rests from it, though nobody waits", async (_, work) => {
  letRest(true);
  await work();
  await turn();
  await pause(500);
  const others = [payer("a", "slow", "people"), payer("a", "next"), payer("a", "new", "newcomers")];
  const rest = await Promise.all(others.map((who) => doneFor(who, "find")));
  expect(rest).toEqual([false, false, false]);
  expect(await doneFor(slow, "write")).toBe(true);
  expect(await doneFor(payer("b", "ann", "people at b"), "find")).toBe(true);
});

test("where the latest goes first, a machine that sends one after the other keeps nobody out", async () => {
  const gate = new Gate(1, "last");
  const tick = () => new Promise<void>((resolve) => setImmediate(resolve));
  const work = () => gate.pass("school", tick);
  let done = 0;
  let waited: number | undefined;
  const flood = Array.from({ length: 20 }, async () => {
    while (done < 200) {
      await work();
      // Somebody comes just before the next of the flood.
      if (++done === 50) void work().then(() => (waited = done - 50));
    }
  });
  await Promise.all(flood);
  expect(waited).toBeLessThan(10);
});
