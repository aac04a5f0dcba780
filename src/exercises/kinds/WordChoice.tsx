/*
 * Lets the learner fill the places of a word with options from a grid, for six types of exercise
 * that differ in what is given and what is asked. useFilling holds the chosen options and the
 * judgement, useWordSound plays the word at the start and decides about skipping, and Places draws
 * the boxes from both the word and the filling. A tap changes the filling, a full filling can be
 * checked, and the judgement then reveals the answer and colours boxes and options. The type of
 * the exercise steers what is shown and heard at each step.
 */
import { useEffect, useState } from "react";
import type { ExerciseType } from "../../content/codes.ts";
import { Button, CharacterBox, ChoiceGrid, SoundButton, useChineseWriting } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import type { Ending } from "../../data/sound/soundPlayer.ts";
import { wordSounds } from "../../data/sound/wordSounds.ts";
import { optionKind } from "../engine/answer-options.ts";
import { Answered } from "./AnsweredWord.tsx";
import { ExerciseFrame } from "./ExerciseFrame.tsx";
import type { ExerciseProps } from "./exerciseProps.ts";
import { nextPlace, type Judgement } from "./filling.ts";
import { useFilling } from "./useFilling.ts";
import styles from "./WordChoice.module.css";

/**
 * A type without an entry gets an empty task line.
 */
const TASKS: Partial<Record<ExerciseType, string>> = {
  selectPinyinWithAudio: "Choose the pinyin of what you hear",
  selectCharWithPinyin: "Choose the characters",
  selectPinyinWithChar: "Choose the pinyin",
  selectEnglishWithChar: "Choose the meaning",
  selectCharWithEnglish: "Choose the characters",
  selectCharWithAudio: "Choose the characters of what you hear",
};

/**
 * In these types the sound is the question itself, so it plays whatever the settings say, and the
 * learner may skip when it is missing.
 */
const isHeard = (type: ExerciseType) => type === "selectPinyinWithAudio" || type === "selectCharWithAudio";
/** The sound would give nothing away here. */
const mayBeHeard = (type: ExerciseType) =>
  isHeard(type) || type === "selectCharWithPinyin" || type === "selectEnglishWithChar";

/** A word to put together from tiles: from its sound, pinyin, characters or meaning. */
export function WordChoice(props: ExerciseProps) {
  const { exercise, training } = props;
  const { type, word, prompt } = exercise;
  // The assertion is a precondition: this screen is meant for types to which optionKind gives a
  // kind, because grid and places choose their layout by it.
  const kind = optionKind(type)!;
  // The filling holds indexes into this list, not texts. An open place is undefined and is looked
  // up as options[-1], which gives undefined again.
  const options = exercise.choice?.options ?? [];
  // While isChecking is true the grid is locked, so the filling can't change under a judgement
  // that is still being worked out.
  const { filling, judgement, tap, say, check, correct, canCheck, isChecking } = useFilling(props);
  const { canSkip, play } = useWordSound(exercise);
  return (
    <ExerciseFrame
      exercise={exercise}
      task={TASKS[type] ?? ""}
      canCheck={canCheck}
      busy={isChecking}
      onCheck={() => void check()}
      verdict={judgement && (judgement.isCorrect ? "right" : "wrong")}
      onNext={training.next}
      feedback={<Answered word={word} prompt={prompt} alternative={judgement?.alternative} />}
    >
      {type === "selectCharWithEnglish" && <p className={styles.meaning}>{prompt.english}</p>}
      {isHeard(type) && <SoundButton kind="floating" play={play} />}
      {canSkip && !judgement && (
        <Button kind="plain" onClick={training.next}>
          Skip
        </Button>
      )}
      <Places
        exercise={exercise}
        chosen={filling.map((option) => options[option ?? -1])}
        judgement={judgement}
      />
      <div className={styles.options}>
        <ChoiceGrid
          kind={kind}
          options={options}
          columns={kind === "english" ? 2 : 3}
          selected={filling.filter((option) => option !== undefined)}
          correct={correct}
          full={filling.length > 1 && canCheck}
          locked={isChecking}
          onTap={(option) => {
            // Elsewhere the sound of a character would give the answer away.
            if (type === "selectCharWithEnglish" && !filling.includes(option)) void say(option);
            // The check for sound above reads the filling from before this tap, so an option is
            // spoken when it is put in and stays silent when it is tapped again.
            tap(option);
          }}
        />
      </div>
    </ExerciseFrame>
  );
}

