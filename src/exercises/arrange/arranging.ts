import { isPunctuation, withoutMarks } from "../../content/chineseText.ts";
import type { DialogueLine } from "../../content/texts.ts";
import { shuffled, type Chance } from "../../content/chance.ts";

export interface WordTile {
  /** As the learner reads it, simplified or traditional. */
  readonly text: string;
  /** As records know it. */
  readonly word: string;
}

export type Verdict = "right" | "otherRight" | "wrong" | "notJudged";

/**
 * The words of a sentence to put in order. Places hold tile numbers: a word that stands twice in the
 * sentence has two tiles of its own.
 */
export interface Arranging {
  readonly tiles: readonly WordTile[];
  readonly placed: readonly number[];
  /** The sentence without punctuation. */
  readonly sentence: string;
  readonly verdict?: Verdict;
}

export function beginArranging(
  line: Pick<DialogueLine, "tSimplified">,
  inScript: (word: string) => string,
  chance: Chance,
): Arranging {
  const words = line.tSimplified.filter((word) => !isPunctuation(word));
  const tiles = words.map((word) => ({ word, text: inScript(word) }));
  return { tiles: shuffled(tiles, chance), placed: [], sentence: tiles.map(({ text }) => text).join("") };
}

/** Puts a tile into the answer: at its end, or at a place; one that lies there already moves. */
export function placeTile(arranging: Arranging, tile: number, at?: number): Arranging {
  if (arranging.verdict) return arranging;
  const from = arranging.placed.indexOf(tile);
  const others = arranging.placed.filter((other) => other !== tile);
  const place = at === undefined ? others.length : from >= 0 && from < at ? at - 1 : at;
  return { ...arranging, placed: others.toSpliced(place, 0, tile) };
}

export const takeBack = (arranging: Arranging, tile: number): Arranging =>
  arranging.verdict
    ? arranging
    : { ...arranging, placed: arranging.placed.filter((other) => other !== tile) };

export const allPlaced = ({ tiles, placed }: Arranging) => placed.length === tiles.length;

export const answerOf = ({ tiles, placed }: Arranging) => placed.map((tile) => tiles[tile]!.text).join("");

/** What the phone can tell by itself: the known order, or one that the author also accepts. */
export function knownVerdict(arranging: Arranging, line: DialogueLine, inScript: (word: string) => string) {
  const answer = answerOf(arranging);
  if (answer === arranging.sentence) return "right";
  const others = (line.simplifiedAlt ?? []).map((other) => withoutMarks(inScript(other)));
  return others.includes(withoutMarks(answer)) ? "otherRight" : undefined;
}

export interface Piece {
  readonly text: string;
  readonly fits: boolean;
}

/** The learner's answer in pieces that stand in the right order and such that don't. */
export function compare(answer: readonly string[], sentence: string): Piece[] {
  const right = longestInOrder(answer, sentence);
  return answer.map((text, index) => ({ text, fits: right.has(index) }));
}

/** The most words of the answer that occur one after the other in the sentence. */
function longestInOrder(answer: readonly string[], sentence: string): ReadonlySet<number> {
  let best: { end: number; words: readonly number[] }[] = [{ end: 0, words: [] }];
  for (const [index, text] of answer.entries()) {
    const longer = best.flatMap(({ end, words }) => {
      const found = sentence.indexOf(text, end);
      return found < 0 ? [] : [{ end: found + text.length, words: [...words, index] }];
    });
    // Of equally many words only the way that ends first can still win.
    const byLength = new Map<number, { end: number; words: readonly number[] }>();
    for (const way of [...best, ...longer]) {
      const known = byLength.get(way.words.length);
      if (!known || way.end < known.end) byLength.set(way.words.length, way);
    }
    best = [...byLength.values()];
  }
  return new Set(best.reduce((one, other) => (other.words.length > one.words.length ? other : one)).words);
}
