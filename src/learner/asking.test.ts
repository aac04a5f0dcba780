import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CloudError } from "../cloud/errors.ts";
import { ask, askAgain } from "./asking.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Fails or hangs as told, once for each word; then it answers. */
function aQuestion(...tries: readonly ("fails" | "stumbles" | "hangs" | "refused" | "late")[]) {
  const left = [...tries];
  return vi.fn<() => Promise<string>>(async () => {
    const next = left.shift();
    if (next === "fails") throw new TypeError("Failed to fetch");
    // The server, over a fault of its own.
    if (next === "stumbles") throw new CloudError("internal");
    if (next === "refused") throw new CloudError("resource-exhausted");
    if (next === "hangs") await new Promise(() => {});
    if (next === "late") await new Promise((resolve) => setTimeout(resolve, 20_000, "late"));
    return next ?? "answer";
  });
}

test.each([
  { tries: ["fails"], answeredAfter: 1_000, told: 0 },
  { tries: ["fails", "stumbles"], answeredAfter: 3_000, told: 1 },
  { tries: ["hangs"], answeredAfter: 12_000, told: 1 },
  // On a thin line one long answer is worth more than many that are begun.
  { tries: ["late", "hangs", "hangs"], answeredAfter: 20_000, told: 1 },
] as const)("a question that $tries is answered by itself", async ({ tries, answeredAfter, told }) => {
  const unreachable = vi.fn<(error: unknown) => void>();
  const answered = vi.fn<(answer: string) => void>();
  void ask(aQuestion(...tries), { unreachable }).then(answered);
  await vi.advanceTimersByTimeAsync(answeredAfter - 1);
  expect(answered).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(answered).toHaveBeenCalledOnce();
  expect(unreachable).toHaveBeenCalledTimes(told);
  await vi.advanceTimersByTimeAsync(120_000);
  expect(unreachable).toHaveBeenCalledTimes(told);
});

test("after a long tunnel the answer comes with the line, not with the next try", async () => {
  const question = aQuestion(...Array<"fails">(8).fill("fails"));
  const answered = vi.fn<(answer: string) => void>();
  void ask(question).then(answered);
  await vi.advanceTimersByTimeAsync(100_000);
  expect(question).toHaveBeenCalledTimes(8);
  askAgain();
  await vi.advanceTimersByTimeAsync(0);
  expect(answered).toHaveBeenCalledWith("answer");
});

test("a refusal is an answer, and nobody asks for someone who has gone", async () => {
  await expect(ask(aQuestion("refused"))).rejects.toThrow("resource-exhausted");
  const leaving = new AbortController();
  const question = aQuestion("fails");
  void ask(question, { until: leaving.signal });
  leaving.abort();
  askAgain();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(question).toHaveBeenCalledOnce();
});
