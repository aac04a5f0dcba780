/** Of a text on the right level so many words are known to its readers. */
const KNOWN = 0.94;
/** In a short text a hard word or two weigh more than they should: these may be new, as long as most are known. */
const FEW = 2;
const MOSTLY_KNOWN = 0.8;

/** The HSK level at which a text can be read, by the levels of its words, each as often as it occurs. */
export function levelOfText(levels: readonly number[]): number {
  const { length } = levels;
  const enough = Math.max(MOSTLY_KNOWN * length, Math.min(KNOWN * length, length - FEW));
  return [1, 2, 3, 4, 5, 6].find((level) => levels.filter((one) => one <= level).length >= enough) ?? 7;
}
