import type { ReactNode } from "react";
import { CharacterBox } from "../../../controls/index.ts";
import { useStrokes, WritingCard } from "../../dictionary/index.ts";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { LessonText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import css from "./pages.module.css";

interface WritingIntroPageProps {
  character: string;
  title?: string;
  text: string;
  tip?: ReactNode;
  /** Shows how it is written, before anyone tries. */
  watchFirst?: boolean;
  button: string;
}

/** A character to write: first watched, then tried. */
export function WritingIntroPage(props: WritingIntroPageProps) {
  const { character, title, text, tip, watchFirst = false, button } = props;
  const at = watchFirst ? MOMENTS.watching : MOMENTS.writing;
  const strokes = useStrokes(character).value;
  return (
    <>
      <LessonTitle plain={!title} at={at.title}>
        {title ?? text}
      </LessonTitle>
      {title && <LessonText at={at.text}>{text}</LessonText>}
      {tip && strokes && <LessonText at={at.tip}>{tip}</LessonText>}
      <CoursePart at={at.paper} className={watchFirst ? css.watched : css.paper}>
        {strokes ? (
          <WritingCard strokes={strokes} watchFirst={watchFirst} />
        ) : (
          // Nobody waits for strokes that don't come.
          <CharacterBox size="var(--paper-size)">{character}</CharacterBox>
        )}
      </CoursePart>
      <StepContinueButton at={at.button}>{button}</StepContinueButton>
    </>
  );
}
