import { useSyncExternalStore } from "react";

/** From here on list, chat and person stand side by side. */
const wide = matchMedia("(min-width: 1000px)");

function listen(changed: () => void) {
  wide.addEventListener("change", changed);
  return () => wide.removeEventListener("change", changed);
}

export const useWide = () => useSyncExternalStore(listen, () => wide.matches);