/** Says the word as the exercise begins, where that is part of it. Without any sound the learner may skip. */
function useWordSound({ type, word, prompt }: ExerciseProps["exercise"]) {
  // Two rules meet here: whether the word is spoken unasked, and whether its absence excuses the
  // learner. Both depend on the type, so the hook takes the whole exercise.
  const learner = useLearner();
  const [canSkip, setCanSkip] = useState(false);
  const say = () => learner.use(wordSounds).play(word.word, prompt.pinyin);
  // Runs after each attempt, so a replay that works takes the skip button away again. Where the
  // word can also be read, a missing sound is no reason to skip.
  const noteMissing = (ending: Ending) => setCanSkip(ending === "missing" && isHeard(type));
  // Types that only allow the sound follow the learner's setting. For selectPinyinWithChar and
  // selectCharWithEnglish it doesn't play at the start, as it would help with the answer.
  const begins = isHeard(type) || (mayBeHeard(type) && learner.settings.value.audioPlayback);
  // With no dependencies this runs for the first exercise only; a later one is spoken only if the
  // component is mounted anew.
  useEffect(() => {
    if (begins) void say().then(noteMissing);
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the exercise appears
  }, []);
  return { canSkip, play: () => say().then(noteMissing) };
}

/** Screens on which the word and all options are in view only when the boxes are smaller. */
const LOW = 700;

/**
 * The entries of chosen are option texts in the order of the places, undefined where nothing is
 * filled in yet.
 */
interface PlacesProps {
  exercise: ExerciseProps["exercise"];
  chosen: readonly (string | undefined)[];
  judgement: Judgement | undefined;
}

/** The word, a box for each character with its syllable above: given, to fill in, or hidden until the answer. */
function Places({ exercise: { type, word, prompt }, chosen, judgement }: PlacesProps) {
  const { toPreferredScript } = useChineseWriting();
  const kind = optionKind(type);
  // When the learner built another word that is also accepted, the boxes show that word and its
  // pinyin instead of the one asked for.
  const shown = judgement?.alternative ?? word;
  const characters = Array.from(toPreferredScript(shown.word));
  // Syllables are matched to characters by position, so the pinyin needs one space between
  // syllables and one syllable for each character.
  const syllables = (judgement?.alternative?.primary.pinyin ?? prompt.pinyin).split(" ");
  // Four characters on a low screen get 78 * 0.8 = 62.4, three on a taller one 100. The height is
  // read while rendering, so a resize alone changes nothing.
  const size = (characters.length > 3 ? 78 : 100) * (window.innerHeight < LOW ? 0.8 : 1);
  // Turns texts into place numbers and keeps the gaps: a first place filled and a second one open
  // become [0, undefined]. After the judgement -1 matches no place.
  const current = judgement ? -1 : nextPlace(chosen.map((text, place) => text && place) as number[]);
  const stateOf = (place: number) => {
    if (!judgement) return place === current ? "now" : "rest";
    // A meaning is one choice for the whole word, so all boxes take the result of place 0;
    // otherwise each place has its own.
    return judgement.places[kind === "english" ? 0 : place] ? "right" : "wrong";
  };
  // Before the judgement only what the exercise gives may appear; afterwards both syllables and
  // characters do.
  const showsSyllable = judgement !== undefined || type === "selectCharWithPinyin";
  const showsCharacter =
    judgement !== undefined || type === "selectPinyinWithChar" || type === "selectEnglishWithChar";
  return (
    <>
      <div className={styles.places}>
        {characters.map((character, place) => {
          const state = stateOf(place);
          const filled = chosen[place];
          // While open, the syllable line shows what the learner filled in. Once judged it shows
          // the right syllable instead, and only the colour tells whether the learner's own was
          // right.
          const isOpen = kind === "pinyin" && !judgement;
          return (
            <span key={place} className={styles.place}>
              <span
                className={[
                  styles.syllable,
                  isOpen && styles.open,
                  isOpen && filled && styles.filled,
                  isOpen && state === "now" && styles.now,
                  kind === "pinyin" && judgement && styles[state],
                ]
                  .filter(Boolean)
                  .join(" ")}
              >
                {isOpen ? filled : showsSyllable && syllables[place]}
              </span>
              <CharacterBox size={size} state={kind === "characters" || judgement ? state : "rest"}>
                {showsCharacter ? character : kind === "characters" && filled && toPreferredScript(filled)}
              </CharacterBox>
            </span>
          );
        })}
      </div>
    </>
  );
}
