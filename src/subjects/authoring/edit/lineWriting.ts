import { chineseIn, type DialogueLine } from "../../../rules/texts/texts.ts";
import { useChineseWriting } from "../../../controls/index.ts";
import { between, inCharactersOf } from "./editorRows.ts";

/**
 * The Chinese of a line as it is typed, in the learner's script, and as it is saved: whoever adds a comma to traditional
 * characters has changed no word.
 */
export function useLineWriting(line: DialogueLine) {
  const { writtenLine, lang } = useChineseWriting();
  const saved = chineseIn(line);
  const written = writtenLine(line.tSimplified, line.tPinyin).join("");
  const typed = lang === "zh-Hant" ? inCharactersOf(written, saved) : saved;
  return { asTyped: between(saved, typed), asSaved: between(typed, saved) };
}
