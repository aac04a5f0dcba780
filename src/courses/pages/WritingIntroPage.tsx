/*
 * Lays out a page on which one character is written, with an optional title and tip above the
 * paper and a button below that isn't held back until something is written.
 */
import type { ReactNode } from "react";
import { CharacterBox, HanRunText } from "../../controls/index.ts";
import { useStrokes, WritingCard } from "../../dictionary/index.ts";
import { LessonText, LessonTitle, Part, StepContinueButton } from "../parts.tsx";
import css from "./pages.module.css";

interface WritingIntroPageProps {
  character: string;
  /**
   * Without it, or with an empty one, `text` moves up into a plain title and still uses `at.text`.
   */
  title?: string;
  text: string;
  tip?: ReactNode;
  /** Shows how it is written, before anyone tries. */
  watchFirst?: boolean;
  button: string;
  /**
   * `title` and `tip` may be left out with their texts; if a text comes without its moment, 0 is
   * used.
   */
  at: { title?: number; text: number; tip?: number; paper: number; button: number };
}

/** A character to write: first watched, then tried. */
export function WritingIntroPage(props: WritingIntroPageProps) {
  const { character, title, text, tip, watchFirst = false, button, at } = props;
  // As long as this is empty, the bare character stands in place of the writing card.
  const strokes = useStrokes(character);
  return (
    <>
      {title && <LessonTitle at={at.title ?? 0}>{title}</LessonTitle>}
      {title ? (
        <LessonText at={at.text}>
          <HanRunText text={text} />
        </LessonText>
      ) : (
        <LessonTitle plain at={at.text}>
          <HanRunText text={text} />
        </LessonTitle>
      )}
      {tip && <LessonText at={at.tip ?? 0}>{tip}</LessonText>}
      <Part at={at.paper} className={watchFirst ? css.watched : css.paper}>
        {strokes ? (
          <WritingCard strokes={strokes} watchFirst={watchFirst} />
        ) : (
          // Nobody waits for strokes that don't come.
          <CharacterBox size="var(--paper-size)">{character}</CharacterBox>
        )}
      </Part>
      <StepContinueButton at={at.button}>{button}</StepContinueButton>
    </>
  );
}
