import { HanRunText } from "../../../controls/index.ts";
import { MOMENTS } from "../courseMoments.ts";
import { BigCharacters, HighlightedText } from "../LessonText.tsx";
import type { TaughtWord } from "../taughtWord.ts";
import { CourseOpening } from "./CourseOpening.tsx";

/** What a character is. */
export function CharactersIntroPage({ word }: { word: TaughtWord }) {
  const example = `For example, '${word.word}' means '${word.meaning}'.`;
  return (
    <CourseOpening
      title="Chinese basics"
      text={
        <>
          <HighlightedText>Characters</HighlightedText> are the most basic unit of Chinese. Some characters
          alone can be a word. <HanRunText text={example} />
        </>
      }
      word={word}
      at={MOMENTS.character}
    >
      <BigCharacters>{word.word}</BigCharacters>
      {word.meaning}
    </CourseOpening>
  );
}
