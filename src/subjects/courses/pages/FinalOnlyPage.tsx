import { useState } from "react";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { WordSheet } from "../../dictionary/index.ts";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { HighlightedText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import { SyllableGrid } from "../SyllableGrid.tsx";
import type { TonedSyllable } from "../tones.ts";

/** Syllables without an initial. */
export function FinalOnlyPage({ syllables }: { syllables: readonly TonedSyllable[] }) {
  const [isHeard, setIsHeard] = useState(false);
  const [word, setWord] = useState<WordHere>();
  const at = MOMENTS.listening;
  return (
    <>
      <LessonTitle plain at={at.top}>
        Note, some syllables are only made of a <HighlightedText colour="final">final</HighlightedText> and a{" "}
        <HighlightedText colour="tone">tone</HighlightedText>. They don't have an{" "}
        <HighlightedText colour="initial">initial</HighlightedText>. Some examples are listed below:
      </LessonTitle>
      <CoursePart at={at.next}>
        <SyllableGrid
          parted
          syllables={syllables}
          onAllPlayed={() => setIsHeard(true)}
          onCharacter={setWord}
        />
      </CoursePart>
      <StepContinueButton at={at.button} several isHeard={isHeard} />
      <WordSheet here={word} onClose={() => setWord(undefined)} />
    </>
  );
}
