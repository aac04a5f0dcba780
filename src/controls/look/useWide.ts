import { useSyncExternalStore } from "react";

function atLeast(width: number) {
  const query = () => matchMedia(`(min-width: ${width}px)`);
  const listen = (changed: () => void) => {
    const listened = query();
    listened.addEventListener("change", changed);
    return () => listened.removeEventListener("change", changed);
  };
  return () => useSyncExternalStore(listen, () => query().matches);
}

/** From here on a list stands beside what is chosen in it; below, that is a page of its own. */
export const useWide = atLeast(1000);
/** No phone that is held upright. */
export const useWiderThanPhone = atLeast(480);
