import "@fontsource-variable/onest/wght.css";
import "./fonts.css";

/**
 * The Chinese font after the first paint: its style sheet alone weighs 31 kB. Until a character arrives the phone's
 * own Kai or serif stands in its place; both are one em wide, so nothing moves.
 */
export function loadChineseFont() {
  const load = () => import("lxgw-wenkai-screen-webfont/lxgwwenkaigbscreen.css").catch(() => {});
  requestAnimationFrame(() => setTimeout(() => void load(), 0));
}
