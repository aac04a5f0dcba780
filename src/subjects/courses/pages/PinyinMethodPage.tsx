import type { ReactNode } from "react";
import { MOMENTS } from "../moments.ts";
import { LessonText, LessonTitle } from "../LessonText.tsx";
import { Part } from "../Part.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";

/** How pinyin is learnt here. */
export function PinyinMethodPage({ picture }: { picture: ReactNode }) {
  const at = MOMENTS.method;
  return (
    <>
      <LessonTitle at={at.title}>How to learn pinyin?</LessonTitle>
      <LessonText at={at.text}>
        In our pinyin exercises you can view characters and select the corresponding pinyin or vice versa,
        enabling faster pinyin acquisition
      </LessonText>
      <LessonText at={at.closing}>With consistent practice, you'll soon become a pinyin master!</LessonText>
      <Part at={at.picture}>{picture}</Part>
      <StepContinueButton at={at.button} />
    </>
  );
}
