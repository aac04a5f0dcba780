import { AccountError } from "../cloud/account.ts";
import { CloudError, isCloudError, isOutOfReach } from "../cloud/errors.ts";
import { SECOND } from "../rules/time.ts";
import { phoneIsOffline } from "./cloud/phoneIsOffline.ts";

/** Without an answer for so long another try begins; a late answer counts all the same. */
const RETRY_AFTER = 11 * SECOND;
const FIRST_PAUSE = SECOND;
const LONGEST_PAUSE = 30 * SECOND;

interface AskingOptions {
  /** Nobody wants the answer any more: the promise stays open for good. */
  readonly until?: AbortSignal;
  /** Nobody can tell at the moment. The question goes on. */
  readonly unreachable?: (error: unknown) => void;
}

const unanswered = new Set<() => void>();

/** The line or the dictionary has come: asks at once what could not be answered before. */
export function askAgain() {
  for (const again of unanswered) again();
}
globalThis.addEventListener?.("online", askAgain);

/** The server has answered: another try would hear the same. */
const isRefusal = (error: unknown) =>
  error instanceof AccountError
    ? error.code !== "network-request-failed"
    : isCloudError(error) && !isOutOfReach(error) && error.code !== "internal";

/**
 * Asks until there is an answer, however long the tunnel is, with longer and longer pauses (retry with backoff). All
 * that is asked once, and not followed, is asked here: stores call `surroundings.ask`, which ends with the learner, and
 * screens `useAnswer`. Rejects only when the server refuses.
 */
export function ask<Answer>(
  question: () => Promise<Answer>,
  { until, unreachable }: AskingOptions = {},
): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const begun = performance.now();
    let pause = FIRST_PAUSE;
    let isPausing = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    /** The failure of an earlier try says nothing any more. */
    let turn = 0;

    /** False if that was the case already. */
    const end = () => {
      turn++;
      clearTimeout(timer);
      until?.removeEventListener("abort", end);
      return unanswered.delete(startOver);
    };
    const failed = (error: unknown) => {
      turn++;
      clearTimeout(timer);
      timer = setTimeout(tryOnce, pause);
      isPausing = true;
      pause = Math.min(2 * pause, LONGEST_PAUSE);
      // A single quick failure isn't worth a word.
      if (phoneIsOffline() || performance.now() - begun >= FIRST_PAUSE) unreachable?.(error);
    };
    const tryOnce = () => {
      const mine = ++turn;
      isPausing = false;
      clearTimeout(timer);
      timer = setTimeout(() => failed(new CloudError("deadline-exceeded")), RETRY_AFTER);
      question().then(
        (answer) => end() && resolve(answer),
        (error: Error) => {
          if (mine !== turn) return;
          if (!isRefusal(error)) failed(error);
          else if (end()) reject(error);
        },
      );
    };
    const startOver = () => {
      pause = FIRST_PAUSE;
      if (isPausing) tryOnce();
    };

    if (until?.aborted) return;
    until?.addEventListener("abort", end);
    unanswered.add(startOver);
    tryOnce();
  });
}
