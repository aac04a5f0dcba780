import { useState } from "react";
import { Icon } from "../../../controls/index.ts";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { BigCharacters, LessonTitle } from "../LessonText.tsx";
import { Listen } from "../Listen.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import type { TaughtWord } from "../taughtWord.ts";
import css from "./pages.module.css";

type Pair = readonly [TaughtWord, TaughtWord];

/** How two characters make a word. */
export function WordCombinationPage({ characters, word }: { characters: Pair; word: TaughtWord }) {
  const [isHeard, setIsHeard] = useState(false);
  const at = MOMENTS.combination;
  return (
    <>
      <LessonTitle plain at={at.text}>
        {`When some characters combine, it can become another word, such as '${word.word}' meaning '${word.meaning}'`}
      </LessonTitle>
      <CharacterPairSample characters={characters} />
      <CoursePart at={at.word}>
        <Listen spoken={word} onHeard={() => setIsHeard(true)}>
          <BigCharacters>{word.word}</BigCharacters>
          {word.meaning}
        </Listen>
      </CoursePart>
      <StepContinueButton at={at.button} isHeard={isHeard} />
    </>
  );
}

function CharacterPairSample({ characters: [first, second] }: { characters: Pair }) {
  const at = MOMENTS.combination;
  return (
    <div className={css.pair}>
      <Sample at={at.first} character={first} />
      <CoursePart at={at.plus} className={css.plus}>
        <Icon name="plus" />
      </CoursePart>
      <Sample at={at.second} character={second} />
    </div>
  );
}

const Sample = ({ at, character }: { at: number; character: TaughtWord }) => (
  <CoursePart at={at} className={css.sample}>
    <BigCharacters>{character.word}</BigCharacters>
    <span className="dim">{character.pinyin}</span>
    <span>{character.meaning}</span>
  </CoursePart>
);
