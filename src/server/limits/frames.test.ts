import { expect, test, vi } from "vitest";
import { pause } from "../../rules/time.ts";
import { takeTurns } from "./frames.ts";

const someone = { network: "home", crowd: "people", uid: "ann" };
const eventually = (check: () => void) => vi.waitFor(check, { timeout: 10_000 });

const aSocket = () => ({
  bufferedAmount: 0,
  readyState: 1 as const,
  OPEN: 1 as const,
  pause: vi.fn<() => void>(),
  resume: vi.fn<() => void>(),
});

test("a phone that asks for much lets others have their turn, and is answered in order", async () => {
  const socket = aSocket();
  const heard: string[] = [];
  const inTurn = takeTurns(socket, someone);
  const say = (frame: string) =>
    inTurn("get", () => {
      heard.push(frame);
      const end = performance.now() + 2;
      while (performance.now() < end);
    });
  const frames = Array.from({ length: 20 }, (_, n) => String(n));
  frames.forEach(say);
  expect(heard.length).toBeLessThan(10);
  expect(socket.pause).toHaveBeenCalledOnce();
  await eventually(() => expect(heard).toEqual(frames));
  expect(socket.resume).toHaveBeenCalledOnce();
});

test("a phone that doesn't read its answers gets no more of them", async () => {
  const socket = aSocket();
  const heard: string[] = [];
  const inTurn = takeTurns(socket, someone);
  const say = (frame: string) => inTurn("get", () => heard.push(frame));
  socket.bufferedAmount = 5_000_000;
  say("a");
  say("b");
  await pause(100);
  expect(heard).toEqual([]);
  socket.bufferedAmount = 0;
  await eventually(() => expect(heard).toEqual(["a", "b"]));
});
