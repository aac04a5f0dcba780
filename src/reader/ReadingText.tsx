/*
 * Hands one line of the text to `AnnotatedSentence` together with the reader's settings. A tap
 * goes to `reader.tapWord`, and the selection comes back through `reader.tapped`.
 */
import { observer } from "mobx-react-lite";
import { AnnotatedSentence } from "../controls/index.ts";
import type { Reader } from "./reader.ts";

interface ReadingTextProps {
  reader: Reader;
  line: number;
  size?: "title" | "text";
}

/** A line as the learner likes to read it: pinyin, translation, colours, size; the spoken word lit up. */
export const ReadingText = observer(function ReadingText({ reader, line, size = "text" }: ReadingTextProps) {
  // `line` must be an index of an existing sentence.
  const { tSimplified, tPinyin, translation } = reader.text.sentences[line]!;
  const { tapped, colouredFrom } = reader;
  // There is one tapped and one spoken place for the whole text, so each line marks a word only if
  // the place names that line.
  const { spoken } = reader.listening;
  return (
    <AnnotatedSentence
      tokens={tSimplified}
      pinyin={tPinyin}
      size={size}
      scale={reader.largeText ? 1.2 : 1}
      showPinyin={reader.showsPinyin}
      levels={reader.levels}
      onWordTap={(_, word) => reader.tapWord({ line, word })}
      {...(reader.showsTranslation ? { translation } : {})}
      {...(colouredFrom === undefined ? {} : { levelThreshold: colouredFrom })}
      {...(tapped?.line === line ? { selectedIndex: tapped.word } : {})}
      {...(spoken?.line === line ? { focusedIndex: spoken.word } : {})}
    />
  );
});
