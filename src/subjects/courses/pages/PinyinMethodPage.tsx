import type { ReactNode } from "react";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { LessonText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";

/** How pinyin is learnt here. */
export function PinyinMethodPage({ picture }: { picture: ReactNode }) {
  const at = MOMENTS.method;
  return (
    <>
      <LessonTitle at={at.title}>How to learn Pinyin?</LessonTitle>
      <LessonText at={at.text}>
        In our Pinyin exercises you can view characters and select the corresponding Pinyin or vice versa,
        enabling faster Pinyin acquisition
      </LessonText>
      <LessonText at={at.closing}>With consistent practice, you'll soon become a Pinyin master!</LessonText>
      <CoursePart at={at.picture}>{picture}</CoursePart>
      <StepContinueButton at={at.button} />
    </>
  );
}
