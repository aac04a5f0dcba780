/** Which kinds of exercise suit a word and its learner. */

import { EXERCISE_SWITCHES, type ExerciseSwitch } from "../../../rules/people/settings.ts";
import { EXERCISE_TYPES, type ExerciseType, type TrainingSkill } from "../../../rules/records/codes.ts";
import { HOUR } from "../../../rules/time.ts";
import { counted } from "../../../rules/wording.ts";
import { type AnswerKind, EXERCISES, involves, type PromptKind } from "../../../rules/words/exercises.ts";
import type { WordProgress } from "../../../rules/words/wordProgress.ts";
import { isAccurate } from "../../../rules/words/wordSchedule.ts";

/** What each switch of the settings turns off. */
const SWITCHED_OFF: Record<ExerciseSwitch, PromptKind | AnswerKind> = {
  characterWriting: "writing",
  listening: "sound",
  pinyin: "pinyin",
  sentenceWriting: "ownSentence",
  imageMatching: "picture",
  wordMatching: "pairs",
  speaking: "speech",
};

/** Five minutes a day. */
export const SPEAKING_PER_DAY = 300_000;
/** "Skip exercise type" pauses both kinds of speaking. */
export const SPEAKING_PAUSE = HOUR;
export const PAUSE_TEXT = counted(SPEAKING_PAUSE / HOUR, "hour");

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

/** What the learner doesn't want or can't do now. */
function unwanted(
  plan: TrainingPlan,
  learner: LearnerState,
  now: number,
): readonly (PromptKind | AnswerKind)[] {
  const isOff = (name: ExerciseSwitch) => learner.exerciseSettings[EXERCISE_SWITCHES[name]] === false;
  const names = Object.keys(SWITCHED_OFF) as ExerciseSwitch[];
  const off = names.filter(isOff).map((name) => SWITCHED_OFF[name]);
  if (plan.includePinyin === false) off.push("pinyin");
  if (learner.spokenToday >= SPEAKING_PER_DAY || now < learner.speakingPausedUntil) off.push("speech");
  return off;
}

/** 0 for new words, 1 for those on their way, 2 for known ones. */
function stageOf(word: WordProgress | undefined): 0 | 1 | 2 {
  if (!word || word.userWordLevel < 0) return 0;
  if (word.userWordLevel > 0) return word.userWordLevel > 1 ? 2 : 1;
  return isAccurate(word) ? 1 : 0;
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
  const off = unwanted(plan, learner, now);
  const isFitting = (kind: ExerciseType) =>
    // Finding the pinyin of a sound is a beginner's task.
    (kind !== "selectPinyinWithAudio" || learner.hskLevel === 1) &&
    !off.some((what) => involves(kind, what)) &&
    isPossible(kind);
  const { skills = [] } = plan;
  if (skills.length > 0) {
    const trains = (kind: ExerciseType) => skills.some((skill) => skill === EXERCISES[kind].skill);
    return EXERCISE_TYPES.filter((kind) => trains(kind) && isFitting(kind));
  }
  const kinds: ExerciseType[] = [];
  for (let stage: number = stageOf(word); stage >= 0 && kinds.length < ENOUGH; stage--) {
    const isNew = (kind: ExerciseType) => EXERCISES[kind].stages.includes(stage) && !kinds.includes(kind);
    kinds.push(...EXERCISE_TYPES.filter((kind) => isNew(kind) && isFitting(kind)));
  }
  return kinds;
}
