import { useEffect, useState } from "react";
import { Button, CharacterBox, Dock, takeFocus, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { characterProgressStore } from "../../../learner/progress/characterProgressStore.ts";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import type { WordProgress } from "../../../rules/words/wordProgress.ts";
import { useStrokes, WritingCard } from "../../dictionary/index.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import { reportExercise } from "./reportExercise.ts";
import styles from "./WordWriting.module.css";

/** How long the finished word stays in view. */
const SHOWS_RESULT = 1000;

/** practised: written well, but only after a mistake or a look. */
type Result = "right" | "practised" | "wrong";

/** Neither time could the learner write it: from memory alone it would come back until they give up. */
const isTooHard = ({ lastExercise, lastExerciseIsCorrect }: WordProgress, type: ExerciseType) =>
  lastExercise.length === 2 &&
  lastExercise.every((last) => last === type) &&
  !lastExerciseIsCorrect.includes(true);

/**
 * A word to write from memory, one character after the other. Who never saw it, or failed twice, follows its strokes.
 */
export function WordWriting({ exercise, training }: ExerciseProps) {
  const { word, prompt } = exercise;
  const learner = useLearner();
  const { writtenHere } = useChineseWriting();
  const characters = Array.from(writtenHere(hereAsked(word)));
  const syllables = prompt.pinyin.split(" ");
  /** For each character that is done. */
  const [results, setResults] = useState<readonly Result[]>([]);
  /** For the one on the paper, as soon as it is clear. */
  const [outcome, setOutcome] = useState<Result>();
  const [style, setStyle] = useState(() => {
    const record = learner.wordProgress.records.get(word.word);
    return record && !isTooHard(record, exercise.type) ? training.writingStyle : "overlay";
  });
  const keepStyle = (chosen: typeof style) => {
    setStyle(chosen);
    training.keepWritingStyle(chosen);
  };
  const index = Math.min(results.length, characters.length - 1);
  const character = characters[index]!;
  const { value: strokes, knowledge } = useStrokes(character);
  const isOver = results.length === characters.length;
  const result = isOver ? results.at(-1) : outcome;
  useEffect(() => {
    if (!isOver) return;
    const timer = setTimeout(training.next, SHOWS_RESULT);
    return () => clearTimeout(timer);
  }, [isOver, training]);

  /** Only the first outcome counts, and at once: anyone who looked or began again writes for practice. */
  const settle = (isGood: boolean) => {
    if (outcome === undefined) {
      setOutcome(isGood ? "right" : "wrong");
      void learner.use(characterProgressStore).written(character, word.word, isGood);
      const isLast = index === characters.length - 1;
      if (isLast) training.answer(word, isGood && results.every(isRight), { quietly: true });
    } else if (outcome !== "right") setOutcome(isGood ? "practised" : "wrong");
  };
  const goOn = () => {
    setResults([...results, outcome ?? "wrong"]);
    setOutcome(undefined);
  };
  const report = () =>
    reportExercise(exercise, {
      writingStyle: training.writingStyle,
      characterInWord: index,
      charactersRight: results.map(isRight),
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
            key={index}
            strokes={strokes}
            onWritten={settle}
            onHelped={() => settle(false)}
            forPractice={result !== undefined && result !== "right"}
            style={style}
            onStyle={keepStyle}
            onReport={report}
          />
        ) : (
          knowledge === "loading" && <CharacterBox size="var(--paper-size)" />
        )}
      </div>
      <Dock>
        {!strokes && knowledge !== "loading" ? (
          <Button wide onClick={training.next}>
            Skip
          </Button>
        ) : (
          <Button wide disabled={outcome === undefined && !isOver} busy={isOver} onClick={goOn}>
            {index + 1 < characters.length ? "Next" : "Continue"}
          </Button>
        )}
      </Dock>
    </>
  );
}

const isRight = (result: Result) => result === "right";

function stateOf(result: Result | undefined, isNow: boolean) {
  if (result === "right" || result === "wrong") return result;
  return result || isNow ? "now" : "rest";
}
