import { expect, test } from "vitest";
import { DAY, HOUR } from "../rules/time.ts";
import { sureClock } from "./sureClock.ts";

const YEAR = 365 * DAY;

test.each([
  ["right", 0, HOUR, HOUR],
  ["two years ahead for a day", 2 * YEAR, DAY, 10 * DAY],
  ["25 years back for a day", -25 * YEAR, DAY, DAY / 2],
  ["right after a week without the server", 7 * DAY, DAY, 8 * DAY],
])("a clock that is %s: nothing ends before its time", (_, jump, running, passed) => {
  let time = 0;
  const now = sureClock(
    1000,
    () => 1000 + jump + time,
    () => 5000 + time,
  );
  for (let step = 0; step < 24; step++) {
    time += running / 24;
    now();
  }
  expect(now() - 1000).toBeCloseTo(passed);
});
