/*
 * Keeps the chosen options, the judgement and the busy state of one exercise, and hands the screen
 * the actions that change them. Taps replace the filling until check judges it, reports the result
 * to the training and stores the judgement, from which the options to mark as correct follow. If
 * another word was accepted, the learner's own options count as correct too.
 */
import { useState } from "react";
import { useLearner } from "../../data/learner.ts";
import { wordSounds } from "../../data/sound/wordSounds.ts";
import { wordRepository } from "../../data/words/wordRepository.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import { emptyFilling, isFull, judgeFilling, tapOption, type Judgement } from "./filling.ts";

/** What the learner fills in, from the first tap to the judgement. */
export function useFilling({ exercise, training }: ExerciseProps) {
  const { word, choice } = exercise;
  const learner = useLearner();
  // One open place for each correct option. The initial value is used once, so a new exercise
  // needs a new mount.
  const [filling, setFilling] = useState(() => emptyFilling(choice?.correct.length ?? 0));
  const [judgement, setJudgement] = useState<Judgement>();
  const [isChecking, setIsChecking] = useState(false);
  // A failed lookup counts as a word not found, so neither speaking nor judging breaks off because
  // of it.
  const find = async (asked: string) => {
    const [found] = await learner
      .use(wordRepository)
      .briefDetails([asked])
      .catch(() => []);
    return found;
  };

  return {
    filling,
    judgement,
    tap: (option: number) => setFilling(tapOption(filling, option)),
    /** Says an option, if the learner likes sound in exercises. */
    async say(option: number) {
      const text = choice?.options[option] ?? "";
      // With sound switched off the word isn't even looked up.
      const pinyin = learner.settings.value.audioPlayback && (await find(text))?.primary.pinyin;
      if (pinyin) await learner.use(wordSounds).play(text, pinyin);
    },
    async check() {
      setIsChecking(true);
      const judged = await judgeFilling(exercise, filling, find);
      training.answer(word, judged.isCorrect);
      setJudgement(judged);
      setIsChecking(false);
    },
    /** The places of right options, once they may be shown. */
    correct:
      judgement &&
      new Set([...(choice?.correct ?? []), ...(judgement.alternative ? filling : [])].map(Number)),
    canCheck: isFull(filling),
    isChecking,
  };
}
