import { useSyncExternalStore } from "react";

/** From here on a list stands beside what is chosen in it; below, that is a page of its own. */
const wide = () => matchMedia("(min-width: 1000px)");

function listen(changed: () => void) {
  const query = wide();
  query.addEventListener("change", changed);
  return () => query.removeEventListener("change", changed);
}

export const useWide = () => useSyncExternalStore(listen, () => wide().matches);
