import { useChineseWriting } from "../../../controls/index.ts";
import { inCharactersOf } from "../../../rules/chinese/chineseText.ts";
import { chineseIn, type DialogueLine } from "../../../rules/texts/texts.ts";
import { between, type LineEdits } from "./editorRows.ts";

/** The Chinese of a line as the learner reads and types it, and what follows from the typed text. */
export function useLineWriting(line: DialogueLine) {
  const { writtenLine } = useChineseWriting();
  const simplifiedText = chineseIn(line);
  const writtenText = writtenLine(line).join("");
  // With the blanks that set its words.
  const shownText = line.typed === undefined ? writtenText : inCharactersOf(writtenText, simplifiedText);
  return {
    shownAs: ({ chinese = simplifiedText, written: typed }: LineEdits) =>
      typed || (chinese === simplifiedText ? shownText : between(simplifiedText, shownText)(chinese)),
    // Whoever adds a comma to traditional characters has changed no word.
    editsFrom: (text: string): LineEdits => ({
      chinese: text === shownText ? simplifiedText : between(shownText, simplifiedText)(text),
      // A blank at the end is no change.
      written: text.trim() === shownText.trim() ? "" : text,
    }),
  };
}
