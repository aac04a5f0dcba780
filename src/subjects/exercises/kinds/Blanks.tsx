import { CharacterBox, useChineseWriting, useSideways } from "../../../controls/index.ts";
import { EXERCISES } from "../../../rules/words/exercises.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import { optionKind } from "../engine/answerOptions.ts";
import type { Exercise } from "../engine/trainingSession.ts";
import type { Judgement } from "./filling.ts";
import styles from "./WordChoice.module.css";

/** Held sideways: the head of the page, the pinyin, and the sheet with the answer below the boxes. */
const BESIDE_BOXES = 268;

/** On low screens the word and all options are in view only when the boxes are smaller; elsewhere they grow. */
function sizeOfBoxes(count: number) {
  const { innerWidth, innerHeight } = window;
  const size = count > 3 ? 78 : 100;
  if (innerHeight < 660) return Math.min(0.7 * size, innerHeight - BESIDE_BOXES);
  if (innerHeight < 700) return 0.8 * size;
  // Phones have room in height, and for two beside each other.
  if (innerHeight > 820 && innerWidth < 500) return count > 2 ? size : 125;
  return innerHeight > 900 ? size * Math.max(1, Math.min(innerWidth, 550) / 400) : size;
}

interface BlanksProps {
  exercise: Exercise;
  /** For each place the option that lies there. */
  chosen: readonly (string | undefined)[];
  judgement: Judgement | undefined;
  /** A tap on the word says it. */
  onListen: (() => Promise<void>) | undefined;
}

type BlankState = "rest" | "now" | "right" | "wrong";

/** The word, a box for each character with its syllable above: given, to fill in, or hidden until the answer. */
export function Blanks({ exercise, chosen, judgement, onListen }: BlanksProps) {
  const { type, word } = exercise;
  const { writtenHere } = useChineseWriting();
  const kind = optionKind(type);
  const { alternative } = judgement ?? {};
  const here = hereAsked(alternative ?? word);
  const characters = Array.from(writtenHere(here));
  const syllables = here.pinyin.split(" ");
  useSideways();
  const size = sizeOfBoxes(characters.length);
  // On narrow phones and in large type all boxes still stand beside each other.
  const widest = `(100vw - ${22 + 10 * characters.length}px) / ${characters.length}`;
  const { shows } = EXERCISES[type];
  const showsSyllables = judgement !== undefined || shows === "pinyin";
  const showsWord = judgement !== undefined || shows === "characters";

  const stateOf = (index: number): BlankState => {
    if (judgement) return judgement.blanks[kind === "english" ? 0 : index] ? "right" : "wrong";
    return kind !== "english" && index === chosen.indexOf(undefined) ? "now" : "rest";
  };
  const blanks = characters.map((character, index) => {
    const state = stateOf(index);
    const filled = chosen[index];
    return (
      <span key={index} className={styles.place}>
        {kind === "pinyin" && !judgement ? (
          <span
            className={`${styles.syllable} ${styles.open} ${filled ? styles.filled : (styles[state] ?? "")}`}
          >
            {filled}
          </span>
        ) : (
          <span className={`${styles.syllable} ${kind === "pinyin" ? (styles[state] ?? "") : ""}`}>
            {showsSyllables && syllables[index]}
          </span>
        )}
        <CharacterBox
          size={`min(${size}px, ${widest})`}
          state={kind === "pinyin" && !judgement ? "rest" : state}
        >
          {showsWord ? character : kind === "characters" && filled}
        </CharacterBox>
      </span>
    );
  });
  const row = { className: styles.places, style: { "--places": characters.length } };
  if (!onListen) return <div {...row}>{blanks}</div>;
  return (
    <button
      type="button"
      {...row}
      aria-label={`Listen to ${showsWord ? characters.join("") : "the word"}`}
      onClick={() => void onListen()}
    >
      {blanks}
    </button>
  );
}
