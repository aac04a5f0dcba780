import { expect, test } from "vitest";
import { MINUTE, SECOND } from "../../rules/time.ts";
import { Rests } from "./rests.ts";

test("a class on a small machine never rests, nor for one of its own, and who holds up all others does at once", () => {
  const rests = new Rests();
  const at = (network: string, uid: string) => ({ network, crowd: `people at ${network}`, uid, task: "get" });
  for (let step = 0; step < 4000; step++) {
    const student = at("school", `student ${step % 58}`);
    const now = step * 150;
    expect(rests.of(student, now)).toBe(0);
    // Now and then the machine tidies up its memory.
    rests.add(student, step % 100 === 0 ? 150 : 30, now);
  }
  const now = 4000 * 150;
  rests.add(at("home", "guest"), 400, now);
  expect(rests.of(at("home", "guest"), now)).toBeGreaterThan(3 * MINUTE);
  expect(rests.of(at("home", "sister"), now)).toBeLessThan(5 * SECOND);
  expect(rests.of(at("elsewhere", "ann"), now)).toBeLessThan(500);
  // Somebody with many accounts.
  for (let guest = 0; guest < 15; guest++) rests.add(at("home", `guest ${guest}`), 190, now);
  expect(rests.of(at("home", "next guest"), now)).toBeGreaterThan(MINUTE / 2);
});
