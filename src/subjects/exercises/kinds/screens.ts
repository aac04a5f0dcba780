import type { ComponentType } from "react";
import type { ExerciseType } from "../../../content/codes.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import { FlashCard } from "./FlashCard.tsx";
import { MatchingPairs } from "./MatchingPairs.tsx";
import { OpenQuestion } from "./OpenQuestion.tsx";
import { PictureChoice } from "./PictureChoice.tsx";
import { SentenceOrder } from "./SentenceOrder.tsx";
import { Speaking } from "./Speaking.tsx";
import { WordWriting } from "./WordWriting.tsx";
import { WordChoice } from "./WordChoice.tsx";

/** The screen of each kind of exercise. Kinds without one are never chosen. */
export const SCREENS: Partial<Record<ExerciseType, ComponentType<ExerciseProps>>> = {
  selectPinyinWithAudio: WordChoice,
  selectCharWithPinyin: WordChoice,
  selectPinyinWithChar: WordChoice,
  selectEnglishWithChar: WordChoice,
  selectCharWithEnglish: WordChoice,
  selectCharWithAudio: WordChoice,
  selectCharWithIcon: PictureChoice,
  matchCharsWithPinyin: MatchingPairs,
  matchCharsWithTranslation: MatchingPairs,
  arrangeSentencesWithEnglish: SentenceOrder,
  arrangeSentencesWithAudio: SentenceOrder,
  writeCharWithPinyinAndEnglish: WordWriting,
  speakingWithWordCharPinyin: Speaking,
  speakingWithSentenceCharPinyin: Speaking,
  writeAnswerToOpenQuestion: OpenQuestion,
  flashCard: FlashCard,
};
