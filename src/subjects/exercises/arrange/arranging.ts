import { shuffled, type Chance } from "../../../rules/chance.ts";
import { isPunctuation, withoutMarks } from "../../../rules/chinese/chineseText.ts";
import type { DialogueLine } from "../../../rules/texts/texts.ts";

interface WordTile {
  readonly word: string;
  /** In the line. */
  readonly index: number;
}

export type Verdict = "right" | "otherRight" | "wrong" | "notJudged";

/**
 * The words of a sentence to put in order, in simplified characters: `ArrangeCard` writes them as the learner reads
 * them. Places hold tile numbers: a word that stands twice in the sentence has two tiles of its own.
 */
export interface Arranging {
  readonly line: Pick<DialogueLine, "tSimplified" | "tPinyin">;
  readonly tiles: readonly WordTile[];
  readonly placed: readonly number[];
  readonly verdict?: Verdict;
  /** Why it is wrong. */
  readonly explanation?: string;
}

export function beginArranging(line: Arranging["line"], chance: Chance): Arranging {
  const tiles = line.tSimplified.flatMap((word, index) => (isPunctuation(word) ? [] : [{ word, index }]));
  return { line, tiles: shuffled(tiles, chance), placed: [] };
}

/** The sentence without punctuation: what answers are compared with. */
export const sentenceOf = ({ line }: Arranging) =>
  line.tSimplified.filter((word) => !isPunctuation(word)).join("");

/** Puts a tile into the answer: at its end, or at a place; one that lies there already moves. */
export function placeTile(arranging: Arranging, tile: number, at?: number): Arranging {
  if (arranging.verdict) return arranging;
  const from = arranging.placed.indexOf(tile);
  const others = arranging.placed.filter((other) => other !== tile);
  const index = at === undefined ? others.length : from >= 0 && from < at ? at - 1 : at;
  return { ...arranging, placed: others.toSpliced(index, 0, tile) };
}

export const takeBack = (arranging: Arranging, tile: number): Arranging =>
  arranging.verdict
    ? arranging
    : { ...arranging, placed: arranging.placed.filter((other) => other !== tile) };

export const allPlaced = ({ tiles, placed }: Arranging) => placed.length === tiles.length;

export const wordsOf = ({ tiles, placed }: Arranging) => placed.map((tile) => tiles[tile]!.word);
export const answerOf = (arranging: Arranging) => wordsOf(arranging).join("");

/** What the phone can tell by itself: the known order, or one that the author also accepts. */
export function knownVerdict(arranging: Arranging, { simplifiedAlt = [] }: DialogueLine) {
  const answer = answerOf(arranging);
  if (answer === sentenceOf(arranging)) return "right";
  return simplifiedAlt.map(withoutMarks).includes(withoutMarks(answer)) ? "otherRight" : undefined;
}

interface Piece {
  readonly text: string;
  readonly fits: boolean;
}

/** The learner's answer in pieces that stand in the right order and such that don't. */
export function compare(answer: readonly string[], sentence: string): Piece[] {
  const right = longestInOrder(answer, sentence);
  return answer.map((text, index) => ({ text, fits: right.has(index) }));
}

/** For each character that a word stands away from its place. Never outweighs a word. */
const AWAY = 0.001;

/**
 * The most words of the answer that occur one after the other in the sentence. Of equally many, those that stand
 * nearest to their place.
 */
function longestInOrder(answer: readonly string[], sentence: string): ReadonlySet<number> {
  /** The best way to each place in the sentence. */
  const ways = new Map([[0, { score: 0, words: [] as readonly number[] }]]);
  let start = 0;
  for (const [index, text] of answer.entries()) {
    const waysBefore = [...ways];
    for (const [from, { score, words }] of waysBefore) {
      const at = sentence.indexOf(text, from);
      if (at < 0) continue;
      const end = at + text.length;
      const better = score + 1 - AWAY * Math.abs(at - start);
      if (better > (ways.get(end)?.score ?? 0)) ways.set(end, { score: better, words: [...words, index] });
    }
    start += text.length;
  }
  return new Set([...ways.values()].reduce((one, other) => (other.score > one.score ? other : one)).words);
}
