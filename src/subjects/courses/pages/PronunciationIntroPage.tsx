import type { SpokenWord } from "../../../rules/words/wordHere.ts";
import { MOMENTS } from "../courseMoments.ts";
import { BigCharacters, HighlightedText } from "../LessonText.tsx";
import { CourseOpening } from "./CourseOpening.tsx";
import css from "./pages.module.css";

/** What pinyin is. */
export const PronunciationIntroPage = ({ word }: { word: SpokenWord }) => (
  <CourseOpening
    title="Pronunciation"
    text={
      <>
        <HighlightedText>Pinyin (拼音)</HighlightedText> is the pronunciation system of characters based on
        Latin alphabet
      </>
    }
    word={word}
    at={MOMENTS.pronunciation}
  >
    <span className={css.labelled}>
      Character
      <BigCharacters>{word.word}</BigCharacters>
      Pinyin
      <b>{word.pinyin}</b>
    </span>
  </CourseOpening>
);
