import { isPunctuation } from "../../rules/chinese/chineseText.ts";
import { isVocabulary, type NameReadings, piecesOf, type WordBook } from "../../rules/dictionary/index.ts";
import { type Data, list, mapOf, type ReportFault } from "../../rules/records/kinds.ts";
import { categoryPicture } from "../../rules/texts/categories.ts";
import { lineChange, type LineChange } from "../../rules/texts/lineChanges.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import {
  chineseIn,
  type DialogueLine,
  dialogueLine,
  newLineIds,
  speaker,
  typedIn,
} from "../../rules/texts/texts.ts";
import { questionsOf } from "./articleQuestions.ts";
import {
  type Described,
  describeLine,
  type Language,
  meaningsInLine,
  ownCharacters,
  type TypedText,
} from "./describeLine.ts";
import { levelOfText } from "./level.ts";
import { type TypedLine, typedLines } from "./paragraphs.ts";
import { greetedName, isThingLabel, speakersOf, spokenNames } from "./speakers.ts";
import { namedAsTyped, speaking, type SpokenText, withTypedNames } from "./speaking.ts";
import { piecesIn } from "./wordsAround.ts";

interface FinishingNeeds {
  readonly language: Language;
  /** A translation for each sentence, undefined where there is none. */
  translate(sentences: readonly string[]): Promise<readonly (string | undefined)[]>;
  /** Who wrote it reads traditional characters: where it could be either script, it is in these. */
  readonly readsTraditional: boolean;
  readonly random: () => number;
  readonly report: ReportFault;
}

interface Finished extends SpokenText {
  /** Paragraphs in which a line was done again. */
  readonly changedGroups: ReadonlySet<string>;
}

export const textOrEmpty = (value: unknown) => (typeof value === "string" ? value : "");

/** Fields that a text lacks until it can be read. What its author set stays. */
export async function finishArticle(id: string, document: Data, needs: FinishingNeeds): Promise<Data> {
  const { sentences, speakers, changedGroups } = Array.isArray(document.sentences)
    ? await corrected(id, document, needs)
    : await written(id, document, needs);
  const { book } = needs.language;
  const { levels, ...summary } = summaryOf(sentences, book);
  const isChosen = typeof document.hsk === "number" && document.level_follows !== true;
  const hsk = isChosen ? (document.hsk as number) : levelOfText(levels);
  const lines = sentences.map(dialogueLine.toCloud);
  return {
    ...summary,
    sentences: lines,
    speakers: Object.fromEntries(Object.entries(speakers).map(([key, one]) => [key, speaker.toCloud(one)])),
    is_dialogue: sentences.some((line) => line.speaker !== undefined),
    hsk,
    image_id: categoryPicture(textOrEmpty(document.category)),
    choice_questions: questionsOf(document, { sentences, changedGroups, hsk }, book, needs.report),
  };
}

/** What follows from the lines: the whole text and the words that it teaches, with the level of each that occurs. */
export function summaryOf(sentences: readonly DialogueLine[], book: WordBook) {
  const words = new Set<string>();
  const levels: number[] = [];
  for (const { tSimplified, tPinyin } of sentences) {
    tSimplified.forEach((word, index) => {
      const entry = book.find(word);
      if (!isVocabulary(word, tPinyin[index] ?? "", entry)) return;
      // Names that no dictionary has make a text no harder.
      if (!entry) return;
      levels.push(book.levelOf(word));
      words.add(word);
    });
  }
  const [title = "", ...text] = sentences.map((line) => (line.tTyped ?? line.tSimplified).join(""));
  return { title, text: text.join("\n"), words: [...words], levels };
}

/** Texts in simplified characters, seen as one: what stands beside them tells which script they are in. */
function simplifiedOf(texts: readonly string[], { simplify }: Language): string[] {
  const characters = Array.from(simplify(texts.join("\n")));
  let at = 0;
  return texts.map((text) => {
    const { length } = Array.from(text);
    const simplified = characters.slice(at, at + length).join("");
    at += length + 1;
    return simplified;
  });
}

