import type { Dictionary } from "./dictionary.ts";
import { READING_END } from "./format.ts";

const MOST_RELATED = 8;
/** Rarer words help no learner to understand a word. */
const COMMON = 25_000;
/** Those behind it that no exam asks for, such as 你死我活 for 你, stand only where nothing else does. */
const EVERYDAY = 18_000;

/**
 * English words with several meanings that have nothing to do with each other: the bank of a river is no 银行.
 * They alone make no two words similar.
 */
const AMBIGUOUS = new Set([
  ...(
    "about air arms balance ball bank bar base bat bill block board bow box branch can capital case chair " +
    "change channel character charge clip close club coach coat cold company complex content cool corner " +
    "course court cover crane current custom date deck degree department dish doctor draft drill even " +
    "fair fall fan figure file film fine firm fit flat floor foot force form frame free front full game " +
    "general gift glass grade ground hand hard head host hot intelligence interest iron just key kind " +
    "lead left length letter light like line link long look lot major mark mass match matter mean memory " +
    "mine minute mole nail nature note novel number object objective office old once order organ page " +
    "palm paper park part party past patient pay performance period picture piece pipe plane plant plate " +
    "point pool post pound power present press property pupil race rank rate record remote rest rich " +
    "right ring rock room root round row ruler scale school seal season second sense sentence set side " +
    "sign since sound spell spring square stage stamp state station steps still stone strike subject suit " +
    "sum table term thin tie time tip title tone track train treatment trunk type volume watch wave way " +
    "well while will wind work yard year " +
    "busy card class clear common face first serious strange toilet warm"
  ).split(" "),
  ...(
    "admit answer apply ask be bear beat break call catch charge check close correspond decline draw drop " +
    "enter exercise fall fire follow get go hit hold keep land lead leak leave lie lift make meet miss " +
    "move order pass play point press raise return run save serve set spend stand strike suspend take " +
    "transfer treat turn watch withdraw work " +
    "cry hear hurt lose pick_up look_up receive return revise start train"
  )
    .split(" ")
    .map((verb) => `to ${verb.replace("_", " ")}`),
  "to break in",
  "to take off",
]);

/** What a word mostly means: "to look; to watch" as two meanings. Explanations in brackets don't count, nor do dialects. */
function meaningsOf(dictionary: Dictionary, row: number): string[] {
  const [reading] = dictionary.readings(row);
  const sense = reading!.gloss ?? reading!.senses[0] ?? "";
  return /\[|^\([^)]*dialect\)/.test(sense) ? [] : meaningsIn(sense);
}

const meaningsIn = (sense: string) =>
  sense
    .replace(/ ?\([^()]*\)/g, "")
    .split("; ")
    .filter(Boolean);

/** Which traditional form of a similar word it is that means the same: like 體系 is 制, "system", and not 製. */
export function formMeaning(dictionary: Dictionary, row: number, other: number) {
  const own = meaningsOf(dictionary, row);
  const [{ forms = [] } = {}] = dictionary.readings(other);
  return forms.find(({ senses }) => senses.flatMap(meaningsIn).some((meaning) => own.includes(meaning)));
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

/**
 * Longer words, best known first, enough for each of the word's traditional forms: 麵 is in 麵條, and 面 in 裡面. So for each
 * reading of a character: 重 is zhòng in 重要, and chóng in 重新. Names of people, places and newspapers only where nothing
 * else is left; rare words then only for a character, since 形而上学 has nothing to do with 上学.
 */
export function wordsContaining(dictionary: Dictionary, row: number, forms: readonly string[]): number[] {
  const word = dictionary.cell("word", row);
  const isLong = Array.from(word).length > 1;
  const isName = (other: number) => /^[A-Z]/.test(dictionary.cell("pinyin", other));
  const rows = rowsWith(dictionary, dictionary.column("word"), word, () => true);
  /** 你的 and 你好吗 are known to all, and no words. */
  const isPhrase = (other: number) => dictionary.cell("rarity", other).includes(":");
  const isRare = (other: number) =>
    (other > EVERYDAY || isPhrase(other)) && dictionary.cell("level", other) === "";
  const isCurse = (other: number) => {
    const [reading] = dictionary.readings(other);
    return reading!.senses.length === 0 && reading!.sensitive.length > 0;
  };
  const allOr = (fits: (row: number) => boolean) => {
    const words = best(
      rows,
      row,
      (other) => fits(other) && !isName(other) && !isRare(other) && !isCurse(other),
    );
    return words.length > 0 ? words : best(rows, row, (other) => fits(other) && !(isLong && isRare(other)));
  };
  const isWritten = (form: string) => (other: number) =>
    (dictionary.cell("traditional", other) || dictionary.cell("word", other))
      .split(/[ \t]/, 1)[0]!
      .includes(form);
  const apart = forms.length > 1 ? forms.flatMap((form) => allOr(isWritten(form))) : [];
  const readings = dictionary.cell("pinyin", row).split(READING_END);
  const isRead = (pinyin: string) => (other: number) => {
    const [syllables = ""] = dictionary.cell("pinyin", other).split(READING_END, 1);
    return syllables.split(" ")[Array.from(dictionary.cell("word", other)).indexOf(word)] === pinyin;
  };
  const heardApart = readings.length > 1 ? readings.flatMap((pinyin) => best(rows, row, isRead(pinyin))) : [];
  return [...new Set([...allOr(() => true), ...apart, ...heardApart])].sort((a, b) => a - b);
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
