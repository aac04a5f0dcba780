import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { Bear, Button, Card, HanRunText, Ring, topicIcon } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { useAnswer } from "../../data/useAnswer.ts";
import { planOfText, WORDS_IN_SESSION } from "../exercises/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { Reader } from "./reader.ts";
import styles from "./ReaderScreen.module.css";

/** After the last line: how much of the text's words is learned, and the way to practise them. */
export const LessonEnd = observer(function LessonEnd({ reader }: { reader: Reader }) {
  const { text, progress } = reader;
  const share = progress?.completion ?? 0;
  const finished = share >= 1;
  // Such as a text of names alone.
  if (text.words.length === 0) return null;
  return (
    <Card className="stack">
      <div className="line">
        {finished ? (
          <Bear pose="trophy" height={72} />
        ) : (
          <Ring done={share} icon={topicIcon(text.category)} />
        )}
        <div>
          <h2 className="strong">{finished ? "All words practiced" : "You have read it all"}</h2>
          <p className="small dim">
            {finished
              ? "On to the next one! These words come back when they are due."
              : `Practice the words of this text to complete it, ${WORDS_IN_SESSION} at a time.`}
          </p>
        </div>
      </div>
      {!finished && <WordsLeft reader={reader} />}
      {!reader.endsWithPractice && (
        <Button kind={finished ? "quiet" : "main"} icon="barbell" onClick={() => practiseWords(reader)}>
          Practice words
        </Button>
      )}
    </Card>
  );
});

/** Learned elsewhere, but due again, is no news of something to learn. */
const WordsLeft = observer(function WordsLeft({ reader: { text, progress } }: { reader: Reader }) {
  const learner = useLearner();
  const plan = useCallback(
    () => planOfText(learner, text),
    // oxlint-disable-next-line react/exhaustive-deps -- once more after each training
    [learner, text, progress],
  );
  const { toLearn = [], toReview = [] } = useAnswer(plan).value ?? {};
  const lists = [
    ["Still to learn", toLearn],
    ["To review", toReview],
  ] as const;
  return lists.map(
    ([title, words]) =>
      words.length > 0 && (
        <p key={title} className={styles.wordsLeft}>
          <span className="small dim">{title}: </span>
          <HanRunText text={words.join(" · ")} />
        </p>
      ),
  );
});

export const practiseWords = ({ text }: Reader) => journeys().startTraining({ textId: text.textId });
