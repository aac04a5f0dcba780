import { useChineseWriting } from "../../../controls/index.ts";
import { inCharactersOf } from "../../../rules/chinese/chineseText.ts";
import { chineseIn, type DialogueLine } from "../../../rules/texts/texts.ts";
import { between, type LineEdits } from "./editorRows.ts";

/** The Chinese of a line as the learner reads and types it, and what follows from the typed text. */
export function useLineWriting(line: DialogueLine) {
  const { writtenLine } = useChineseWriting();
  const saved = chineseIn(line);
  const written = writtenLine(line).join("");
  // With the blanks that set its words.
  const shown = line.typed === undefined ? written : inCharactersOf(written, saved);
  return {
    shownAs: ({ chinese = saved, written: typed }: LineEdits) =>
      typed || (chinese === saved ? shown : between(saved, shown)(chinese)),
    // Whoever adds a comma to traditional characters has changed no word.
    editsFrom: (text: string): LineEdits => ({
      chinese: text === shown ? saved : between(shown, saved)(text),
      // A blank at the end is no change.
      written: text.trim() === shown.trim() ? "" : text,
    }),
  };
}