/** A text as somebody typed or pasted it. */
async function written(id: string, document: Data, needs: FinishingNeeds): Promise<Finished> {
  const { language, random, readsTraditional } = needs;
  const [title, text] = [document.title, document.text].map((one) => textOrEmpty(one).trim()) as [
    string,
    string,
  ];
  const isMostlyTraditional = language.isTraditional(`${title}\n${text}`) ?? readsTraditional;
  /** Whoever quotes a sentence in the other script wants it to be read like the rest. */
  const isTraditional = (part: string) => language.isTraditional(part) ?? isMostlyTraditional;
  const isNoPerson = (label: string) => isThingLabel(language.simplify(label), language);
  const lineTexts: TypedLine[] = [
    { text: title, paragraph: 0 },
    ...typedLines(text, document.is_dialogue === true, isNoPerson),
  ];
  const names = [...new Set(lineTexts.flatMap((line) => line.speaker ?? []))];
  const simplified = simplifiedOf([...names, ...lineTexts.map((line) => line.text)], language);
  const lines = simplified.splice(names.length);
  const people = speakersOf(simplified, language);
  const speakers = new Map(
    names.map((name, index) => {
      const speaker = people.get(simplified[index]!)!;
      return [name, isTraditional(name) ? namedAsTyped(speaker, name) : speaker];
    }),
  );
  const namesInText = new Map([...spokenNames(speakers.values()), ...greetedName(lines[1] ?? "", language)]);
  const translations = await needs.translate(lines);
  const ids = newLineIds(lineTexts.length, new Set(), random);
  const sentences = lineTexts.map(({ text: own, paragraph, speaker: name }, index): DialogueLine => {
    const translation = translations[index];
    const speaker = name === undefined ? undefined : speakers.get(name);
    return {
      id: `${id}_${ids[index]}`,
      groupId: `${id}_${paragraph}`,
      ...describeLine(
        lines[index]!,
        { ...(translation && { translation }), typed: { text: own, isTraditional: isTraditional(own) } },
        namesInText,
        language,
      ),
      ...(translation && { byMachine: true }),
      positions: {},
      ...(speaker && { speaker: speaker.id }),
    };
  });
  return {
    sentences: withNamesWhole(sentences, language),
    speakers: Object.fromEntries([...speakers.values()].map((one) => [one.id, one])),
    changedGroups: new Set(),
  };
}

const REWORKED: readonly LineChange[] = ["newSection", "simplifiedChanged"];

/** A text whose author changed some lines: the others stay as they are. */
async function corrected(id: string, document: Data, needs: FinishingNeeds): Promise<Finished> {
  const { language, report } = needs;
  // Editors have read the pinyin of every lesson.
  const isLesson = typeOfTextId(id) === "lesson";
  const states = list(lineChange).read(document.section_states, "cloud", report) ?? [];
  const before = list(dialogueLine).read(document.sentences, "cloud", report) ?? [];
  const spokenText = speaking(
    { sentences: before, speakers: mapOf(speaker).read(document.speakers, "cloud", report) ?? {} },
    // Lessons don't say it, and the editor only when it was changed.
    typeof document.is_dialogue === "boolean"
      ? document.is_dialogue
      : before.some((line) => line.speaker !== undefined),
    language,
  );
  const isTyped = (index: number) => REWORKED.includes(states[index]!);
  const { sentences: lines, speakers } = withTypedNames(spokenText, isTyped, language);
  const isRefreshed = lines.map((_, index) => (states[index] ?? "refreshSimplified") === "refreshSimplified");
  const markedLines = lines.filter((line, index) => !isRefreshed[index] || line.typed || line.ownPinyin);
  const names = new Map([...spokenNames(Object.values(speakers)), ...markedNames(markedLines, language)]);
  const isReworked = lines.map(
    (line, index) => isRefreshed[index] || isTyped(index) || chineseIn(line) !== chineseIn(before[index]!),
  );
  /** What somebody wrote stays; meanings of words in its place don't. */
  const translations = lines.map((line) => (line.failed ? "" : line.translation.trim()));
  const missing = lines.flatMap((line, index) =>
    isReworked[index] && !translations[index] ? [{ index, text: chineseIn(line) }] : [],
  );
  const newTranslations = await needs.translate(missing.map(({ text }) => text));
  missing.forEach(({ index }, at) => (translations[index] = newTranslations[at] ?? ""));

  const sentences: DialogueLine[] = [];
  const changedGroups = new Set<string>();
  for (const [index, line] of lines.entries()) {
    const translation = translations[index]!;
    let description: Partial<Described> = {};
    if (isReworked[index]) {
      const chinese = chineseIn(line);
      const simplified = language.simplify(chinese);
      const isRead = isLesson || line.ownPinyin === true;
      description = describeLine(
        simplified,
        {
          ...(isRead && { pinyin: line.pinyin }),
          translation,
          typed: typedOf(line, language),
          pieces: isRefreshed[index] || chinese !== simplified ? undefined : piecesIn(line),
          unparted: before[index]!.typed === undefined ? undefined : before[index]!.tSimplified.join(""),
        },
        names,
        language,
      );
    } else if (states[index] === "translationChanged") {
      description = meaningsInLine(line.tSimplified, line.tPinyin, translation, language.book);
    }
    if (description.words) changedGroups.add(line.groupId);
    const isFound = missing.some((one) => one.index === index) && translation !== "";
    sentences.push({ ...line, ...description, ...(isFound && { byMachine: true }) });
  }
  if (isLesson) return { sentences, speakers, changedGroups };
  const wholeSentences = withNamesWhole(sentences, language);
  for (const [index, line] of wholeSentences.entries())
    if (line !== sentences[index]) changedGroups.add(line.groupId);
  return { sentences: wholeSentences, speakers, changedGroups };
}

