import { computed } from "mobx";
import { observer } from "mobx-react-lite";
import { useMemo } from "react";
import { AnnotatedSentence } from "../../controls/index.ts";
import { type DialogueLine, translationBelow } from "../../rules/texts/texts.ts";
import { asOneLine } from "../../rules/words/wordHere.ts";
import type { Reader } from "./reader.ts";
import type { WordPosition } from "./recordings.ts";

interface ReadingTextProps {
  reader: Reader;
  /** One line, or those of a paragraph, which then read as one text. */
  lines: readonly number[];
  size?: "title" | "text" | "in-card";
}

/** Text as the learner likes to read it: pinyin, translation, colours, size; the spoken word lit up. */
export const ReadingText = observer(function ReadingText({ reader, lines, size = "text" }: ReadingTextProps) {
  // The same lines in another list are laid out no second time.
  const key = lines.join();
  const { line, translation, marks } = useMemo(
    () => joined(reader, key.split(",").map(Number)),
    [reader, key],
  );
  const { style } = reader;
  const { colouredFrom } = style;
  const { positions, tapped, spoken } = marks;
  return (
    <AnnotatedSentence
      line={line}
      size={size}
      showPinyin={style.showsPinyin}
      levels={reader.levels}
      onWordTap={(_, index) => reader.tapWord(positions[index]!)}
      selectedIndex={tapped.get()}
      focusedIndex={spoken.get()}
      {...(style.showsTranslation ? { translation } : {})}
      {...(colouredFrom === undefined ? {} : { levelThreshold: colouredFrom })}
    />
  );
});

function joined(reader: Reader, lines: readonly number[]) {
  const sentences = lines.map((line) => reader.text.sentences[line]!);
  const positions = lines.flatMap((line, at) =>
    sentences[at]!.tSimplified.map((_, word) => ({ line, word })),
  );
  const indexOf = (position: WordPosition | null) =>
    position ? positions.findIndex(({ line, word }) => line === position.line && word === position.word) : -1;
  return {
    line: asOneLine(sentences),
    translation: translationOf(sentences),
    // Of 200 lines only the one with the word is drawn again.
    marks: {
      positions,
      tapped: computed(() => indexOf(reader.tapped)),
      spoken: computed(() => indexOf(reader.listening.spoken)),
    },
  };
}

/** Lines that nobody has translated yet say so, once: they have only the meanings of their words. */
const translationOf = (lines: readonly DialogueLine[]) =>
  lines
    .map((line, index) => {
      if (!line.failed) return ` ${translationBelow(line)}`;
      return `${lines[index - 1]?.failed ? " · " : " Word by word: "}${line.translation || "unknown"}`;
    })
    .join("")
    .trim();
