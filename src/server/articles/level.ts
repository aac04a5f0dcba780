/** Of a text on the right level so many words are known to its readers. */
const KNOWN = 0.94;

/** The HSK level at which a text can be read, by the levels of its words, each as often as it occurs. */
export function levelOfText(levels: readonly number[]): number {
  const enough = KNOWN * levels.length;
  return [1, 2, 3, 4, 5, 6].find((level) => levels.filter((one) => one <= level).length >= enough) ?? 7;
}
