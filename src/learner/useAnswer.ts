import { useContext, useEffect, useState } from "react";
import { ask } from "./asking.ts";
import type { Knowledge } from "./knowledge.ts";
import { LearnerContext } from "./learner.ts";
import { somebodyWaits } from "./quiet.ts";

export interface RequestState<Value> {
  /** Undefined while nobody has told it. "There is none" is an answer: null. */
  readonly value: Value | undefined;
  readonly knowledge: Knowledge;
  /** For a person who doesn't want to wait until it is asked again by itself. */
  readonly askAgain: () => void;
}

/**
 * What a screen asks, until there is an answer. The question stays the same from one drawing to the next:
 * `useAnswer(useCallback(() => find(word), [word]))`. React's own `use` holds a page back for 300 ms, although the
 * answer is on the phone.
 */
export function useAnswer<Value>(question: () => Promise<Value>): RequestState<Value> {
  const learner = useContext(LearnerContext);
  const [answer, setAnswer] = useState<{ question: typeof question; value?: Value }>();
  const [taps, setTaps] = useState(0);
  const latest = answer?.question === question ? answer : undefined;
  const isKnown = latest !== undefined && "value" in latest;
  useEffect(() => {
    // A page that comes back into view keeps what it was told.
    if (isKnown) return;
    const hidden = new AbortController();
    const noLonger = somebodyWaits();
    const unreachable = () => setAnswer({ question });
    const asking = (learner?.surroundings.ask ?? ask)(question, { until: hidden.signal, unreachable });
    void asking.then((value) => setAnswer({ question, value }), unreachable).finally(noLonger);
    return () => {
      noLonger();
      hidden.abort();
    };
  }, [learner, question, taps, isKnown]);
  return {
    value: latest?.value,
    knowledge: isKnown ? "known" : latest ? "unreachable" : "loading",
    askAgain() {
      setAnswer(undefined);
      setTaps(taps + 1);
      learner?.cloud.hurry();
    },
  };
}
