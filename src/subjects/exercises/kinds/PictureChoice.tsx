import { ChoiceGrid } from "../../../controls/index.ts";
import { Answered } from "./AnsweredWord.tsx";
import { ExerciseFrame } from "./ExerciseFrame.tsx";
import type { ExerciseProps } from "./exerciseProps.ts";
import { useFilling } from "./useFilling.ts";
import { useShownOptions } from "./useShownOptions.ts";
import frame from "./ExerciseFrame.module.css";
import styles from "./PictureChoice.module.css";
import choice from "./WordChoice.module.css";

/** A picture and its meaning: which word is it? */
export function PictureChoice(props: ExerciseProps) {
  const { exercise, training } = props;
  const { word, prompt } = exercise;
  const options = useShownOptions(exercise);
  const { filling, judgement, tap, clear, check, correct, canCheck, isChecking } = useFilling(props);
  return (
    <ExerciseFrame
      exercise={exercise}
      task="Choose the word"
      canCheck={canCheck}
      busy={isChecking}
      onCheck={() => void check()}
      onTapBeside={clear}
      verdict={judgement && (judgement.isCorrect ? "right" : "wrong")}
      onNext={training.next}
      feedback={<Answered word={word} english={prompt.english} alternative={judgement?.alternative} />}
    >
      <div className={`${frame.asked} ${styles.asked}`}>
        {word.icon && (
          <img
            className={styles.picture}
            src={`data:image/svg+xml,${encodeURIComponent(word.icon.svg)}`}
            alt=""
          />
        )}
        <p className={choice.meaning}>{prompt.english}</p>
        <p className={styles.pinyin}>{judgement && prompt.pinyin}</p>
      </div>
      <div className={choice.options}>
        <ChoiceGrid
          kind="characters"
          options={options}
          columns={2}
          selected={filling.filter((option) => option !== undefined)}
          correct={correct}
          locked={isChecking}
          onTap={tap}
        />
      </div>
    </ExerciseFrame>
  );
}
