import { Icon, PinyinSyllable } from "../../../controls/index.ts";
import type { SpokenWord } from "../../../rules/words/wordHere.ts";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { BigCharacters, HighlightedText, LessonTitle } from "../LessonText.tsx";
import { Listen } from "../Listen.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import css from "./pages.module.css";

/** Initial, final and tone. */
export function SyllablePartsPage({ word }: { word: SpokenWord }) {
  const at = MOMENTS.syllable;
  return (
    <>
      <LessonTitle plain at={at.text}>
        Every character has at least one <b>syllable</b> of Pinyin. Most <b>syllables</b> are made of three
        parts:{"\n"}an <HighlightedText colour="initial">initial</HighlightedText>, a{" "}
        <HighlightedText colour="final">final</HighlightedText> and a{" "}
        <HighlightedText colour="tone">tone</HighlightedText>
      </LessonTitle>
      <div className={css.parts}>
        <CoursePart at={at.tone} className={css.fromAbove}>
          <HighlightedText colour="tone">tone</HighlightedText>
          <Icon name="arrow-down" />
        </CoursePart>
        <CoursePart at={at.initial} className={css.fromLeft}>
          <HighlightedText colour="initial">initial</HighlightedText>
          <Icon name="arrow-right" />
        </CoursePart>
        <CoursePart at={at.syllable}>
          <PinyinSyllable syllable={word.pinyin} />
        </CoursePart>
        <CoursePart at={at.final} className={css.fromRight}>
          <Icon name="arrow-left" />
          <HighlightedText colour="final">final</HighlightedText>
        </CoursePart>
      </div>
      <CoursePart at={at.syllable}>
        <Listen spoken={word}>
          <BigCharacters>{word.word}</BigCharacters>
        </Listen>
      </CoursePart>
      <StepContinueButton at={at.button} />
    </>
  );
}
