import { useCallback, useLayoutEffect, useReducer, useRef } from "react";

/**
 * For pages that lead on after a wait: by then the person may have gone elsewhere, and no other page may close for it.
 * What is handed over happens at once while this page is in view, otherwise when the person comes back to it; never
 * when they have closed it.
 *
 *     const onceInView = useOnceInView();
 *     await save();
 *     onceInView(journeys().goBack);
 */
export function useOnceInView() {
  const next = useRef<() => void>(undefined);
  const [, wake] = useReducer((times: number) => times + 1, 0);
  // Runs only while the page is in view, and again when it comes back.
  useLayoutEffect(() => {
    const goOn = next.current;
    next.current = undefined;
    goOn?.();
  });
  return useCallback((goOn: () => void) => {
    next.current = goOn;
    wake();
  }, []);
}
