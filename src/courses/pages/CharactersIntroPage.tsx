/*
 * Introduces characters with the lesson's own word as the example, and lets the learner go on once
 * that word has been listened to.
 */
import { useState } from "react";
import { Bear, HanRunText } from "../../controls/index.ts";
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
import type { TaughtWord } from "../taughtWord.ts";

/** What a character is. */
export function CharactersIntroPage({ word }: { word: TaughtWord }) {
  // Set by `Listen` and not taken back: a page that stays mounted with another `word` keeps its
  // button enabled.
  const [isHeard, setIsHeard] = useState(false);
  // One entry has the moments of title, text, word and button, so these are tuned together there.
  const at = MOMENTS.character;
  return (
    <>
      <Bear pose="book" height="var(--picture-size)" />
      <LessonTitle at={at.title}>Chinese basics</LessonTitle>
      <LessonText at={at.text}>
        <HighlightedText>Characters</HighlightedText>{" "}
        <HanRunText
          text={`are the most basic unit of Chinese. Some characters alone can be a word. For example, '${word.word}' means '${word.meaning}'.`}
        />
      </LessonText>
      <Part at={at.word}>
        <Listen spoken={word} onHeard={() => setIsHeard(true)}>
          <BigCharacters>{word.word}</BigCharacters>
          {word.meaning}
        </Listen>
      </Part>
      <StepContinueButton at={at.button} disabled={!isHeard} />
    </>
  );
}
