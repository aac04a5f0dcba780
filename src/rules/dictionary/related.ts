import type { Dictionary } from "./dictionary.ts";

const MOST_RELATED = 8;
/** Rarer words help no learner to understand a word. */
const COMMON = 25_000;

/**
 * English words with several meanings that have nothing to do with each other: the bank of a river is no 银行.
 * They alone make no two words similar.
 */
const AMBIGUOUS = new Set([
  ...(
    "bank bar bat bill block board bow box branch can capital case chair change character charge clip close " +
    "club coach coat cold company corner course cover crane current date deck degree dish doctor draft drill " +
    "fair fall fan figure file film fine firm fit flat foot form frame game grade ground hand hard head host " +
    "hot iron just key kind lead left letter light like line long lot mark mass match matter mean mine minute " +
    "mole nail note novel number object old order organ page palm paper park part party past patient period " +
    "piece pipe plane plant plate point pool pound power present press pupil race rank rate record rest right " +
    "ring rock room root row ruler scale school seal season second sense sentence set side sign sound spell " +
    "spring square stage stamp state station still strike subject suit table term tie time tip track train " +
    "trunk type watch wave way well will wind work yard year"
  ).split(" "),
  ...(
    "be beat call catch charge check close draw drop fall get go hit hold keep lead leave lie make meet miss " +
    "move order pass play point press raise return run serve set spend stand strike take turn work"
  )
    .split(" ")
    .map((verb) => `to ${verb}`),
]);

/** What a word mostly means: "to look; to watch" as two meanings. Explanations in brackets don't count. */
function meaningsOf(dictionary: Dictionary, row: number): string[] {
  const [reading] = dictionary.readings(row);
  const sense = reading!.gloss ?? reading!.senses[0] ?? "";
  if (sense.includes("[")) return [];
  return sense
    .replace(/ ?\([^()]*\)/g, "")
    .split("; ")
    .filter(Boolean);
}

/** Other words that mean the same as a whole, best known first. One meaning of many in common is not enough. */
export function wordsMeaning(dictionary: Dictionary, row: number): number[] {
  const text = dictionary.column("senses");
  const own = meaningsOf(dictionary, row);
  const characters = Array.from(dictionary.cell("word", row));
  const isSimilar = (other: number) => {
    const theirs = meaningsOf(dictionary, other);
    const shared = own.filter((meaning) => theirs.includes(meaning));
    if (shared.length !== 1) return shared.length > 1;
    if (theirs.length + own.length > 3) return false;
    const [meaning = ""] = shared;
    return (
      characters.some((character) => dictionary.cell("word", other).includes(character)) ||
      (dictionary.cell("level", other) !== "" && !AMBIGUOUS.has(meaning))
    );
  };
  const candidates = own.flatMap((meaning) => rowsWith(dictionary, text, meaning, isPartOfFirstSense));
  return best(candidates, row, isSimilar);
}

/** Longer words, best known first; names of people, places and newspapers only where nothing else is left. */
export function wordsContaining(dictionary: Dictionary, row: number): number[] {
  const isName = (other: number) => /^[A-Z]/.test(dictionary.cell("pinyin", other));
  const rows = rowsWith(dictionary, dictionary.column("word"), dictionary.cell("word", row), () => true);
  const words = best(rows, row, (other) => !isName(other));
  return words.length > 0 ? words : best(rows, row, () => true);
}

const best = (rows: readonly number[], own: number, fits: (row: number) => boolean) =>
  [...new Set(rows)]
    .filter((row) => row !== own)
    .sort((a, b) => a - b)
    .filter(fits)
    .slice(0, MOST_RELATED);

/** The hit is the first sense of a word, or one of its parts: "to learn" in "to study; to learn". */
const isPartOfFirstSense = (before: string, after: string) =>
  /\n(?:[^\n\t\v/]*; )?$/.test(before) && /^(?:[\n\t\v/;]|$| \()/.test(after);

/** Rows come in the order of their rank, so the first ones are the best known. */
function rowsWith(
  dictionary: Dictionary,
  text: string,
  part: string,
  fits: (before: string, after: string) => boolean,
): number[] {
  const rows: number[] = [];
  const end = dictionary.linesOf(text)[COMMON] ?? text.length;
  for (let at = text.indexOf(part); at >= 0 && at < end; at = text.indexOf(part, at + part.length)) {
    const after = at + part.length;
    if (fits(text.slice(Math.max(0, at - 60), at), text.slice(after, after + 2))) {
      rows.push(dictionary.rowAt(text, at));
    }
  }
  return rows;
}
