import { type Data, lastSegment } from "../../cloud/documents.ts";
import { dayOf } from "../../rules/calendar.ts";
import { learningTextFromDocument, lessonText } from "../../rules/texts/texts.ts";
import type { Sentence } from "../../rules/words/words.ts";
import type { ReadOnlyDocuments } from "../documents/index.ts";
import { onBehalfOf, SERVER, takingPauses } from "../limits/index.ts";

const LESSONS = lessonText.collection();
/** So many sentences for each word and level. */
const MOST_EXAMPLES = 10;
/** Very short lines explain little; a word's page has room for about two lines. */
const LONG_ENOUGH = 4;
const SHORT_ENOUGH = 18;
const SOON = 3000;

interface Examples {
  /** The day on which the lesson comes out. */
  readonly from: string;
  readonly byWord: ReadonlyMap<string, readonly Sentence[]>;
}

/** Sentences from the lessons, for each word that occurs in them. */
export function openExamples(documents: ReadOnlyDocuments) {
  const lessons = new Map<string, Examples>();
  const look = (path: string) => void lessons.set(path, examplesIn(path, documents.read(path)));
  function* lookAtAll() {
    const paths = documents.findPaths({ collection: LESSONS, where: [["active", "==", true]] });
    for (const path of paths) yield look(path);
  }
  const all = lookAtAll();
  let hasBegun = false;
  const next = () => {
    hasBegun = true;
    return !all.next().done;
  };
  // It takes half a second: once the server has found its feet, and most often before the first word is asked for.
  setTimeout(() => {
    const pause = takingPauses();
    const lookOn = async () => {
      while (next()) await pause();
    };
    // The server has stopped meanwhile.
    lookOn().catch(() => {});
  }, SOON).unref();
  documents.whenSaved(({ changes }) => {
    if (hasBegun) for (const { path } of changes) if (path.startsWith(`${LESSONS}/`)) look(path);
  });
  return (word: string): readonly Sentence[] => {
    // Whoever asks first is not to blame for what the server hasn't done yet.
    onBehalfOf(
      () => SERVER,
      () => {
        while (next());
      },
    );
    const sentences: Sentence[] = [];
    const today = dayOf(documents.now);
    for (const { from, byWord } of lessons.values()) {
      if (from > today) continue;
      for (const sentence of byWord.get(word) ?? []) {
        if (sentences.filter(({ hsk }) => hsk === sentence.hsk).length < MOST_EXAMPLES)
          sentences.push(sentence);
      }
    }
    return sentences;
  };
}

function examplesIn(path: string, data: Data | null): Examples {
  const byWord = new Map<string, Sentence[]>();
  const id = lastSegment(path);
  const lesson = data?.active === true ? learningTextFromDocument(id, "lesson", data) : undefined;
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
      if (byWord.has(word)) byWord.get(word)!.push(sentence);
      else byWord.set(word, [sentence]);
    }
  }
  return { from: lesson?.date ?? "", byWord };
}
