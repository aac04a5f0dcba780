/** Measures what everyone must be able to read and to hit. */
const canvas = new OffscreenCanvas(1, 1).getContext("2d", { willReadFrequently: true })!;

type Colour = readonly [red: number, green: number, blue: number, opacity: number];

/** Lets the browser work out colour mixes. */
function colour(css: string): Colour {
  canvas.clearRect(0, 0, 1, 1);
  canvas.fillStyle = css;
  canvas.fillRect(0, 0, 1, 1);
  const [red = 0, green = 0, blue = 0, opacity = 0] = canvas.getImageData(0, 0, 1, 1).data;
  return [red, green, blue, opacity / 255];
}

const over = (top: Colour, below: Colour): Colour => {
  const mix = (index: 0 | 1 | 2) => top[index] * top[3] + below[index] * (1 - top[3]);
  return [mix(0), mix(1), mix(2), 1];
};

function brightness([red, green, blue]: Colour): number {
  const linear = [red, green, blue].map((part) => {
    const share = part / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * linear[0]! + 0.7152 * linear[1]! + 0.0722 * linear[2]!;
}

function contrast(one: Colour, other: Colour): number {
  const [light, dark] = [brightness(one), brightness(other)].toSorted((a, b) => b - a);
  return (light! + 0.05) / (dark! + 0.05);
}

/** The colours that can lie behind a part: one, or all of a gradient. */
function backgrounds(element: Element | null): Colour[] {
  if (!element) return [[255, 255, 255, 1]];
  // What is chosen in a bar lies on a shape of its own.
  const chosen = element.ariaCurrent ? "::before" : undefined;
  const { backgroundColor, backgroundImage } = getComputedStyle(element, chosen);
  const stops = backgroundImage.match(/(?:rgba?|oklab|color)\([^()]+\)/g);
  const own = stops ? stops.map(colour) : [colour(backgroundColor)];
  if (own.every(([, , , opacity]) => opacity === 1)) return own;
  const below = backgrounds(element.parentElement);
  return own.flatMap((top) => below.map((bottom) => over(top, bottom)));
}

const seen = (element: Element) =>
  element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) && !element.closest(".unseen");

/**
 * Texts that are too faint, each with its contrast. Switched-off controls may be faint; letters in drawings lie on
 * shapes that can't be measured here.
 */
export function faintTexts(root: Element, least = 4.5): string[] {
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  const faint = new Set<string>();
  while (texts.nextNode()) {
    const part = texts.currentNode.parentElement!;
    const text = texts.currentNode.textContent!.trim();
    if (text === "" || !seen(part) || part.closest(":disabled, [data-disabled], style, svg")) continue;
    const ink = colour(getComputedStyle(part).color);
    const worst = Math.min(...backgrounds(part).map((ground) => contrast(over(ink, ground), ground)));
    if (worst < least) faint.add(`${worst.toFixed(2)} ${part.className}: ${text.slice(0, 30)}`);
  }
  return [...faint];
}

const TARGETS = "button, a[href], input, textarea, select, [role=checkbox], [role=switch]";

/** Controls that a thumb can miss: fewer than 44 px answer to it. Words within a text are spared. */
export function smallTargets(root: Element, least = 44): string[] {
  return [...root.querySelectorAll(TARGETS)].flatMap((target) => {
    if (!seen(target) || target.matches(".word, [aria-hidden=true], [aria-busy=true], :disabled")) return [];
    target.scrollIntoView({ block: "center", behavior: "instant" });
    const box = target.getBoundingClientRect();
    const reach = least / 2 - 1;
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    const label = target.closest("label");
    const missed = [
      [x - reach, y],
      [x + reach, y],
      [x, y - reach],
      [x, y + reach],
    ].filter(([left, top]) => {
      const hit = document.elementFromPoint(left!, top!);
      return !hit || !(target.contains(hit) || label?.contains(hit));
    });
    const name = target.getAttribute("aria-label") ?? target.textContent;
    return missed.length > 0
      ? [`${Math.round(box.width)}×${Math.round(box.height)} ${target.className}: ${name}`]
      : [];
  });
}
