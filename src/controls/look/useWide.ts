import { useSyncExternalStore } from "react";

function following(media: string) {
  const query = () => matchMedia(media);
  const listen = (changed: () => void) => {
    const listened = query();
    listened.addEventListener("change", changed);
    return () => listened.removeEventListener("change", changed);
  };
  return () => useSyncExternalStore(listen, () => query().matches);
}

/** From here on a list stands beside what is chosen in it; below, that is a page of its own. */
export const useWide = following("(min-width: 62.5em)");
/** No phone that is held upright. */
export const useWiderThanPhone = following("(min-width: 30em)");
/** Who reads the size of the window reads it anew when the phone is turned. */
export const useSideways = following("(orientation: landscape)");
