import "@fontsource-variable/onest/wght.css";
import "./fonts.css";

/**
 * The Chinese and the brand font after the first paint: the Kai style sheet alone weighs 31 kB. Until a
 * character arrives the phone's own Kai or serif stands in its place; both are one em wide, so nothing moves.
 */
export function loadFurtherFonts({ chinese }: { chinese: boolean }) {
  const load = async () => {
    if (chinese) await import("lxgw-wenkai-screen-webfont/lxgwwenkaigbscreen.css");
    await import("@fontsource-variable/comfortaa/wght.css");
  };
  requestAnimationFrame(() => setTimeout(() => load().catch(() => {}), 0));
}
