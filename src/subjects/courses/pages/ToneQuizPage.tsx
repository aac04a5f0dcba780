import { useState } from "react";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import { SyllableGrid } from "../SyllableGrid.tsx";
import type { TonedSyllable } from "../tones.ts";

/** The same syllable in all four tones. */
export function ToneQuizPage({ syllables }: { syllables: readonly TonedSyllable[] }) {
  const [isHeard, setIsHeard] = useState(false);
  const at = MOMENTS.listening;
  return (
    <>
      <LessonTitle plain at={at.next}>
        Play the audio again for these four characters and try to tell the difference
      </LessonTitle>
      <CoursePart above at={at.top}>
        <SyllableGrid syllables={syllables} onAllPlayed={() => setIsHeard(true)} />
      </CoursePart>
      <StepContinueButton at={at.button} several isHeard={isHeard} />
    </>
  );
}
