/**
 * Which lessons a learning path takes: together they use every word of the level that is still to learn. Among
 * the lessons with a word chance decides, so that two learners walk two paths.
 */

import { type Chance, pick } from "../../../rules/chance.ts";
import { typeOfTextId } from "../../../rules/texts/textProgress.ts";

/** The lessons of a level as this learner finds them now. */
export interface LevelLessons {
  readonly hskLevel: number;
  /** The words of the level that each lesson teaches, by its id. */
  readonly words: ReadonlyMap<string, readonly string[]>;
  /** Ids of the lessons that were begun, the earliest first. */
  readonly begun: ReadonlySet<string>;
  /** Words that have risen a level: they need no lesson any more. */
  readonly learned: ReadonlySet<string>;
  /** Of a hundred words of the level the learner has met so many. */
  readonly metPercent: number;
}

/** Every learner of HSK 1 begins with these, in this order. */
const FIRST_LESSONS = [
  8031, 8032, 8033, 8034, 8049, 8035, 8048, 8036, 8037, 8038, 8039, 8040, 8041, 8050, 8042, 8043, 8044, 8045,
  8046, 8047,
].map(String);

const range = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => String(first + index));

/** Lessons that tell one story, in its order. */
const SERIALS = [
  range(8213, 8220),
  range(8221, 8228),
  range(8229, 8236),
  range(8313, 8318),
  range(8325, 8329),
  range(8413, 8420),
  range(8425, 8432),
  [...range(8513, 8520), "8535"],
  range(8521, 8528),
  range(8617, 8618),
];

/** Lessons that are open or nearly so stay when the rest is drawn again. */
const KEPT_AHEAD = 4;

/** The first lessons can be left out by somebody who has read as many others. */
function hasLeftFirstLessons(begunLessons: ReadonlySet<string>) {
  const first = FIRST_LESSONS.filter((id) => begunLessons.has(id)).length;
  return begunLessons.size - first >= FIRST_LESSONS.length && first < FIRST_LESSONS.length;
}

/** No other lesson can take its place. */
export const isFixed = (id: string, { hskLevel, begun }: Pick<LevelLessons, "hskLevel" | "begun">) =>
  begun.has(id) ||
  typeOfTextId(id) === "intro" ||
  (hskLevel === 1 && FIRST_LESSONS.includes(id) && !hasLeftFirstLessons(begun));

/** The lessons that teach each word. */
function lessonsByWord(words: LevelLessons["words"]): ReadonlyMap<string, readonly string[]> {
  const lessons = new Map<string, string[]>();
  for (const [id, taught] of words) {
    for (const word of new Set(taught)) {
      const others = lessons.get(word);
      if (others) others.push(id);
      else lessons.set(word, [id]);
    }
  }
  return lessons;
}

const wordsOf = ({ words }: LevelLessons, ids: Iterable<string>) =>
  new Set([...ids].flatMap((id) => words.get(id) ?? []));

/** With so many words left, the most useful ones choose their lessons first. */
const MANY_WORDS = 200;
const MOST_USEFUL = 40;

/** Words that a lesson has still to bring, in the order in which they choose one. */
export function wordsToCover(lessons: LevelLessons): string[] {
  const byWord = lessonsByWord(lessons.words);
  const covered = wordsOf(lessons, lessons.begun);
  const left = [...byWord.keys()].filter((word) => !covered.has(word) && !lessons.learned.has(word));
  const alphabetical = left.toSorted();
  if (left.length < MANY_WORDS) return alphabetical;
  const uses = (word: string) => byWord.get(word)?.length ?? 0;
  const byUse = alphabetical.toSorted((one, other) => uses(other) - uses(one));
  return [...byUse.slice(0, MOST_USEFUL).toSorted(), ...byUse.slice(MOST_USEFUL)];
}

/** Of four lessons or more those whose length suits the learner: few words at first, many at the end. */
export function suitableLessons(
  ids: readonly string[],
  { words, metPercent }: Pick<LevelLessons, "words" | "metPercent">,
): readonly string[] {
  const length = (id: string) => words.get(id)?.length ?? 0;
  const byLength = ids.toSorted((one, other) => length(one) - length(other));
  const bands = ids.length < 10 ? 4 : 10;
  const width = ids.length / bands;
  const band = Math.min(Math.floor((metPercent / 100) * bands), bands - 1);
  const start = Math.floor(band * width);
  return byLength.slice(start, Math.ceil(start + width));
}

/** Beyond so many words length no longer matters. */
const MOST_SUITED = 30;

