import { Chip, useChineseWriting } from "../../../controls/index.ts";
import { type DialogueLine, meaningsOfWord } from "../../../rules/texts/texts.ts";
import type { EditorRow } from "./editorRows.ts";
import { markGlosses } from "./glosses.ts";
import styles from "./TechnicalDetails.module.css";

interface MarkedTranslationProps {
  words: DialogueLine["words"];
  translation: string;
  /** "Word by word": what it is instead of a translation. */
  note: string | false;
}

/** A translation in which the meanings of the sentence's words stand out. */
export function MarkedTranslation({ words, translation, note }: MarkedTranslationProps) {
  const glosses = Object.values(words).flatMap((meanings) => meanings.map(({ here }) => here));
  return (
    <p className={styles.pieces}>
      {note}
      {markGlosses(translation, glosses).map(({ text, isGloss }, index) =>
        isGloss ? <Chip key={index}>{text}</Chip> : <span key={index}>{text}</span>,
      )}
    </p>
  );
}

/** How the sentence translates word by word, and what the dictionary says of each word. */
export function Breakdown({ row: { line } }: { row: EditorRow }) {
  const { lang, wordIn, writtenHere } = useChineseWriting();
  const words = [...new Set(line.tSimplified)].filter((word) => Object.hasOwn(line.words, word));
  return (
    <div className={styles.breakdown}>
      {line.literal.length > 0 && (
        <>
          <h3 className="tiny dim">Literal translation</h3>
          <p className={styles.pieces}>
            {line.literal.map((text, index) => (
              <Chip key={index}>{text}</Chip>
            ))}
          </p>
        </>
      )}
      {words.length > 0 && <h3 className="tiny dim">Words</h3>}
      {words.map((word) => (
        <p key={word} className={styles.pieces}>
          <b lang={lang}>{writtenHere(wordIn([line], word))}</b>
          {meaningsOfWord(line, word).map(({ here, pinyin, tag, english }, index) => (
            <span key={index} className={styles.pieces}>
              {pinyin}
              {here && (
                <Chip kind="on" wraps>
                  {here}
                </Chip>
              )}
              {here !== english && (
                <Chip kind={!here && line.literal.includes(english) ? "on" : "rest"} wraps>
                  {english}
                </Chip>
              )}
              {tag && <span className="tiny dim">{tag}</span>}
            </span>
          ))}
        </p>
      ))}
    </div>
  );
}
