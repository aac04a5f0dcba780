import { useSyncExternalStore } from "react";

function atLeast(em: number) {
  const query = () => matchMedia(`(min-width: ${em}em)`);
  const listen = (changed: () => void) => {
    const listened = query();
    listened.addEventListener("change", changed);
    return () => listened.removeEventListener("change", changed);
  };
  return () => useSyncExternalStore(listen, () => query().matches);
}

/** From here on a list stands beside what is chosen in it; below, that is a page of its own. */
export const useWide = atLeast(62.5);
/** No phone that is held upright. */
export const useWiderThanPhone = atLeast(30);
