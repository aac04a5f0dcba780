import { useState, type ReactNode } from "react";
import { Confetti, showAll, Tile, type AnswerState } from "../../../controls/index.ts";
import type { SpokenWord } from "../../../rules/words/wordHere.ts";
import { MOMENTS, useMoment } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { BigCharacters, HighlightedText, LessonText, LessonTitle } from "../LessonText.tsx";
import { Listen } from "../Listen.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import css from "./pages.module.css";

interface IntroCheckPageProps {
  word: SpokenWord;
  /** Shows what the character means, which is then asked. Otherwise its pinyin is. */
  picture?: ReactNode;
  prompt: string;
  options: readonly [left: string, right: string];
  answer: string;
  /** After the right answer. */
  correct: string;
  praise?: string;
  followUp?: string;
}

/** A question with two answers. */
export function IntroCheckPage(props: IntroCheckPageProps) {
  const { word, picture, prompt, options, answer, correct, praise, followUp } = props;
  const [chosen, setChosen] = useState<string>();
  const [isRefused, setIsRefused] = useState(false);
  const [isAnswered, setIsAnswered] = useState(false);
  const at = MOMENTS.check;
  const goesOn = useMoment(at.goOn, isAnswered);

  const choose = (option: string) => {
    setChosen(option);
    if (option === answer) setIsRefused(false);
  };
  const check = () => (chosen === answer ? setIsAnswered(true) : setIsRefused(true));
  const stateOf = (option: string): AnswerState => {
    if (option !== chosen) return isAnswered ? "off" : "rest";
    return isAnswered ? "right" : isRefused ? "wrong" : "on";
  };
  return (
    <>
      <LessonTitle plain at={picture ? at.prompt : at.top}>
        {prompt}
      </LessonTitle>
      {picture && (
        <CoursePart above at={at.top}>
          {picture}
        </CoursePart>
      )}
      <CoursePart above={picture !== undefined} at={at.character}>
        <Listen spoken={word}>
          <BigCharacters>{word.word}</BigCharacters>
        </Listen>
      </CoursePart>
      <CoursePart at={at.answers} className={css.answers}>
        {options.map((option) => (
          <Tile
            key={option}
            markInCorner
            state={stateOf(option)}
            onClick={isAnswered ? undefined : () => choose(option)}
          >
            {option}
          </Tile>
        ))}
      </CoursePart>
      <div className={css.result} role="status">
        {isRefused && !isAnswered && (
          <p ref={showAll} className={css.refused}>
            Almost! Try again
          </p>
        )}
        {!isAnswered && !isRefused && !picture && (
          <LessonText at={at.hint}>
            {`Play the audio and guess the Pinyin of ${word.word}, left or right?`}
          </LessonText>
        )}
        {isAnswered && (
          <LessonText at={0}>
            {correct}
            {praise && (
              <>
                {"\n"}
                <HighlightedText>{praise}</HighlightedText>
              </>
            )}
          </LessonText>
        )}
        {isAnswered && followUp && (
          <div ref={showAll} className={css.followUp}>
            <LessonText at={at.followUp}>{followUp}</LessonText>
          </div>
        )}
      </div>
      {isAnswered && <Confetti />}
      <StepContinueButton
        at={at.button}
        kind={isAnswered ? "right" : "main"}
        disabled={chosen === undefined || (isRefused && chosen !== answer)}
        resting={isAnswered && !goesOn}
        onClick={isAnswered ? undefined : check}
      >
        {isAnswered ? "Continue" : "Check"}
      </StepContinueButton>
    </>
  );
}
