/**
 * Builds data/dictionary from open data: `npm run dictionary`.
 *
 * Before it: `npm ci --ignore-scripts` in this folder (an install script of one package would fetch newer
 * data, and the result would differ from day to day), and Debian's package unicode-data.
 */

import { copyFileSync, mkdirSync, writeFileSync } from "node:fs";
import { REMARK, STROKES } from "../../src/rules/dictionary/components.ts";
import {
  COLUMN_END,
  COLUMNS,
  GLOSS_END,
  READING_END,
  SENSE_END,
  type Column,
} from "../../src/rules/dictionary/format.ts";
import { groupBy } from "../../src/rules/lists.ts";
import { pack, packEach } from "./pack.ts";
import { rarities } from "./rarity.ts";
import {
  isCalledSo,
  isOnlySlang,
  isSaying,
  mergeEntries,
  withMeaning,
  type Reading,
  type DictionaryRow,
} from "./rows.ts";
import {
  characterShapes,
  everydayWords,
  loadPackage,
  meaningsInside,
  meaningsReadOtherwise,
  openDictionary,
  packageFile,
  ownForms,
  ownGlosses,
  unihan,
  wordFrequencies,
  wordKinds,
  wordLevels,
  wordsOfNotices,
} from "./sources.ts";
import { characterStrokes } from "./strokes.ts";

const TONE_MARKS = ["\u0304", "\u0301", "\u030c", "\u0300"];

/** "hǎo" → "hao3", as the open dictionary writes it. */
function withToneDigit(syllable: string) {
  const letters = syllable.normalize("NFD");
  const tone = TONE_MARKS.findIndex((mark) => letters.includes(mark)) + 1 || 5;
  return letters.replace(/[\u0300\u0301\u0304\u030c]/g, "").replace("u\u0308", "u:") + tone;
}

function readingFrequencies(table: ReadonlyMap<string, string>) {
  return (character: string, pinyin: string) => {
    const counts = [...(table.get(character) ?? "").matchAll(/(\S+)\((\d+)\)/g)];
    const total = counts.reduce((sum, [, , count]) => sum + Number(count), 0);
    const found = counts.find(([, syllable]) => withToneDigit(syllable!) === pinyin);
    return found ? Number(found[2]) / total : 0;
  };
}

const { Converter } = await loadPackage<{
  Converter: (way: { from: string; to: string }) => (text: string) => string;
}>("opencc-js/dist/esm/cn2t.js");
const levels = wordLevels();
const kindOf = wordKinds();
const glosses = ownGlosses();
const notices = wordsOfNotices();
const everyday = everydayWords();
const meaningInside = meaningsInside();
const frequencies = wordFrequencies();
const shapeOf = characterShapes();
const printed = unihan("Readings", ["kHanyuPinlu"]).get("kHanyuPinlu")!;
const converted = Converter({ from: "cn", to: "tw" });
const knowledge = {
  // The forms that people write, and that have a drawing.
  toTraditional: (word: string) => converted(word).replaceAll("溼", "濕").replaceAll("汙", "污"),
  isListed: (word: string) => levels.has(word),
  readingFrequency: readingFrequencies(printed),
  meaningAs: meaningsReadOtherwise(),
  formsOf: ownForms(),
};

const entries = groupBy(await openDictionary(), (entry) => entry.simplified);
for (const [word, { pinyin }] of glosses) {
  if (entries.has(word)) continue;
  if (!pinyin) throw new Error(`data/glosses.txt: nobody says how ${word} is read`);
  entries.set(word, []);
}
for (const word of levels.keys())
  if (!entries.has(word)) throw new Error(`No entry for the listed word ${word}`);
for (const word of everyday)
  if (!entries.has(word) || levels.has(word))
    throw new Error(`data/everyday.txt: ${word} ${levels.has(word) ? "is listed already" : "has no entry"}`);

const TOLD = 5;
const PLAIN = 4;
/** What people say every day is as well known as words of this level that occur so often in print. */
const EVERYDAY = { level: 3, counted: 1000 };

/** Books don't count 快餐店 and 学生证, but whoever knows their parts knows them, unlike old words that are as rare. */
const isPlain = (word: string) =>
  word.length > 2 &&
  word.length < 6 &&
  Array.from(word, (_, at) => [word.slice(0, at), word.slice(at)]).some((parts) =>
    parts.every((part) => levels.has(part)),
  );

/** No list has 绿, but whoever knows 绿色 knows it. */
function levelOf({ word, readings }: DictionaryRow) {
  const [meaning = ""] = readings[0]!.senses;
  const longer = [`${word}色`, `${word}子`].find(
    (one) => glosses.get(one)?.meaning.split("; ")[0] === meaning,
  );
  return levels.get(word) ?? levels.get(longer ?? "");
}

