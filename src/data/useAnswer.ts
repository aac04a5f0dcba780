import { useEffect, useState } from "react";

/**
 * What a promise brought, undefined until then. It must not reject, and stays the same from one drawing to the
 * next: `useAnswer(useMemo(() => find(word), [word]))`. React's own `use` holds a page back for 300 ms, although
 * the answer is on the phone.
 */
export function useAnswer<Answer>(promise: Promise<Answer>): Answer | undefined {
  const [settled, setSettled] = useState<{ promise: Promise<Answer>; answer: Answer }>();
  useEffect(() => {
    let isShown = true;
    void promise.then((answer) => isShown && setSettled({ promise, answer }));
    return () => void (isShown = false);
  }, [promise]);
  return settled?.promise === promise ? settled.answer : undefined;
}
