import type { Dictionary } from "./dictionary.ts";

const LONGEST_WORD = 8;
/** Each further word must be worth it: 研究生 is not 研究 and 生. */
const PER_WORD = 6;
const UNKNOWN = 30;

/** The words of a sentence, cut so that they are few and well known; what is no Chinese character falls out. */
export function wordsIn(dictionary: Dictionary, sentence: string): string[] {
  return (sentence.match(/\p{Script=Han}+/gu) ?? []).flatMap((run) => cut(dictionary, Array.from(run)));
}

function cut(dictionary: Dictionary, characters: readonly string[]): string[] {
  /** The cheapest way to each place: what it costs, and where its last word begins. */
  const ways = [{ cost: 0, from: 0 }];
  for (let end = 1; end <= characters.length; end++) {
    let best = { cost: Infinity, from: end - 1 };
    for (let from = Math.max(0, end - LONGEST_WORD); from < end; from++) {
      const rank = dictionary.find(characters.slice(from, end).join(""));
      if (rank === undefined && end - from > 1) continue;
      const cost = ways[from]!.cost + PER_WORD + (rank === undefined ? UNKNOWN : Math.log(rank + 10));
      if (cost < best.cost) best = { cost, from };
    }
    ways.push(best);
  }
  const words: string[] = [];
  for (let end = characters.length; end > 0; end = ways[end]!.from) {
    words.unshift(characters.slice(ways[end]!.from, end).join(""));
  }
  return words;
}
