const MAY_BREAK = "\u200B";

/** The title with places where a line may end: between words, but before no comma. */
export function breakingBetween(words: readonly string[], title: string) {
  let at = 0;
  return words
    .map((word) => title.slice(at, (at += word.length)))
    .join(MAY_BREAK)
    .replace(/\u200B(?=[，。！？、：；”》）…·])|(?<=[“《（])\u200B/g, "");
}
