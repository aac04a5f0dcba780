import { expect, test } from "vitest";
import { pause } from "../rules/time.ts";
import { fetchInTime } from "./fetchInTime.ts";

/** Answers with these parts, 40 ms apart, and then falls silent. */
const aStream =
  (parts: readonly string[], ends: boolean): typeof fetch =>
  async (_, request) =>
    new Response(
      new ReadableStream({
        async start(body) {
          request!.signal!.addEventListener("abort", () => body.error(request!.signal!.reason));
          for (const part of parts) {
            await pause(40);
            body.enqueue(new TextEncoder().encode(part));
          }
          if (ends) body.close();
        },
      }),
    );

test("a slow line may take its time, a dead one may not", async () => {
  const parts = Array.from("slowly");
  const read = async (ends: boolean) => {
    const answer = await fetchInTime("/file", { from: aStream(parts, ends), silence: 150 });
    return answer.text();
  };
  expect(await read(true)).toBe("slowly");
  await expect(read(false)).rejects.toThrow("The line is dead");
  const never: typeof fetch = (_, request) =>
    new Promise((_resolve, reject) => {
      request!.signal!.addEventListener("abort", () => reject(request!.signal!.reason as Error));
    });
  await expect(fetchInTime("/file", { from: never, silence: 20 })).rejects.toThrow("The line is dead");
});
