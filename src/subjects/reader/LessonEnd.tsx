import { observer } from "mobx-react-lite";
import { useCallback, useState } from "react";
import { Button, Card, Ring, useChineseWriting } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";
import { useAnswer } from "../../learner/useAnswer.ts";
import { planOfText, useWordsOfLevel, wordsToReview, WORDS_IN_SESSION } from "../exercises/index.ts";
import type { Reader } from "./reader.ts";
import styles from "./ReaderScreen.module.css";

/** After the last line: how much of the text's words is learned, and the way to practise them. */
export const LessonEnd = observer(function LessonEnd({ reader }: { reader: Reader }) {
  const learner = useLearner();
  const { text, progress } = reader;
  const plan = useCallback(
    () => planOfText(learner, text),
    // oxlint-disable-next-line react/exhaustive-deps -- once more after each training
    [learner, text, progress],
  );
  const latest = useAnswer(plan).value;
  // Until the next one is there, the last one stands: a page that gets shorter would lose its place.
  const [known, setKnown] = useState(latest);
  if (latest && latest !== known) setKnown(latest);
  const { toLearn = [], toReview: dueElsewhere = [] } = known ?? {};
  const share = progress?.completion ?? 0;
  const finished = share >= 1;
  useWordsOfLevel(text.hskLevel);
  // The same words as on its card.
  const toReview = finished
    ? wordsToReview(learner, { id: text.textId, hskLevel: text.hskLevel })
    : dueElsewhere;
  // Such as a text of names alone.
  if (text.words.length === 0) return null;
  const hasNew = finished && toLearn.length > 0;
  const isDue = finished && toReview.length > 0;
  return (
    <Card className={styles.finale}>
      <Ring done={share} bear="trophy" />
      <h2 className="title">
        {!finished
          ? "You have read it all"
          : hasNew
            ? "New words in this text"
            : "All words for your level practiced"}
      </h2>
      <p className="dim">
        {hasNew
          ? "They came after you had completed it."
          : isDue
            ? "Some of them are due again."
            : finished
              ? "On to the next one! These words come back when they are due."
              : `Practice the words of this text to complete it, ${WORDS_IN_SESSION} at a time.`}
      </p>
      {/* Learned elsewhere, but due again, is no news of something to learn. */}
      <Words reader={reader} title="Up next" words={toLearn} />
      <Words reader={reader} title="To review" words={toReview} />
      {!reader.endsWithPractice && (
        <Button
          kind={finished && !isDue && !hasNew ? "quiet" : "main"}
          icon="barbell"
          onClick={() => practiseWords(reader)}
        >
          Practice words
        </Button>
      )}
    </Card>
  );
});

/** As many as the next training has: what one has just read is no list of debts. */
function Words({ reader, title, words }: { reader: Reader; title: string; words: readonly string[] }) {
  const { wordIn, writtenHere, lang } = useChineseWriting();
  return (
    words.length > 0 && (
      <p className={styles.wordsLeft}>
        <span className="small dim">{title}</span>
        {words.slice(0, WORDS_IN_SESSION).map((word) => (
          <b key={word} lang={lang}>
            {writtenHere(wordIn(reader.text.sentences, word))}
          </b>
        ))}
      </p>
    )
  );
}

export const practiseWords = ({ text }: Reader) => journeys().startTraining({ textId: text.textId });
