import { useEffect, useState } from "react";
import { useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { detailsHere } from "../../../rules/words/detailsHere.ts";
import { tellsSound } from "../../../rules/words/exercises.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import {
  emptyFilling,
  isChinese,
  isFull,
  judgeFilling,
  syllableIn,
  tapOption,
  type Judgement,
} from "./filling.ts";
import { fetchSounds, sayWord } from "./saying.ts";

/** What the learner fills in, from the first tap to the judgement. */
export function useFilling({ exercise, training }: ExerciseProps) {
  const { type, word, choice } = exercise;
  const learner = useLearner();
  const { traditionalOf } = useChineseWriting();
  const [filling, setFilling] = useState(() => emptyFilling(choice?.correct.length ?? 0));
  const [judgement, setJudgement] = useState<Judgement>();
  const [isChecking, setIsChecking] = useState(false);
  const canSound = isChinese(type);
  const find = (words: readonly string[]) =>
    learner
      .use(wordRepository)
      .briefDetails(words)
      .catch(() => []);
  const findHere = async (here: WordHere) => {
    const [details] = await find([here.word]);
    return details && detailsHere(details, here, traditionalOf !== undefined);
  };

  const readAs = (option: WordDetails) => syllableIn(exercise, option) ?? hereAsked(option).pinyin;
  useEffect(() => {
    // So that a tapped option sounds at once.
    if (canSound) void find(choice?.options ?? []).then((options) => fetchSounds(learner, options, readAs));
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the exercise appears
  }, []);
  const say = async (option: number) => {
    const [details] = await find([choice?.options[option] ?? ""]);
    if (details) await sayWord(learner, details, readAs(details));
  };

  return {
    filling,
    judgement,
    /** Chooses an option or takes it back. After the answer the option is only said. */
    tap(option: number) {
      if (judgement) {
        if (canSound) void say(option);
        return;
      }
      // Where the word is heard or read, the sound of a character would give it away.
      const sounds = canSound && !tellsSound(type) && learner.settings.value.audioPlayback;
      if (sounds && !filling.includes(option)) void say(option);
      setFilling(tapOption(filling, option));
    },
    clear: () => !judgement && setFilling(emptyFilling(filling.length)),
    async check() {
      setIsChecking(true);
      const judged = await judgeFilling(exercise, filling, findHere);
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
