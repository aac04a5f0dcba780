import { SECOND } from "../rules/time.ts";

/** Bytes in a millisecond on the slowest line that still counts as one: what is large takes its time. */
export const SLOWEST_LINE = 5;

/** Who waits for a short answer wants another way on by then. */
const SILENCE = 5 * SECOND;

/**
 * Like `fetch`, but rejects once the line has brought nothing for some seconds: some look connected and are dead. How
 * long all of it takes doesn't matter.
 */
export async function fetchInTime(
  address: string,
  {
    silence = SILENCE,
    from = fetch,
    ...request
  }: RequestInit & { silence?: number; from?: typeof fetch } = {},
): Promise<Response> {
  const dead = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const expectMore = () => {
    clearTimeout(timer);
    timer = setTimeout(() => dead.abort(new DOMException("The line is dead", "TimeoutError")), silence);
  };
  expectMore();
  const answer = await from(address, { ...request, signal: dead.signal }).finally(() => clearTimeout(timer));
  if (!answer.body) return answer;
  expectMore();
  const watchdog = new TransformStream<Uint8Array, Uint8Array>({
    transform(part, stream) {
      expectMore();
      stream.enqueue(part);
    },
    flush: () => clearTimeout(timer),
  });
  return new Response(answer.body.pipeThrough(watchdog), answer);
}
