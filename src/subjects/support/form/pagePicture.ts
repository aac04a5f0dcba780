import type { SnapdomPlugin } from "@zumer/snapdom";
import { pause } from "../../../rules/time.ts";

/** Support reads the text on it, so it is at least this large, whichever way the phone is held. */
const SHORT_SIDE = 550;
const LONG_SIDE = 1200;

/** Drawing takes the phone a while: first the form comes up, which is left out of the picture anyway. */
const FORM_OPENS = 500;

/** A picture of the page as it is in view, without the form that lies over it. */
export async function takePagePicture(): Promise<Blob | null> {
  await pause(FORM_OPENS);
  const { snapdom } = await import("@zumer/snapdom");
  const { innerWidth: width, innerHeight: height } = window;
  const isWide = width > height;
  const scale = Math.max(
    (isWide ? LONG_SIDE : SHORT_SIDE) / width,
    (isWide ? SHORT_SIDE : LONG_SIDE) / height,
  );
  const page = await snapdom(document.body, {
    type: "jpg",
    quality: 0.88,
    scale,
    dpr: 1,
    clip: "viewport",
    backgroundColor: getComputedStyle(document.documentElement).backgroundColor,
    // In another font, words that stand whole on the page would be cut off. Chinese characters are as wide in any font,
    // and theirs takes many times as long.
    embedFonts: true,
    excludeFonts: { families: ["LXGW WenKai Screen"] },
    fast: false,
    exclude: isOverPage,
    excludeMode: "remove",
    plugins: [asOnPhone],
  });
  // Firefox draws before it has decoded the pictures on the page; the second time it has them.
  await page.toBlob();
  return page.toBlob();
}

/** Sheets and dialogs that darken the page, the form among them; one that leaves it in use belongs to it. */
const isOverPage = (element: Element) =>
  element.parentElement === document.body && element.querySelector(".veil") !== null;

/**
 * Drawn into a picture, scrollbars would be as wide as on a computer, and what inherits where its words may break would lie
 * over its neighbours.
 */
const asOnPhone: SnapdomPlugin = {
  name: "as on the phone",
  beforeRender(context) {
    context.baseCSS += "*{scrollbar-width:none!important;overflow-wrap:normal}";
  },
};
