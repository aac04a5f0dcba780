/** Which kinds of exercise suit a word and its learner. */
import type { ExerciseType, TrainingSkill } from "../../../content/codes.ts";
import { EXERCISE_SWITCHES } from "../../../content/settings.ts";
import { HOUR } from "../../../content/time.ts";
import type { WordProgress } from "../../../content/wordProgress.ts";

/** For words that are new, on their way, and known. */
const KINDS_BY_STAGE: readonly (readonly ExerciseType[])[] = [
  [
    "selectPinyinWithAudio",
    "selectCharWithPinyin",
    "selectPinyinWithChar",
    "selectEnglishWithChar",
    "selectCharWithEnglish",
    "selectCharWithIcon",
    "arrangeSentencesWithEnglish",
    "arrangeSentencesWithAudio",
    "matchCharsWithPinyin",
    "matchCharsWithTranslation",
    "speakingWithWordCharPinyin",
  ],
  [
    "selectCharWithIcon",
    "selectEnglishWithChar",
    "selectCharWithEnglish",
    "selectCharWithAudio",
    "arrangeSentencesWithEnglish",
    "matchCharsWithPinyin",
    "matchCharsWithTranslation",
    "speakingWithSentenceCharPinyin",
    "arrangeSentencesWithAudio",
  ],
  [
    "arrangeSentencesWithEnglish",
    "writeCharWithPinyinAndEnglish",
    "writeAnswerToOpenQuestion",
    "speakingWithSentenceCharPinyin",
  ],
];

const KINDS_BY_SKILL: Record<TrainingSkill, readonly ExerciseType[]> = {
  listening: ["selectCharWithAudio", "selectPinyinWithAudio"],
  reading: [
    "selectCharWithEnglish",
    "selectCharWithIcon",
    "selectEnglishWithChar",
    "selectCharWithPinyin",
    "selectPinyinWithChar",
    "matchCharsWithTranslation",
  ],
  writing: ["writeCharWithPinyinAndEnglish"],
  speaking: ["speakingWithWordCharPinyin"],
};

export const SPEAKING: readonly ExerciseType[] = [
  "speakingWithWordCharPinyin",
  "speakingWithSentenceCharPinyin",
];
export const PINYIN: readonly ExerciseType[] = [
  "selectCharWithPinyin",
  "selectPinyinWithChar",
  "selectPinyinWithAudio",
  "matchCharsWithPinyin",
];

/** What each switch of the settings turns off. */
const SWITCHED_OFF: Record<keyof typeof EXERCISE_SWITCHES, readonly ExerciseType[]> = {
  characterWriting: ["writeCharWithPinyinAndEnglish"],
  listening: ["selectPinyinWithAudio", "selectCharWithAudio", "arrangeSentencesWithAudio"],
  pinyin: PINYIN,
  sentenceWriting: ["writeAnswerToOpenQuestion"],
  imageMatching: ["selectCharWithIcon"],
  wordMatching: ["matchCharsWithPinyin", "matchCharsWithTranslation"],
  speaking: SPEAKING,
};

/** Five minutes a day. */
export const SPEAKING_PER_DAY = 300_000;
/** "Skip exercise type for 1 hour" pauses both kinds of speaking. */
export const SPEAKING_PAUSE = HOUR;

export interface LearnerState {
  readonly hskLevel: number;
  /** The switches of the settings. */
  readonly exerciseSettings: readonly boolean[];
  readonly spokenToday: number;
  readonly speakingPausedUntil: number;
}

export interface TrainingPlan {
  /** Only exercises of these skills. Without them the level of each word decides. */
  readonly skills?: readonly TrainingSkill[];
  readonly includePinyin?: boolean;
  /** Cards to turn instead of exercises: for words that no exercise fits. */
  readonly flashCards?: boolean;
}

/** The kinds that the learner wants and can do now. */
function allowedKinds(plan: TrainingPlan, learner: LearnerState, now: number) {
  const off = new Set<ExerciseType>();
  const switchOff = (kinds: readonly ExerciseType[]) => kinds.forEach((kind) => off.add(kind));
  for (const [name, place] of Object.entries(EXERCISE_SWITCHES)) {
    if (learner.exerciseSettings[place] === false) switchOff(SWITCHED_OFF[name as keyof typeof SWITCHED_OFF]);
  }
  if (plan.includePinyin === false) switchOff(PINYIN);
  if (learner.spokenToday >= SPEAKING_PER_DAY || now < learner.speakingPausedUntil) switchOff(SPEAKING);
  // Finding the pinyin of a sound is a beginner's task.
  if (learner.hskLevel !== 1) switchOff(["selectPinyinWithAudio"]);
  return (kind: ExerciseType) => !off.has(kind);
}

/** 0 for new words, 1 for those on their way, 2 for known ones. */
export function stageOf(word: WordProgress | undefined): 0 | 1 | 2 {
  if (!word || word.userWordLevel < 0) return 0;
  if (word.userWordLevel > 0) return word.userWordLevel > 1 ? 2 : 1;
  const [right = 0] = word.correctAtLevel;
  const [wrong = 0] = word.inCorrectAtLevel;
  return right > 0 && 0.7 * (right + wrong) <= right ? 1 : 0;
}

const ENOUGH = 3;

/**
 * The kinds for a word. When its stage offers too few, those of the stages before join in. `isPossible` knows
 * whether there is a sentence, a picture and so on.
 */
export function kindsFor(
  word: WordProgress | undefined,
  plan: TrainingPlan,
  learner: LearnerState,
  now: number,
  isPossible: (kind: ExerciseType) => boolean,
): ExerciseType[] {
  if (plan.flashCards) return isPossible("flashCard") ? ["flashCard"] : [];
  const isAllowed = allowedKinds(plan, learner, now);
  const fitting = (kinds: readonly ExerciseType[]) =>
    kinds.filter((kind) => isAllowed(kind) && isPossible(kind));
  if (plan.skills && plan.skills.length > 0) {
    return [...new Set(fitting(plan.skills.flatMap((skill) => KINDS_BY_SKILL[skill])))];
  }
  const kinds = new Set<ExerciseType>();
  for (let stage: number = stageOf(word); stage >= 0 && kinds.size < ENOUGH; stage--) {
    for (const kind of fitting(KINDS_BY_STAGE[stage] ?? [])) kinds.add(kind);
  }
  return [...kinds];
}