/** Listed words go before others that are as common; the first levels go first. */
function weight(row: DictionaryRow) {
  const isEveryday = everyday.has(row.word);
  const level = levelOf(row) ?? (isEveryday ? EVERYDAY.level : undefined);
  const counted = Math.max(frequencies.get(row.word) ?? 0, isEveryday ? EVERYDAY.counted : 0);
  /** Counts of rare single characters come from wrongly cut words. */
  const known = row.word.length > 1 || level || printed.has(row.word);
  const common = known ? Math.log(counted + 1) : 0;
  // What we explain ourselves is said every day, even if nobody counted it: 生日快乐.
  const told = glosses.has(row.word) && row.word.length > 1 ? TOLD : isPlain(row.word) ? PLAIN : 0;
  return Math.max(told, common + (level ? 3 + (7 - level) : 0));
}
const merged = new Map(
  [...entries].map(([word, same]) => [word, mergeEntries(word, same, glosses.get(word), knowledge)]),
);
const rows = [...merged.values()]
  .map((row) => (glosses.has(row.word) ? row : withMeaning(row, merged, glosses)))
  .map((row) => ({ row, weight: weight(row) }))
  .sort((a, b) => b.weight - a.weight || (a.row.word < b.row.word ? -1 : 1))
  .map(({ row }) => row);

const rowOf = new Map(rows.map((row) => [row.word, row]));

/** Squeezed forms stand for the character that people know. */
const FULL_FORMS: Readonly<Record<string, string>> = {
  "⺙": "攵",
  "⻊": "足",
  耂: "老",
  "⺧": "牛",
  㣺: "心",
  戶: "户",
};

/** Has a meaning that helps to remember the whole. */
function isTelling(part: string) {
  if (STROKES.includes(part)) return false;
  const [reading] = rowOf.get(part)?.readings ?? [];
  if (!reading) return false;
  if (meaningInside(part, reading.pinyin) ?? glosses.get(part)) return true;
  const [first = ""] = reading.senses;
  return first !== "" && first.length < 30 && !REMARK.test(first);
}

const perReading = (row: DictionaryRow, text: (reading: Reading, index: number) => string) =>
  row.readings.map(text).join(READING_END).replace(/\t+$/, "");

const kind = (row: DictionaryRow) =>
  levels.has(row.word)
    ? kindOf(row.word, glosses.get(row.word)?.meaning ?? row.readings[0]!.senses[0] ?? "")
    : "";
const rarity = rarities({
  frequencies,
  levels,
  kindOf: (word) => kind(rowOf.get(word)!),
  isOnlySlang: (word) => isOnlySlang(rowOf.get(word)!),
  isCalledSo: (word) => isCalledSo(rowOf.get(word)!),
  isSaying: (word) => isSaying(rowOf.get(word)!),
  isOfNotices: (word) => notices.has(word),
});

const COLUMN_TEXT: Record<Column, (row: DictionaryRow) => string> = {
  word: (row) => row.word,
  traditional: (row) =>
    row.readings.every((reading) => reading.traditional.join() === row.word)
      ? ""
      : perReading(row, (reading) => reading.traditional.join(" ")),
  level: (row) => String(levels.get(row.word) ?? ""),
  kind,
  pinyin: (row) => perReading(row, (reading) => reading.pinyin),
  senses: (row) =>
    perReading(row, (reading, index) => {
      const gloss = index === 0 ? glosses.get(row.word) : undefined;
      return (gloss ? gloss.meaning + GLOSS_END : "") + reading.senses.join(SENSE_END);
    }),
  sensitive: (row) => perReading(row, (reading) => reading.sensitive.join(SENSE_END)),
  classifiers: (row) => row.classifiers.join(" "),
  parts: (row) => {
    const shape = shapeOf(row.word);
    const parts = shape.parts.map((part) => FULL_FORMS[part] ?? part);
    return shape.isBuilt && parts.length > 1 && parts.every(isTelling) ? parts.join("") : "";
  },
  inside: (row) => perReading(row, ({ pinyin }) => meaningInside(row.word, pinyin) ?? ""),
  rarity: (row) => rarity(row.word),
  forms: (row) =>
    perReading(row, ({ forms = [] }) => forms.map(({ meaning, senses }) => senses + meaning).join(SENSE_END)),
};
const text = COLUMNS.map((column) => rows.map(COLUMN_TEXT[column]).join("\n")).join(COLUMN_END);
mkdirSync("data/dictionary", { recursive: true });
const dictionary = pack(text);
writeFileSync("data/dictionary/dictionary.txt.br", dictionary);
console.log(`${rows.length} words, ${(dictionary.length / 1e6).toFixed(2)} MB`);

/** Characters that a learner can meet: those of all listed and all common words, in both scripts. */
const COMMON_ROWS = 30_020;
const met = rows
  // Our own words of notices take no other word's place.
  .filter((row) => !notices.has(row.word))
  .slice(0, COMMON_ROWS)
  .concat(rows.filter(({ word }) => levels.has(word) || notices.has(word)))
  .flatMap((row) => [row.word, ...row.readings.flatMap((reading) => reading.traditional)]);
const strokes = characterStrokes([...new Set(met.join(""))].sort(), shapeOf);
const drawings = packEach(strokes);
writeFileSync("data/dictionary/strokes.bin", drawings);
copyFileSync(packageFile("hanzi-writer-data/ARPHICPL.TXT"), "data/dictionary/ARPHICPL.TXT");
console.log(`${strokes.size} characters, ${(drawings.length / 1e6).toFixed(2)} MB`);
