/** The word that sounds at a moment: the last one that has begun, -1 before the first. */
export function wordSoundingAt(starts: readonly number[], position: number): number {
  let low = 0;
  let high = starts.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (starts[middle]! <= position) low = middle + 1;
    else high = middle;
  }
  return low - 1;
}

/** The word that a character of the joined text belongs to. */
export function wordOfCharacter(words: readonly string[], character: number): number {
  let end = 0;
  return words.findIndex((word) => (end += word.length) > character);
}

/** When each word begins if every character, and the pause at every mark, takes `pace`. */
export function startsByPace(words: readonly string[], pace: number): readonly number[] {
  let characters = 0;
  return words.map(({ length }) => ((characters += length) - length) * pace);
}
