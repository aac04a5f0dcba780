import "@fontsource-variable/onest/wght.css";
import "./fonts.css";
import { ask } from "../../learner/asking.ts";
import { fetchCodeAhead } from "../../learner/fetchCode.ts";

/**
 * The Chinese font after the first paint: its style sheet alone weighs 31 kB. Until a character arrives the phone's
 * own Kai or serif stands in its place; both are one em wide, so nothing moves.
 */
export function loadChineseFont() {
  const load = () =>
    ask(() => fetchCodeAhead(() => import("lxgw-wenkai-screen-webfont/lxgwwenkaigbscreen.css")));
  requestAnimationFrame(() => setTimeout(() => void load(), 0));
}

/** Characters that were missed in a tunnel come as soon as the connection is back. */
export function fetchFontsSurely() {
  let fetching = Promise.resolve();
  document.fonts.addEventListener("loadingerror", () => {
    fetching = fetching.then(() => ask(() => fetchCodeAhead(fetchMissedFonts)));
  });
}

/** A browser asks for each font file once, unless its rule is a new one. */
async function fetchMissedFonts() {
  const missed = new Set(
    [...document.fonts].flatMap((font) => (font.status === "error" ? font.unicodeRange : [])),
  );
  const renewed = new Set<string>();
  for (const sheet of document.styleSheets) {
    for (const [index, rule] of [...sheet.cssRules].entries()) {
      const range = rule instanceof CSSFontFaceRule && rule.style.getPropertyValue("unicode-range");
      if (!range || !missed.has(range)) continue;
      const { cssText } = rule;
      sheet.deleteRule(index);
      sheet.insertRule(cssText, index);
      renewed.add(range);
    }
  }
  await Promise.all(
    [...document.fonts].flatMap((font) => (renewed.has(font.unicodeRange) ? font.load() : [])),
  );
}