/** What was typed of a line. Where nothing says in which characters, its words tell. */
function typedOf(line: DialogueLine, { isTraditional, simplify }: Language): TypedText {
  if (line.tTraditional || line.tTyped) return { text: typedIn(line), isTraditional: !!line.tTraditional };
  const text = chineseIn(line);
  return { text, isTraditional: isTraditional(text) ?? simplify(text) !== text };
}

/**
 * Names that the author marked as one word stay whole when their line is done again, and in new lines. Those that
 * everybody knows as names need no mark: 鲁诺 would part the 布鲁诺 that the author joins.
 */
function markedNames(lines: readonly DialogueLine[], { book, dictionary }: Language): NameReadings {
  return new Map(
    lines.flatMap(({ tSimplified, tPinyin }) =>
      tSimplified.flatMap((word, index) => {
        const pinyin = tPinyin[index] ?? "";
        const isName = /^\p{Script=Han}{2,4}$/u.test(word) && /^\p{Lu}/u.test(pinyin) && !book.find(word);
        return isName && piecesOf(dictionary, word).length > 1 ? [[word, { pinyin }] as const] : [];
      }),
    ),
  );
}

/** A name that the author has marked in one line is one word in all: nobody marks it again. */
function withNamesWhole(lines: readonly DialogueLine[], language: Language): DialogueLine[] {
  const names = markedNames(lines, language);
  return lines.map((line) => (names.size > 0 ? joinNames(line, names, language) : line));
}

function joinNames(line: DialogueLine, names: NameReadings, language: Language): DialogueLine {
  const { tSimplified, tPinyin, typed, ownPinyin, failed, translation } = line;
  // There the author has parted or read the words.
  if (typed !== undefined || ownPinyin) return line;
  const words: string[] = [];
  const readings: string[] = [];
  for (let index = 0; index < tSimplified.length;) {
    // Marked names have four characters at most.
    const next = tSimplified.slice(index, index + 4);
    const ends = next.map((_, last) => next.slice(0, last + 1).join(""));
    const length = ends.findIndex((text) => names.has(text)) + 1 || 1;
    const word = ends[length - 1]!;
    words.push(word);
    readings.push(length > 1 ? names.get(word)!.pinyin : (tPinyin[index] ?? ""));
    index += length;
  }
  if (words.length === tSimplified.length) return line;
  return {
    ...line,
    tSimplified: words,
    ...ownCharacters(typedOf(line, language), words),
    tPinyin: readings,
    pinyin: readings.filter((_, index) => !isPunctuation(words[index]!)).join(" "),
    ...meaningsInLine(words, readings, failed ? "" : translation, language.book),
  };
}
