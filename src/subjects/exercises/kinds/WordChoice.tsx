import { useEffect, useState } from "react";
import { Button, ChoiceGrid, SoundButton, tellUnheard } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { SoundEnding } from "../../../learner/sound/soundPlayer.ts";
import { wordSounds } from "../../../learner/sound/wordSounds.ts";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import { EXERCISES, involves, tellsSound } from "../../../rules/words/exercises.ts";
import { optionKind } from "../engine/answerOptions.ts";
import { Answered } from "./AnsweredWord.tsx";
import { Blanks } from "./Blanks.tsx";
import { ExerciseFrame } from "./ExerciseFrame.tsx";
import type { ExerciseProps } from "./exerciseProps.ts";
import { useFilling } from "./useFilling.ts";
import { useShownOptions } from "./useShownOptions.ts";
import frame from "./ExerciseFrame.module.css";
import styles from "./WordChoice.module.css";

const TASKS = {
  characters: "Choose the characters",
  pinyin: "Choose the pinyin",
  english: "Choose the meaning",
};

const isHeard = (type: ExerciseType) => involves(type, "sound");
/** The sound would give nothing away here. */
const mayBeHeard = (type: ExerciseType) => tellsSound(type) || optionKind(type) === "english";

/** A word to put together from tiles: from its sound, pinyin, characters or meaning. */
export function WordChoice(props: ExerciseProps) {
  const { exercise, training } = props;
  const { type, word, prompt } = exercise;
  const kind = optionKind(type)!;
  const options = useShownOptions(exercise);
  const { filling, judgement, tap, check, correct, canCheck, isChecking } = useFilling(props);
  const { canSkip, play } = useAskedSound(exercise);
  return (
    <ExerciseFrame
      exercise={exercise}
      task={isHeard(type) ? `${TASKS[kind]} of what you hear` : TASKS[kind]}
      canCheck={canCheck}
      busy={isChecking}
      onCheck={() => void check()}
      verdict={judgement && (judgement.isCorrect ? "right" : "wrong")}
      onNext={training.next}
      feedback={<Answered word={word} english={prompt.english} alternative={judgement?.alternative} />}
    >
      <div className={frame.asked}>
        {EXERCISES[type].shows === "english" && <p className={styles.meaning}>{prompt.english}</p>}
        {isHeard(type) && !judgement && <SoundButton kind="huge" play={play} />}
        {canSkip && !judgement && (
          <Button kind="plain" resting={isChecking} onClick={training.next}>
            Skip
          </Button>
        )}
        <Blanks
          exercise={exercise}
          chosen={filling.map((option) => options[option ?? -1])}
          judgement={judgement}
          onListen={judgement || mayBeHeard(type) ? play : undefined}
        />
      </div>
      <div className={styles.options}>
        <ChoiceGrid
          kind={kind}
          options={options}
          columns={kind === "english" ? 2 : 3}
          selected={filling.filter((option) => option !== undefined)}
          correct={correct}
          full={filling.length > 1 && canCheck}
          locked={isChecking}
          onTap={tap}
        />
      </div>
    </ExerciseFrame>
  );
}

/** Says the word as the exercise begins, where that is part of it. Without any sound the learner may skip. */
function useAskedSound({ type, word, prompt }: ExerciseProps["exercise"]) {
  const learner = useLearner();
  const [canSkip, setCanSkip] = useState(false);
  const say = () => learner.use(wordSounds).play(word.word, prompt.pinyin);
  const noteMissing = (ending: SoundEnding) => setCanSkip(ending === "missing" && isHeard(type));
  const begins = isHeard(type) || (mayBeHeard(type) && learner.settings.value.audioPlayback);
  useEffect(() => {
    if (begins) void say().then(noteMissing);
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the exercise appears
  }, []);
  return {
    canSkip,
    async play() {
      const ending = await say();
      noteMissing(ending);
      if (ending === "missing") tellUnheard();
    },
  };
}
