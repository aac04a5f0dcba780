import type { Data } from "../../cloud/documents.ts";
import type { WordBook } from "../../rules/dictionary/index.ts";
import { list, tellLog, whole } from "../../rules/records/kinds.ts";
import { type ArticleLengths, lengthsOf, wrongLength } from "../../rules/texts/articleLengths.ts";
import { dialogueLine } from "../../rules/texts/texts.ts";
import { questionsOf } from "./articleQuestions.ts";
import { meaningsInLine } from "./describeLine.ts";

export interface Translated {
  /** As it is stored. */
  readonly document: Data;
  /** By the ids of the lines. */
  readonly translations: Readonly<Record<string, string>>;
  readonly limits: ArticleLengths;
}

/**
 * The lines with the translations that were missing, what their words mean by these, and what can be asked now.
 * Undefined: they are too long.
 */
export function translateLines(
  { document, translations, limits }: Translated,
  book: WordBook,
): Data | undefined {
  const translated = (list(dialogueLine).read(document.sentences, "cloud", tellLog) ?? []).map((line) => {
    const translation = Object.hasOwn(translations, line.id) ? translations[line.id]!.trim() : "";
    const isNew = line.failed && translation !== "";
    return { isNew, line: isNew ? { ...line, translation, failed: false, byMachine: true } : line };
  });
  // Before anybody looks for the words in it.
  if (wrongLength(lengthsOf(translated.map(({ line }) => line)), limits)) return undefined;
  const sentences = translated.map(({ line, isNew }) =>
    isNew ? { ...line, ...meaningsInLine(line.tSimplified, line.tPinyin, line.translation, book) } : line,
  );
  const changedGroups = new Set(translated.flatMap(({ line, isNew }) => (isNew ? line.groupId : [])));
  const hsk = whole.read(document.hsk, "cloud", tellLog) ?? 0;
  return {
    sentences: sentences.map(dialogueLine.toCloud),
    choice_questions: questionsOf(document, { sentences, changedGroups, hsk }, book, tellLog),
  };
}