/** Adds to `kept` a lesson for each of the words that it leaves open. */
function chooseLessons(
  lessons: LevelLessons,
  kept: readonly string[],
  words: readonly string[],
  chance: Chance,
): string[] {
  const byWord = lessonsByWord(lessons.words);
  const covered = wordsOf(lessons, [...lessons.begun, ...kept]);
  const chosen = [...kept];
  let suited = 0;
  for (const word of words) {
    if (covered.has(word)) continue;
    const all = byWord.get(word) ?? [];
    const isSuited = all.length >= 4 && suited++ < MOST_SUITED;
    const id = pick(isSuited ? suitableLessons(all, lessons) : all, chance)!;
    chosen.push(id);
    for (const other of lessons.words.get(id) ?? []) covered.add(other);
  }
  return chosen;
}

/** Puts the lessons of each story that comes in their order, with those that are missing behind the last of them. */
function tellStories(coming: readonly string[], isAhead: (id: string) => boolean): string[] {
  let lessons = [...coming];
  for (const serial of SERIALS) {
    const last = lessons.findLastIndex((id) => serial.includes(id));
    const left = serial.filter(isAhead);
    lessons = lessons.flatMap((id, index) => {
      if (!serial.includes(id)) return id;
      return index === last ? left.splice(0) : left.splice(0, 1);
    });
  }
  return lessons;
}

/**
 * First what the path didn't have yet, then its lessons in their order: whoever changes the next ones again and again
 * sees all of them. A story is changed as a whole, or its next part would come again.
 */
function changed(
  chosen: readonly string[],
  path: readonly string[],
  { first, later }: { readonly first: readonly string[]; readonly later: readonly string[] },
) {
  const stories = SERIALS.filter((serial) => serial.some((id) => later.includes(id))).flat();
  const orderOf = (id: string) => {
    if (first.includes(id)) return -Infinity;
    return path.indexOf(id) + ([...later, ...stories].includes(id) ? path.length + 1 : 0);
  };
  return chosen.toSorted((one, other) => orderOf(one) - orderOf(other) || 0);
}

/**
 * The path with what was begun in its place and the rest drawn again. `keepNext`: all but the next few lessons,
 * and nothing at all when no word is left to learn. `later`: lessons that the learner wants to change for others.
 */
export function buildPath(
  path: readonly string[],
  lessons: LevelLessons,
  chance: Chance,
  { keepNext = false, later = [] }: { readonly keepNext?: boolean; readonly later?: readonly string[] } = {},
): string[] {
  const { hskLevel, words, begun } = lessons;
  const isAhead = (id: string) => words.has(id) && !begun.has(id);
  const first = hskLevel === 1 && !hasLeftFirstLessons(begun) ? FIRST_LESSONS.filter(isAhead) : [];
  const toLearn = wordsToCover(lessons);
  const ahead = keepNext ? path.filter(isAhead) : [];
  const next = toLearn.length > 0 ? ahead.slice(0, KEPT_AHEAD) : ahead;
  // Who has begun a story wants to know how it ends.
  const stories = SERIALS.filter((serial) => serial.some((id) => begun.has(id)))
    .flat()
    .filter(isAhead);
  const keptLessons = [...new Set([...first, ...next, ...stories])];
  // Anyone who learned all words elsewhere still wants something to read, but a path that ends has an end.
  const isAllLearned = toLearn.length === 0 && !keepNext;
  const wordsToTeach = isAllLearned ? [...lessonsByWord(words).keys()] : toLearn;
  const newLessons = chooseLessons(lessons, keptLessons, wordsToTeach, chance);
  const coming = tellStories(
    later.length > 0 ? changed(newLessons, path, { first, later }) : newLessons,
    isAhead,
  );
  const inPlace = path.flatMap((id) => (begun.has(id) ? id : (coming.shift() ?? [])));
  return [...inPlace, ...coming];
}

/**
 * Takes up what was begun since the path was made. What lies in the path comes forward; a lesson from elsewhere
 * joins when it taught something that those before it didn't, otherwise it is an extra one.
 */
export function reconcilePath(
  path: readonly string[],
  extras: readonly string[],
  lessons: LevelLessons,
): { path: string[]; extras: string[] } {
  const { begun, words } = lessons;
  const isBegun = (id: string) => begun.has(id);
  const firstGap = path.findIndex((id) => !isBegun(id));
  const gap = firstGap < 0 ? path.length : firstGap;
  // Lessons open in pairs: the second one may be begun first and still keeps its place.
  const [next, later] = [path.slice(gap, gap + 2), path.slice(gap + 2)];
  const joining: string[] = [];
  const others = extras.filter((id) => isBegun(id) && !path.includes(id));
  const taught = wordsOf(lessons, [...path.filter(isBegun), ...others]);
  for (const id of begun) {
    if (path.includes(id) || others.includes(id)) continue;
    const news = (words.get(id) ?? []).filter((word) => !taught.has(word));
    (news.length > 0 ? joining : others).push(id);
    for (const word of news) taught.add(word);
  }
  const forward = [...path.slice(0, gap), ...later.filter(isBegun), ...joining];
  return { path: [...forward, ...next, ...later.filter((id) => !isBegun(id))], extras: others };
}
