import { useEffect, useState } from "react";
import { Button, CharacterBox, Dock, takeFocus, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { characterProgressStore } from "../../../data/progress/characterProgressStore.ts";
import { useStrokes, WritingCard } from "../../dictionary/index.ts";
import { reportExercise } from "./reportExercise.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import styles from "./WordWriting.module.css";

/** How long the finished word stays in view. */
const SHOWS_RESULT = 1000;

/** A word to write from memory, one character after the other. */
export function WordWriting({ exercise, training }: ExerciseProps) {
  const { word, prompt } = exercise;
  const learner = useLearner();
  const { toPreferredScript } = useChineseWriting();
  const characters = Array.from(toPreferredScript(word.word));
  const syllables = prompt.pinyin.split(" ");
  /** For each character that is done whether it was written well. */
  const [results, setResults] = useState<readonly boolean[]>([]);
  /** The same for the one on the paper, as soon as it is clear. */
  const [outcome, setOutcome] = useState<boolean>();
  const place = Math.min(results.length, characters.length - 1);
  const character = characters[place]!;
  const strokes = useStrokes(character);
  const isOver = results.length === characters.length;
  useEffect(() => {
    if (!isOver) return;
    const timer = setTimeout(training.next, SHOWS_RESULT);
    return () => clearTimeout(timer);
  }, [isOver, training]);

  const record = (isGood: boolean) =>
    void learner.use(characterProgressStore).written(character, word.word, isGood);
  /** Only the first outcome counts: anyone who looked or began again writes for practice. */
  const settle = (isGood: boolean) => {
    if (outcome !== undefined) return;
    setOutcome(isGood);
    if (isGood) record(true);
  };
  const goOn = () => {
    const after = [...results, outcome === true];
    if (!outcome) record(false);
    setResults(after);
    setOutcome(undefined);
    if (after.length === characters.length) training.answer(word, after.every(Boolean), { quietly: true });
  };
  const report = () =>
    reportExercise(exercise, {
      writingStyle: training.writingStyle,
      characterInWord: place,
      charactersRight: results,
    });

  return (
    <>
      <div className={styles.exercise}>
        <div className={styles.word}>
          {characters.map((each, at) => (
            <span key={at} className={styles.place}>
              <CharacterBox size="var(--box)" state={stateOf(results[at], at === results.length)}>
                {at < results.length && each}
              </CharacterBox>
              {syllables[at]}
            </span>
          ))}
        </div>
        <h1 ref={takeFocus}>{prompt.english}</h1>
        {strokes ? (
          <WritingCard
            key={place}
            strokes={strokes}
            onWritten={settle}
            onHelped={() => settle(false)}
            style={training.writingStyle}
            onStyle={training.keepWritingStyle}
            onReport={report}
          />
        ) : (
          strokes === undefined && <CharacterBox size="var(--paper-size)" />
        )}
      </div>
      <Dock>
        {strokes === null ? (
          <Button wide onClick={training.next}>
            Skip
          </Button>
        ) : (
          <Button wide disabled={outcome === undefined && !isOver} busy={isOver} onClick={goOn}>
            {place + 1 < characters.length ? "Next" : "Continue"}
          </Button>
        )}
      </Dock>
    </>
  );
}

function stateOf(result: boolean | undefined, isNow: boolean) {
  if (result !== undefined) return result ? "right" : "wrong";
  return isNow ? "now" : "rest";
}
