import type { ReactNode } from "react";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { HighlightedText, LessonText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";

/** That there are tones. */
export function TonalLanguagePage({ picture }: { picture: ReactNode }) {
  const at = MOMENTS.tonal;
  return (
    <>
      <LessonTitle plain at={at.text}>
        Chinese is a tonal language, and there are{" "}
        <HighlightedText>4 tones and 1 neutral tone</HighlightedText>
      </LessonTitle>
      <CoursePart at={at.picture}>{picture}</CoursePart>
      <LessonText at={at.closing}>
        That is why when Chinese people talk, it sounds like singing, with ups and downs{"\n\n"}Let's look at
        them
      </LessonText>
      <StepContinueButton at={at.button} />
    </>
  );
}
