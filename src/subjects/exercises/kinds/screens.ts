import type { ComponentType } from "react";
import type { AnswerKind } from "../../../rules/words/exercises.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import { FlashCard } from "./FlashCard.tsx";
import { MatchingPairs } from "./MatchingPairs.tsx";
import { OpenQuestion } from "./OpenQuestion.tsx";
import { PictureChoice } from "./PictureChoice.tsx";
import { SentenceOrder } from "./SentenceOrder.tsx";
import { Speaking } from "./Speaking.tsx";
import { WordChoice } from "./WordChoice.tsx";
import { WordWriting } from "./WordWriting.tsx";

/** The screen of an exercise, by what it asks for. */
export const SCREENS: Readonly<Record<AnswerKind, ComponentType<ExerciseProps>>> = {
  characters: WordChoice,
  pinyin: WordChoice,
  english: WordChoice,
  word: PictureChoice,
  pairs: MatchingPairs,
  order: SentenceOrder,
  writing: WordWriting,
  speech: Speaking,
  ownSentence: OpenQuestion,
  ownJudgement: FlashCard,
};
