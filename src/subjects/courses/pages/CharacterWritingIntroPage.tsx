import type { ReactNode } from "react";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { HighlightedText, LessonText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";

/** Why writing is practised. */
export function CharacterWritingIntroPage({ picture }: { picture: ReactNode }) {
  const at = MOMENTS.writingIntro;
  return (
    <>
      <LessonTitle at={at.title}>Character writing</LessonTitle>
      <CoursePart above at={at.picture}>
        {picture}
      </CoursePart>
      <LessonText at={at.text}>
        Practicing writing characters is a{" "}
        <HighlightedText>highly effective method for learning</HighlightedText> and retaining them, as it
        actively engages you in each stroke
      </LessonText>
      <LessonText at={at.choice}>
        <HighlightedText>Vexilo enables character writing practice by default</HighlightedText>, allowing you
        to practice any character. If desired, you can still disable this feature in settings
      </LessonText>
      <StepContinueButton at={at.button} />
    </>
  );
}
