import { expect, test } from "vitest";
import { HOUR } from "../../rules/time.ts";
import { ServerClock } from "./serverClock.ts";

function aNote() {
  let note: string | null = null;
  return { getItem: () => note, setItem: (_: string, text: string) => void (note = text) };
}

test("writes stay in order when the phone's clock is wrong or set back", () => {
  let local = 1_000_000;
  const clock = new ServerClock(() => local, aNote());
  clock.serverSays(5_000_000);
  expect(clock.now()).toBe(5_000_000);
  local += 10;
  expect(clock.now()).toBe(5_000_010);
  local -= HOUR;
  expect(clock.now()).toBe(5_000_010);
  local += 5;
  expect(clock.now()).toBe(5_000_015);
  local += HOUR;
  clock.serverStillSays(5_000_020);
  expect(clock.now()).toBe(5_000_020);
  clock.serverStillSays(5_000_010);
  expect(clock.now()).toBe(5_000_020);
});

test("on a weak line no tap counts as earlier than the one before it", () => {
  let local = 1_000_000;
  const clock = new ServerClock(() => local, aNote());
  clock.serverSays(5_000_000);
  local += 1000;
  expect(clock.now()).toBe(5_001_000);
  // The line was back at once, and its greeting took three seconds.
  local += 1000;
  clock.serverSays(4_999_000);
  expect(clock.now()).toBe(5_002_000);
  clock.serverSays(5_002_050);
  expect(clock.now()).toBe(5_002_050);
  clock.serverSays(5_002_050 - HOUR);
  expect(clock.now()).toBe(5_002_050 - HOUR);
});

test("a phone that has lost its time goes on from when the server was last heard", () => {
  let local = 5_000_000;
  const note = aNote();
  const online = new ServerClock(() => local, note);
  online.keep();
  expect(note.getItem()).toBeNull();
  online.serverSays(6_000_000);
  local += 10;
  online.keep();
  local = 0;
  const offline = new ServerClock(() => local, note);
  expect(offline.now()).toBe(6_000_010);
  local += 5;
  expect(offline.now()).toBe(6_000_015);
});
