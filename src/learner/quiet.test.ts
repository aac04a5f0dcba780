import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { somebodyWaits, whenQuiet } from "./quiet.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("what nobody asked for comes after all that somebody waits for, but not never", async () => {
  const quiet = vi.fn<() => void>();
  const first = somebodyWaits();
  const second = somebodyWaits();
  void whenQuiet().then(quiet);
  await vi.advanceTimersByTimeAsync(5_000);
  first();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(quiet).not.toHaveBeenCalled();
  second();
  await vi.advanceTimersByTimeAsync(2_000);
  expect(quiet).toHaveBeenCalledOnce();

  const never = somebodyWaits();
  void whenQuiet().then(quiet);
  await vi.advanceTimersByTimeAsync(16_000);
  expect(quiet).toHaveBeenCalledTimes(2);
  never();
});
