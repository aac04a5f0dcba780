import { useState } from "react";
import { Button, Card, CharacterBox, Dock, takeFocus, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { WordCard, WordSound } from "../../dictionary/index.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import type { ExerciseProps } from "./exerciseProps.ts";
import { useModelSound } from "./useModelSound.ts";
import frame from "./ExerciseFrame.module.css";
import styles from "./FlashCard.module.css";
import choice from "./WordChoice.module.css";

/** In CSS: on the smallest phones all characters of a word stay in one row of the card. */
const boxSize = (characters: number) =>
  `min(max(${characters > 3 ? 68 : 110}px, ${characters > 3 ? 10 : 17}vmin), (100vw - ${62 + 10 * characters}px) / ${characters})`;

/** Look at the word, turn the card, judge yourself. A new word lies there turned: it is only shown and said. */
export function FlashCard({ exercise, training }: ExerciseProps) {
  const { word, prompt, isIntroduction = false } = exercise;
  const { writtenHere } = useChineseWriting();
  const here = hereAsked(word);
  const [isTurned, setIsTurned] = useState(isIntroduction);
  const { audioPlayback } = useLearner().settings.value;
  useModelSound(exercise, { atOnce: isIntroduction && audioPlayback });
  const characters = Array.from(writtenHere(here));
  const syllables = prompt.pinyin.split(" ");
  const judge = (isCorrect: boolean) => () => {
    training.answer(word, isCorrect, { quietly: true });
    training.next();
  };
  return (
    <>
      <div className={frame.exercise}>
        <h1 key={String(isTurned)} ref={takeFocus} className={frame.task}>
          {isIntroduction ? "New word" : isTurned ? "Did you know it?" : "Do you know this word?"}
        </h1>
        <Card className={styles.card}>
          <div className={choice.places} style={{ "--places": characters.length }}>
            {characters.map((character, index) => (
              <span key={index} className={choice.place}>
                <span className={choice.syllable}>{isTurned && syllables[index]}</span>
                <CharacterBox size={boxSize(characters.length)}>{character}</CharacterBox>
              </span>
            ))}
          </div>
          {isTurned && (
            <>
              <p className={choice.meaning}>{prompt.english}</p>
              <WordSound here={here} />
              <div className={styles.details}>
                <WordCard details={word} headless />
              </div>
            </>
          )}
        </Card>
      </div>
      <Dock>
        {isIntroduction ? (
          <Button wide onClick={training.next}>
            Continue
          </Button>
        ) : isTurned ? (
          <div className={styles.buttons}>
            <Button kind="wrong" onClick={judge(false)}>
              Difficult
            </Button>
            <Button kind="right" onClick={judge(true)}>
              Easy
            </Button>
          </div>
        ) : (
          <Button wide onClick={() => setIsTurned(true)}>
            Check answer
          </Button>
        )}
      </Dock>
    </>
  );
}
