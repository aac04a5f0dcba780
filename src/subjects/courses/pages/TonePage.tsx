import { useState, type ReactNode } from "react";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { WordSheet } from "../../dictionary/index.ts";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { LessonText, LessonTitle } from "../LessonText.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import { SyllableCard } from "../SyllableCard.tsx";
import type { TonedSyllable } from "../tones.ts";

interface TonePageProps {
  syllable: TonedSyllable;
  name: string;
  picture: ReactNode;
  meaning: string;
  /** Tells how to see more of the character. */
  isFirst?: boolean;
}

/** One tone, with a word that has it. */
export function TonePage({ syllable, name, picture, meaning, isFirst = false }: TonePageProps) {
  const [isHeard, setIsHeard] = useState(false);
  const [word, setWord] = useState<WordHere>();
  const [wasTapped, setWasTapped] = useState(false);
  const at = MOMENTS.tone;
  const show = (character: WordHere) => {
    setWord(character);
    setWasTapped(true);
  };
  return (
    <>
      <LessonTitle at={at.name}>{name}</LessonTitle>
      <CoursePart above at={at.syllable}>
        <SyllableCard
          syllable={syllable}
          onHeard={() => setIsHeard(true)}
          onCharacter={show}
          showHint={isFirst && !wasTapped}
        />
      </CoursePart>
      <CoursePart at={at.picture}>{picture}</CoursePart>
      <LessonText at={at.meaning}>{meaning}</LessonText>
      <StepContinueButton at={at.button} isHeard={isHeard} />
      <WordSheet here={word} onClose={() => setWord(undefined)} />
    </>
  );
}
