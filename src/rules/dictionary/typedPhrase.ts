/** Without what learners mix up: "chifang" is 吃饭, "pinguo" and "pingo" 苹果, and "sangwu" 上午. */
const vaguely = (sound: string) =>
  sound
    .replace(/ng+/g, "n")
    .replace(/(?<=[zcs])h/g, "")
    .replaceAll("uo", "o");

/**
 * Finds the words of what is no entry itself: 看 and 电影 for "kandianying". Each line has the readings of a word without
 * tones, the best known word first. Answers with their lines.
 */
export function openPhrases(readings: readonly string[]) {
  const [exactly, nearly] = [new Map<string, number>(), new Map<string, number>()];
  readings.forEach((sound, line) => {
    if (!exactly.has(sound)) exactly.set(sound, line);
    const vague = vaguely(sound);
    if (sound.length > 4 && !nearly.has(vague)) nearly.set(vague, line);
  });
  const longest = Math.max(...readings.map(({ length }) => length));

  /** The best known words that sound like that one after the other. */
  function inWords(typed: string): number[] {
    const ways: ({ rarity: number; lines: readonly number[] } | undefined)[] = [{ rarity: 0, lines: [] }];
    for (let end = 1; end <= typed.length; end++) {
      for (let from = Math.max(0, end - longest); from < end; from++) {
        const before = ways[from];
        const line = before && exactly.get(typed.slice(from, end));
        if (line === undefined) continue;
        const rarity = before!.rarity + Math.log(line + 10);
        if (rarity < (ways[end]?.rarity ?? Infinity)) ways[end] = { rarity, lines: [...before!.lines, line] };
      }
    }
    return [...(ways[typed.length]?.lines ?? [])];
  }

  return (parts: readonly string[]) => {
    const typed = parts.join("");
    // "rent a house" would be 人他后色.
    const isPinyin = parts.every((part) => inWords(part).length > 0);
    return { meant: nearly.get(vaguely(typed)), words: isPinyin ? inWords(typed) : [] };
  };
}
