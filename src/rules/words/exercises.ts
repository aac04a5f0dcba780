/**
 * The kinds of exercise: for which words each is, what the learner is shown, and what they give for it. Screens,
 * sounds, switches and all that an exercise needs follow from that.
 */

import type { ExerciseType, TrainingSkill } from "../records/codes.ts";

export type PromptKind = "sound" | "pinyin" | "characters" | "english" | "picture" | "sentence";
export type AnswerKind =
  | "characters"
  | "pinyin"
  | "english"
  | "word"
  | "pairs"
  | "order"
  | "writing"
  | "speech"
  | "ownSentence"
  | "ownJudgement";

interface ExerciseKind {
  /** 0 for new words, 1 for those on their way, 2 for known ones. */
  readonly stages: readonly number[];
  /** Comes when the learner chooses this skill. */
  readonly skill?: TrainingSkill;
  readonly shows: PromptKind;
  readonly asksFor: AnswerKind;
}

export const EXERCISES: Readonly<Record<ExerciseType, ExerciseKind>> = {
  selectPinyinWithAudio: { stages: [0], skill: "listening", shows: "sound", asksFor: "pinyin" },
  selectCharWithPinyin: { stages: [0], skill: "reading", shows: "pinyin", asksFor: "characters" },
  selectPinyinWithChar: { stages: [0], skill: "reading", shows: "characters", asksFor: "pinyin" },
  selectEnglishWithChar: { stages: [0, 1], skill: "reading", shows: "characters", asksFor: "english" },
  selectCharWithEnglish: { stages: [0, 1], skill: "reading", shows: "english", asksFor: "characters" },
  selectCharWithAudio: { stages: [1], skill: "listening", shows: "sound", asksFor: "characters" },
  selectCharWithIcon: { stages: [0, 1], skill: "reading", shows: "picture", asksFor: "word" },
  matchCharsWithPinyin: { stages: [0, 1], shows: "pinyin", asksFor: "pairs" },
  matchCharsWithTranslation: { stages: [0, 1], skill: "reading", shows: "english", asksFor: "pairs" },
  arrangeSentencesWithEnglish: { stages: [0, 1, 2], shows: "english", asksFor: "order" },
  arrangeSentencesWithAudio: { stages: [0, 1], shows: "sound", asksFor: "order" },
  speakingWithWordCharPinyin: { stages: [0], skill: "speaking", shows: "characters", asksFor: "speech" },
  speakingWithSentenceCharPinyin: { stages: [1, 2], shows: "sentence", asksFor: "speech" },
  writeCharWithPinyinAndEnglish: { stages: [2], skill: "writing", shows: "english", asksFor: "writing" },
  writeAnswerToOpenQuestion: { stages: [2], shows: "characters", asksFor: "ownSentence" },
  /** Only when no exercise fits. */
  flashCard: { stages: [], shows: "characters", asksFor: "ownJudgement" },
};

/** Whether the learner is shown this or asked for it. */
export const involves = (exercise: ExerciseType, what: PromptKind | AnswerKind) =>
  EXERCISES[exercise].shows === what || EXERCISES[exercise].asksFor === what;

/** The learner knows how the word sounds, so that saying it gives nothing away. */
export const tellsSound = (exercise: ExerciseType) =>
  EXERCISES[exercise].shows === "sound" || EXERCISES[exercise].shows === "pinyin";

/** Only those who have met the word can give its characters or read them out. */
export const isFromMemory = (exercise: ExerciseType) =>
  ["characters", "writing", "speech"].includes(EXERCISES[exercise].asksFor);
