/*
 * Shows the characters alone until the learner asks for the answer, then adds pinyin, meaning and
 * sound, and swaps the single button for two with which learners judge themselves. That judgement
 * goes to the training as the answer, and the next exercise follows at once. Nothing turns the
 * card back, so another word needs a newly mounted card to start hidden.
 */
import { useState } from "react";
import { AnnotatedSentence, Button, Card, Dock } from "../../controls/index.ts";
import { WordSound } from "../../dictionary/index.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import frame from "./ExerciseFrame.module.css";
import styles from "./FlashCard.module.css";

/** Look at the word, turn the card, judge yourself. */
export function FlashCard({ exercise: { word, prompt }, training }: ExerciseProps) {
  const [isTurned, setIsTurned] = useState(false);
  // Returns the handler instead of judging, so judge(false) in the markup does nothing until the
  // click.
  const judge = (isCorrect: boolean) => () => {
    // Has to come before next, which without an answer would pass the word over.
    training.answer(word, isCorrect, { quietly: true });
    training.next();
  };
  return (
    <>
      <div className={frame.exercise}>
        <Card className={styles.card}>
          <AnnotatedSentence
            tokens={[word.word]}
            pinyin={[isTurned ? prompt.pinyin : ""]}
            size="title"
            translation={isTurned ? prompt.english : ""}
          />
          {isTurned && <WordSound word={word.word} pinyin={prompt.pinyin} />}
        </Card>
      </div>
      <Dock>
        {isTurned ? (
          <div className={styles.buttons}>
            <Button kind="wrong" onClick={judge(false)}>
              Difficult
            </Button>
            <Button kind="right" onClick={judge(true)}>
              Easy
            </Button>
          </div>
        ) : (
          <Button wide onClick={() => setIsTurned(true)}>
            Check answer
          </Button>
        )}
      </Dock>
    </>
  );
}
