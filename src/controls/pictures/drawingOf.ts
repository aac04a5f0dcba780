/*
 * Turns a picture, either an award's name or a number, into SVG markup, importing only the module
 * that holds it.
 */
import type { Award } from "../../rules/study/awardCatalogue.ts";
import { EXTRA_ARTICLES_PICTURE } from "../../rules/words/hskLevels.ts";

const LEVELS = [
  () => import("./places/level-1.ts"),
  () => import("./places/level-2.ts"),
  () => import("./places/level-3.ts"),
  () => import("./places/level-4.ts"),
  () => import("./places/level-5.ts"),
  () => import("./places/level-6.ts"),
  () => import("./places/level-7.ts"),
];

/** The drawing of a landmark or an award, for a square of 120. Loaded when it is first needed. */
export async function drawingOf(picture: Award["picture"]): Promise<string> {
  if (typeof picture === "string") return (await import("./awardDrawings.ts")).awardDrawings[picture];
  const index = Math.floor(picture / 10);
  const { balloon, summit } = await import("./places/others.ts");
  if (index === EXTRA_ARTICLES_PICTURE / 10) return balloon;
  // 1230 gives index 123: level 12 - 10 = 2, place 3, so drawings[2]. The last digit, which marks
  // the locked form, is already gone.
  const level = Math.floor(index / 10) - 10;
  const landmarks = await LEVELS[level - 1]?.();
  // A known level without a drawing for that place falls back to its summit; an unknown level
  // gives an empty string.
  return landmarks ? (landmarks.drawings[(index % 10) - 1] ?? summit(level)) : "";
}
