import { expect, test, vi } from "vitest";
import { pause } from "../../rules/time.ts";
import { takeTurns } from "./frames.ts";

const aPhone = () => ({ payer: { network: "home", crowd: "people", uid: "ann" }, unread: 0 });
const eventually = (check: () => void) => vi.waitFor(check, { timeout: 10_000 });

const aSocket = () => ({
  readyState: 1 as const,
  OPEN: 1 as const,
  pause: vi.fn<() => void>(),
  resume: vi.fn<() => void>(),
});

test("a phone that asks for much lets others have their turn, and is answered in order", async () => {
  const socket = aSocket();
  const heard: string[] = [];
  const inTurn = takeTurns(socket, aPhone());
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
  const phone = aPhone();
  const heard: string[] = [];
  const inTurn = takeTurns(aSocket(), phone);
  const say = (frame: string) => inTurn("get", () => heard.push(frame));
  phone.unread = 5_000_000;
  say("a");
  say("b");
  await pause(100);
  expect(heard).toEqual([]);
  phone.unread = 0;
  await eventually(() => expect(heard).toEqual(["a", "b"]));
});
