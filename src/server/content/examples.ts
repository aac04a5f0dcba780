import { lastSegment } from "../../cloud/documents.ts";
import { learningTextFromDocument } from "../../content/texts.ts";
import type { Sentence } from "../../content/words.ts";
import type { Documents } from "../documents/index.ts";

const LESSONS = "cn_articles_lessons";
/** So many sentences for each word and level. */
const MOST = 10;
/** Very short lines explain little; a word's page has room for about two lines. */
const LONG_ENOUGH = 4;
const SHORT_ENOUGH = 18;

type Examples = ReadonlyMap<string, readonly Sentence[]>;

/** Sentences from the lessons, for each word that occurs in them. */
export function openExamples(documents: Pick<Documents, "find" | "whenSaved">) {
  let examples: Examples | undefined;
  documents.whenSaved(({ changes }) => {
    if (changes.some(({ path }) => path.startsWith(`${LESSONS}/`))) examples = undefined;
  });
  return (word: string): readonly Sentence[] => (examples ??= collect(documents)).get(word) ?? [];
}

function collect(documents: Pick<Documents, "find">): Examples {
  const examples = new Map<string, Sentence[]>();
  for (const { path, data } of documents.find({ collection: LESSONS, where: [["active", "==", true]] })) {
    const id = lastSegment(path);
    const lesson = learningTextFromDocument(id, "lesson", data);
    // The first line is the title.
    for (const line of lesson?.sentences.slice(1) ?? []) {
      const length = line.tSimplified.join("").length;
      if (length < LONG_ENOUGH || length > SHORT_ENOUGH || !line.translation) continue;
      const sentence: Sentence = {
        sentenceId: line.id,
        textId: id,
        simplified: line.tSimplified,
        pinyin: line.tPinyin,
        english: line.translation,
        hsk: lesson!.hskLevel,
      };
      for (const word of new Set(line.tSimplified)) {
        const ofWord = examples.get(word) ?? [];
        if (ofWord.filter(({ hsk }) => hsk === sentence.hsk).length < MOST) ofWord.push(sentence);
        examples.set(word, ofWord);
      }
    }
  }
  return examples;
}
