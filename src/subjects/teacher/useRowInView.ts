import { useLayoutEffect, useRef } from "react";

/**
 * For the row whose details open beside the list. That makes the list narrower and so higher, or somebody chose the row
 * on another page: it would be out of sight.
 */
export function useRowInView(isChosen: boolean) {
  const row = useRef<HTMLLIElement>(null);
  useLayoutEffect(() => {
    if (isChosen) row.current!.scrollIntoView({ block: "nearest" });
  }, [isChosen]);
  return row;
}
