/*
 * Lays out lines as the bubbles of a dialogue or as the cards of an article. Both leave the words
 * to `ReadingText` and share one play button.
 */
import { observer } from "mobx-react-lite";
import { Card, Face, RoundButton, useChineseWriting } from "../controls/index.ts";
import type { Reader } from "./reader.ts";
import { ReadingText } from "./ReadingText.tsx";
import styles from "./lines.module.css";

/** What a speaker says, as a bubble on the speaker's side. Face and name follow the last bubble of a turn. */
export const DialogueTurn = observer(function DialogueTurn({
  reader,
  line,
}: {
  reader: Reader;
  line: number;
}) {
  const { sentences, speakers = {} } = reader.text;
  const { toPreferredScript, lang } = useChineseWriting();
  const id = sentences[line]!.speaker;
  const speaker = id === undefined ? undefined : speakers[id];
  const isOther = id !== sentences[1]!.speaker;
  // The second test matters on the last line without a speaker, where undefined would equal
  // undefined and pass as continuing.
  const continues = sentences[line + 1]?.speaker === id && sentences[line + 1] !== undefined;
  return (
    <div
      className={[styles.turn, isOther && styles.other, continues && styles.continues]
        .filter(Boolean)
        .join(" ")}
    >
      <div className={styles.who} lang={lang}>
        {!continues && speaker && (
          <>
            <Face speaker={speaker} />
            {speaker.simplified.map(toPreferredScript).join("")}
          </>
        )}
      </div>
      <div className={`bubble ${isOther ? "me" : ""} ${styles.bubble}`}>
        <ReadingText reader={reader} line={line} />
        <PlayButton reader={reader} line={line} />
      </div>
    </div>
  );
});

/** A line of an article, or a whole paragraph of it in reading mode. */
export const Passage = observer(function Passage({
  reader,
  lines,
}: {
  reader: Reader;
  /**
   * Must not be empty: the button plays the first, so [3, 4, 5] calls `playLine(3)`.
   */
  lines: readonly number[];
}) {
  return (
    <Card className={styles.passage!}>
      {lines.map((line) => (
        <ReadingText key={line} reader={reader} line={line} />
      ))}
      <PlayButton reader={reader} line={lines[0]!} />
    </Card>
  );
});

/**
 * Observes `flow.step` on its own, so a change of step need not redraw the text beside it.
 */
const PlayButton = observer(function PlayButton({ reader, line }: { reader: Reader; line: number }) {
  return (
    <RoundButton
      kind="flat"
      icon="speaker-high"
      label="Play this line"
      className={styles.play!}
      disabled={reader.flow.step === "hearing"}
      onClick={() => void reader.playLine(line)}
    />
  );
});
