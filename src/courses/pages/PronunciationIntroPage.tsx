/*
 * Introduces pinyin by showing one word as character and as pinyin, and holds the learner back
 * until it has been listened to.
 */
import { useState } from "react";
import { Bear } from "../../controls/index.ts";
import type { SpokenWord } from "../../dictionary/index.ts";
import { MOMENTS } from "../moments.ts";
import {
  BigCharacters,
  HighlightedText,
  LessonText,
  LessonTitle,
  Listen,
  Part,
  StepContinueButton,
} from "../parts.tsx";
import css from "./pages.module.css";

/** What pinyin is. */
export function PronunciationIntroPage({ word }: { word: SpokenWord }) {
  // `onHeard` from `Listen` turns this on, and nothing turns it off: the continue button stays
  // enabled from then on, also if `word` changes while mounted.
  const [isHeard, setIsHeard] = useState(false);
  // Title, text, word and button each take their own `at` from this entry.
  const at = MOMENTS.pronunciation;
  return (
    <>
      <Bear pose="book" height="var(--picture-size)" />
      <LessonTitle at={at.title}>Pronunciation</LessonTitle>
      <LessonText at={at.text}>
        <HighlightedText>Pinyin (拼音)</HighlightedText> is the pronunciation system of characters based on
        Latin alphabet
      </LessonText>
      <Part at={at.word}>
        <Listen spoken={word} onHeard={() => setIsHeard(true)}>
          <span className={css.labelled}>
            Character
            <BigCharacters>{word.word}</BigCharacters>
            Pinyin
            <b>{word.pinyin}</b>
          </span>
        </Listen>
      </Part>
      <StepContinueButton at={at.button} disabled={!isHeard} />
    </>
  );
}
