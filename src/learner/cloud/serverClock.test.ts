import { expect, test } from "vitest";
import { HOUR } from "../../rules/time.ts";
import { ServerClock } from "./serverClock.ts";

test("writes stay in order when the phone's clock is wrong or set back", () => {
  let local = 1_000_000;
  const clock = new ServerClock(() => local);
  clock.serverSays(5_000_000);
  expect(clock.now()).toBe(5_000_000);
  local += 10;
  expect(clock.now()).toBe(5_000_010);
  local -= HOUR;
  expect(clock.now()).toBe(5_000_010);
  local += 5;
  expect(clock.now()).toBe(5_000_015);
});
