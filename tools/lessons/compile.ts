/** Turns written lessons into the records that the app reads. */

import { createHash } from "node:crypto";
import { isVocabulary, meaningsHere, readLine, type WordBook } from "../../src/rules/dictionary/index.ts";
import { categoryPicture } from "../../src/rules/texts/categories.ts";
import {
  type DialogueLine,
  type LearningText,
  type OpenQuestion,
  type Speaker,
  storedMeanings,
} from "../../src/rules/texts/texts.ts";
import { type Fault, isPunctuation, type People, type WrittenLesson, type WrittenLine } from "./parse.ts";

/** The day on which the first lessons came out. */
const FIRST_DAY = "2026-12-01";

/**
 * The id changes with what is said and by whom: phones keep sounds under it, and must not play the old
 * sound of a corrected line.
 */
function lineId(lesson: WrittenLesson, line: WrittenLine, said: string, used: Set<string>) {
  // Somebody who says the same thing twice in a lesson would get the same id twice. The second
  // time copy 0 is taken, so copy 1 goes into the hash and gives another print. The same step
  // parts two different lines whose first six digits happen to agree.
  for (let copy = 0; ; copy++) {
    const print = createHash("sha256").update(`${line.speaker}/${said}/${copy}`).digest("hex");
    const id = `${lesson.id}_${print.slice(0, 6)}`;
    if (used.has(id)) continue;
    used.add(id);
    return id;
  }
}

export interface Compiled {
  readonly text: LearningText;
  /** Words above the level of the lesson, names aside, each as often as it occurs. */
  readonly hard: readonly string[];
  /**
   * Counts each occurrence, as the list of hard words does, so the length of that list can be set
   * against it. Both include the title and the open questions with their answers.
   */
  readonly wordCount: number;
}

/**
 * Compiles line by line. The sets, the list of hard words and the count below are shared by all
 * calls of compileLine, so the order of these calls matters. A fault is noted and the work goes
 * on: the text that comes back may have gaps, and the caller has to look at the faults before
 * using it.
 */
export function compileLesson(
  lesson: WrittenLesson,
  people: People,
  book: WordBook,
): Compiled & { faults: Fault[] } {
  const { joined: day = FIRST_DAY } = lesson;
  const faults: Fault[] = [];
  const used = new Set<string>();
  const taught = new Set<string>();
  const hard: string[] = [];
  let wordCount = 0;

  function compileLine(line: WrittenLine): DialogueLine {
    const words = line.tokens.map((token) => token.text);
    // A word without a reading becomes a fault and an empty string. Leaving it out would shift the
    // readings after it to the wrong words, as both lists are matched by index.
    const readings = readLine(line.tokens, people, book).map((reading, index) => {
      if (reading !== undefined) return reading;
      const message = `"${words[index]}" stands in no dictionary. Part it, or write its reading: ${words[index]}{pīn yīn}.`;
      faults.push({ file: lesson.file, index: line.index, message });
      return "";
    });
    // The order of the checks decides what counts: a word without an entry can still raise the
    // count and be hard, but is not taught, so an open question that asks for it gets a fault.
    words.forEach((word, index) => {
      const reading = readings[index]!;
      const entry = book.find(word);
      if (!isVocabulary(word, reading, entry)) return;
      wordCount++;
      if (book.levelOf(word) > lesson.level) hard.push(word);
      if (!entry) return;
      taught.add(word);
    });
    const speaker = line.speaker === undefined ? undefined : people.get(line.speaker)?.id;
    // The id is made from the words as they are parted and from their readings, so parting a line
    // differently gives it a new id, while a new translation keeps the old one.
    return {
      id: lineId(lesson, line, words.join(" ") + readings.join(" "), used),
      groupId: `${lesson.id}_${line.group}`,
      tSimplified: words,
      tPinyin: readings,
      pinyin: readings.filter((_, index) => !isPunctuation(words[index]!)).join(" "),
      translation: line.translation,
      literal: [],
      words: storedMeanings(words, meaningsHere(words, readings, line.translation, book)),
      failed: false,
      positions: {},
      ...(speaker !== undefined && { speaker }),
      ...(line.others.length > 0 && {
        simplifiedAlt: line.others.map((other) => other.map(({ text }) => text).join("")),
      }),
    };
  }

  // The title is compiled as a line of its own and stays first, so the first line of the dialogue
  // has index 1.
  const sentences = [lesson.title, ...lesson.lines].map(compileLine);
  // Copied before the open questions are compiled, because these add their own words to the set.
  // Taken later, a word that occurs in nothing but a question would pass as taught by the lesson.
  const words = [...taught];
  const openQuestions = lesson.openQuestions.map((asked): OpenQuestion => {
    const [question, answer] = [compileLine(asked.question), compileLine(asked.answer)];
    // Whole words are compared as they were parted: a lesson with 明天 does not teach 天 by that.
    const strange = asked.words.filter((word) => !words.includes(word));
    if (strange.length > 0) {
      const message = `The lesson doesn't teach ${strange.join(" ")}: a question asks for its words.`;
      faults.push({ file: lesson.file, index: asked.index, message });
    }
    // Other answers are kept in two forms: 明天 and 见 become "明天见" and "明天 见". They replace the
    // alternatives that compileLine may have put into the answer.
    const others = asked.others.map((tokens) => tokens.map(({ text }) => text));
    return {
      id: question.id,
      question,
      answer: {
        ...answer,
        simplifiedAlt: others.map((other) => other.join("")),
        tSimplifiedAlt: others.map((other) => other.join(" ")),
      },
      groupIds: [question.groupId],
      words: asked.words,
    };
  });
  // Lines without a speaker add nothing, and each name stays once, in the order of first
  // appearance.
  const names = [...new Set(lesson.lines.flatMap((line) => line.speaker ?? []))];
  // A name missing from the list of people is left out here, and its lines get no speaker either.
  const speakers = names.flatMap((name): Speaker[] => {
    const person = people.get(name);
    if (!person) return [];
    const { id, pinyin, translation, gender } = person;
    return [{ id, simplified: [name], pinyin: [pinyin], translation, gender }];
  });
  const joined = sentences.map((line) => line.tSimplified.join(""));

  const text: LearningText = {
    textId: lesson.id,
    learningTextType: "lesson",
    title: joined[0]!,
    simplified: joined.slice(1).join("\n"),
    date: day,
    creationDate: Date.parse(day),
    creator: "",
    category: lesson.category,
    words,
    hskLevel: lesson.level,
    imageId: categoryPicture(lesson.category),
    features: "complete",
    choiceQuestions: lesson.questions.map(({ group, question, correct, incorrect }) => ({
      question,
      correct,
      incorrect,
      groupId: `${lesson.id}_${group}`,
    })),
    ...(openQuestions.length > 0 && { openQuestions }),
    ...(speakers.length > 0 && { speakers: Object.fromEntries(speakers.map((one) => [one.id, one])) }),
    sentences,
    users: [],
    toLanguage: "en",
  };
  return { text, hard, wordCount, faults };
}
