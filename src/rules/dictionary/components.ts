import { isSameSyllable } from "../chinese/pinyin.ts";
import type { WordComponent } from "../words/words.ts";
import type { Dictionary, DictionaryEntry, DictionaryReading } from "./dictionary.ts";

const characters = (text: string) => Array.from(text);
const isNeutral = ({ pinyin }: DictionaryReading) => pinyin.endsWith("5");

/** Who cuts off "(old)" says that people talk like that today. */
const TELLING = /^\([^)]*\b(?:old|archaic|ancient|literary|dialect|slang|Tw|Taiwan|derog|humble|polite)\b/;

/** "(bound form) to practice" as a learner needs it beside a character. */
export const withoutLabel = (sense: string) =>
  /^"([^"]+)" (?:radical|component) in/.exec(sense)?.[1] ??
  (TELLING.test(sense) ? sense : sense.replace(/^(?:\([^)]*\) )+/, "") || sense);

/** "on; up; last (week); to get on" is too much for one character of a word: "on; up". */
const inShort = (gloss: string) =>
  gloss.startsWith("(")
    ? gloss
    : gloss
        .replace(/;? \([^)]*\)/g, "")
        .split("; ")
        .slice(0, 2)
        .join("; ");

/** "Taiwan pr. [le4]" explains 垃 to nobody. */
const isAboutSound = (sense: string) => /^.{0,15} pr\. /.test(sense);

/** 猫 is a cat also in 猫腰, and not "used in 猫腰". */
function meaningIn(
  word: string,
  reading: DictionaryReading,
  all: readonly DictionaryReading[],
  form?: string,
) {
  const isNews = (meaning: string) =>
    meaning !== "" && !(meaning.startsWith("used in ") && meaning.includes(`${word}[`));
  const rest = reading.senses.filter(isNews);
  const meanings = [reading, { ...reading, senses: rest }, ...all].map((one) => meaningInside(one, form));
  return meanings.find(isNews) ?? meanings[0]!;
}

/** 面 is "flour" in 面包, which is 麵包 in traditional texts, and "side" in 方面. */
const meaningInside = ({ inside, gloss, senses, forms }: DictionaryReading, form?: string) =>
  forms?.find(({ traditional }) => traditional === form)?.senses[0] ??
  inside ??
  (gloss ? inShort(gloss) : withoutLabel(senses.find((sense) => !isAboutSound(sense)) ?? ""));

/** The characters of a word, each as it is read and meant inside it; of a single character its parts. */
export function componentsOf(dictionary: Dictionary, row: number): WordComponent[] {
  const word = dictionary.cell("word", row);
  return characters(word).length > 1
    ? charactersOf(dictionary, word, dictionary.readings(row)[0]!)
    : characters(dictionary.cell("parts", row)).flatMap((part) => partOf(dictionary, part));
}

function charactersOf(
  dictionary: Dictionary,
  word: string,
  { pinyin, traditional }: DictionaryReading,
): WordComponent[] {
  const syllables = pinyin.split(" ");
  const forms = characters(traditional[0]!);
  return characters(word).flatMap((character, index, all) => {
    const row = dictionary.find(character);
    // 妈妈 is explained by one 妈.
    if (row === undefined || all.indexOf(character) < index) return [];
    const syllable = syllables[index] ?? "";
    const form = forms[index];
    const readings = dictionary.readings(row);
    // 学生 says xue2 sheng5: a neutral tone has lost its own. Then 头发 is told from 出发 by 頭髮.
    const alike = readings.filter((known) => known.pinyin.slice(0, -1) === syllable.slice(0, -1));
    const reading =
      // South America begins with the south, and not with a family called Nan.
      readings.find((known) => known.pinyin === syllable.toLowerCase()) ??
      readings.find((known) => known.pinyin === syllable) ??
      alike.find((known) => known.traditional[0] === form) ??
      alike[0] ??
      readings[0]!;
    // A name has its capital from the whole: the 黄 of 黄河, Huáng Hé, is huáng, "yellow".
    const said = reading.pinyin === syllable ? syllable : syllable.toLowerCase();
    return {
      simplified: character,
      pinyin: dictionary.marked(said || reading.pinyin),
      definition: meaningIn(word, reading, readings, form),
      ...(form && { traditional: form }),
    };
  });
}

const wordsIn = (meaning: string): readonly string[] => meaning.match(/[a-z]{3,}/gi) ?? [];

/**
 * HSK 1 has 后 as "after; behind", so its level says nothing of the empress in 皇后: that is another form, with another
 * meaning. The zi of 名字 has only lost its tone, and the jiào of 教育 still means to teach.
 */
export function isListedWord({ pinyin, traditional, definition }: WordComponent, entry: DictionaryEntry) {
  const isSameForm = !traditional || traditional === entry.traditional;
  if (isSameForm && isSameSyllable(pinyin, entry.pinyin)) return true;
  const first = wordsIn(entry.gloss ?? entry.senses[0] ?? "");
  return wordsIn(definition).some((word) => first.includes(word));
}

/** Strokes that build no meaning. */
export const STROKES = "丨丶丿亅乚亠冂冖凵匚勹厶";
/** Says nothing that helps to remember the whole. */
export const REMARK = /variant of|component|radical|kwukyel|surname|Stem|branch|loanword|used in/i;

interface Part {
  readonly simplified: string;
  readonly drawn: string;
}

/** What a character of traditional texts is made of: 體 of 骨 and 豊. None where one of them tells nothing. */
export function partsAsDrawn(dictionary: Dictionary, parts: readonly Part[]): WordComponent[] {
  const told = parts.flatMap(({ simplified, drawn }) => partOf(dictionary, simplified, drawn));
  const isTelling = ({ simplified, definition }: WordComponent) =>
    !STROKES.includes(simplified) && definition !== "" && !REMARK.test(definition);
  return told.length > 1 && told.length === parts.length && told.every(isTelling) ? told : [];
}

function partOf(dictionary: Dictionary, part: string, drawn?: string): WordComponent[] {
  const row = dictionary.find(part);
  if (row === undefined) return [];
  const readings = dictionary.readings(row);
  // 子 is an ending in 桌子, but a child in 好.
  const reading = readings.find((known) => known.inside && !isNeutral(known)) ?? readings[0]!;
  return [
    {
      simplified: part,
      // As it is drawn in the whole: 理 has 里 in it for all.
      traditional: drawn ?? part,
      pinyin: dictionary.marked(reading.pinyin),
      // The 面 of 麵 is a face: only the simplified one is noodles, too.
      definition: meaningInside(reading, drawn),
    },
  ];
}
