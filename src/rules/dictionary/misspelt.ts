import { groupBy } from "../lists.ts";

const SHORTEST = 4;
/** Whoever types so many letters may miss two of them. */
const LONG = 7;
/** Whoever types more doesn't look for a word, and each word of it takes its time. */
const LONGEST = 100;

/** How many letters are wrong, missing, too many or swapped with the next; `most + 1` where it is more than `most`. */
function slipsBetween(typed: string, word: string, most: number) {
  if (Math.abs(typed.length - word.length) > most) return most + 1;
  let earlier: number[] = [];
  let last = Array.from({ length: word.length + 1 }, (_, at) => at);
  for (let row = 1; row <= typed.length; row++) {
    const next = [row];
    for (let at = 1; at <= word.length; at++) {
      const isSame = typed[row - 1] === word[at - 1];
      const isSwapped = typed[row - 1] === word[at - 2] && typed[row - 2] === word[at - 1];
      next[at] = Math.min(
        last[at]! + 1,
        next[at - 1]! + 1,
        last[at - 1]! + (isSame ? 0 : 1),
        isSwapped ? earlier[at - 2]! + 1 : Infinity,
      );
    }
    if (Math.min(...next) > most) return most + 1;
    [earlier, last] = [last, next];
  }
  return last[word.length]!;
}

/** Each end of a syllable is gone on from once: a pattern would take minutes for all the ways to part "angangang…". */
function isMadeOf(syllables: ReadonlySet<string>, typed: string) {
  const longest = Math.max(...Array.from(syllables, ({ length }) => length));
  const ends = new Set([0]);
  for (const end of ends) {
    for (let length = 1; length <= longest; length++)
      if (syllables.has(typed.slice(end, end + length))) ends.add(end + length);
  }
  return ends.has(typed.length);
}

/**
 * Puts right what is misspelt: "tommorow" is "tomorrow". Both texts begin with the common words: one has English, the
 * other pinyin: what can be that has one slip at most, since "womenqu" doesn't ask for women. What `isWord` knows stays:
 * "bento" isn't "bent".
 */
export function openSpelling(
  english: string,
  pinyin: string,
  isWord: (typed: string) => boolean,
): (typed: string) => string {
  const sounds = pinyin.toLowerCase().replace(/[\d ]/g, "");
  const words = new Set([...(english.match(/[a-z]{4,}/g) ?? []), ...(sounds.match(/[a-z]{5,}/g) ?? [])]);
  const syllables = new Set([...(pinyin.toLowerCase().match(/[a-z]+/g) ?? []), " ", "'"]);
  const beginning = groupBy([...words], ([first = ""]) => first);
  const corrected = (typed: string, most: number) => {
    if (typed.length < SHORTEST || words.has(typed) || isWord(typed)) return typed;
    let [best, fewest] = [typed, Math.min(most, typed.length < LONG ? 1 : 2) + 1];
    // Hardly anybody misses the first letter.
    for (const word of beginning.get(typed[0]!) ?? []) {
      const slips = slipsBetween(typed, word, fewest);
      // More letters are left out than mistaken: "wich" is "which", and not "with".
      if (slips < fewest || (slips === fewest && best !== typed && word.length > best.length))
        [best, fewest] = [word, slips];
    }
    return best;
  };
  return (typed) => {
    if (typed.length > LONGEST) return typed;
    const most = isMadeOf(syllables, typed) ? 1 : 2;
    return typed.replace(/[a-z]+/g, (word) => corrected(word, most));
  };
}
