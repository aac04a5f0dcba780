import { CloudError } from "../../cloud/errors.ts";
import { lengthsOf, limitsFor, wrongLength } from "../../rules/texts/articleLengths.ts";
import { list, tellLog } from "../../rules/records/kinds.ts";
import { dialogueLine } from "../../rules/texts/texts.ts";
import { meaningsOf } from "../articles/describeLine.ts";
import type { CloudFunction } from "../functionContext.ts";
import { editedText } from "./updateArticle.ts";

/** The author's browser translated lines that had only the meanings of their words. What somebody wrote stays. */
export const translateArticle: CloudFunction<"translateArticle"> = async ({ id, translations }, context) => {
  const { path, document } = editedText(context, id);
  // Changed meanwhile: the author's app asks again when it meets the text.
  if (document.stable === false) return null;
  const book = context.wordBook();
  const translated = (list(dialogueLine).read(document.sentences, "cloud", tellLog) ?? []).map((line) => {
    const translation = Object.hasOwn(translations, line.id) ? translations[line.id]!.trim() : "";
    const isNew = line.failed && translation !== "";
    return { isNew, line: isNew ? { ...line, translation, failed: false, byMachine: true } : line };
  });
  // Before anybody looks for the words in it.
  const lengths = lengthsOf(translated.map(({ line }) => line));
  if (wrongLength(lengths, limitsFor(context.person.role))) throw new CloudError("invalid-argument");
  const lines = translated.map(({ line, isNew }) =>
    isNew ? { ...line, ...meaningsOf(line.tSimplified, line.tPinyin, line.translation, book) } : line,
  );
  const data = { sentences: lines.map(dialogueLine.toCloud), updated: context.now() };
  await context.documents.put({ do: "update", path, data });
  return null;
};
