/** How many of the words are used never, once, twice and more often. */
export function usageOf(words: readonly string[], used: readonly string[]): number[] {
  const times = new Map<string, number>();
  for (const word of used) times.set(word, (times.get(word) ?? 0) + 1);
  const counts = [0, 0, 0, 0];
  for (const word of words) counts[Math.min(3, times.get(word) ?? 0)]!++;
  return counts;
}
