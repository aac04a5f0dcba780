import { Fragment } from "react";
import "./chinese.css";
import type { ReadLine, WordHere } from "../../rules/words/wordHere.ts";
import { levelAttribute } from "../look/LevelTheme.tsx";
import { useArrowKeys } from "../surfaces/focus.ts";
import { useChineseWriting } from "./chineseWriting.ts";
import { Gap } from "./Gap.tsx";
import { sentenceUnits, type SentenceWord } from "./sentenceUnits.ts";

interface AnnotatedSentenceProps {
  /** The sentence cut into words and punctuation, with a reading for each: syllables are parted by blanks. */
  line: ReadLine;
  translation?: string;
  showPinyin?: boolean;
  /** title 32, text 27, in-card 22 px */
  size?: "title" | "text" | "in-card";
  /** Larger or smaller than usual, beside the learner's own text size. */
  scale?: number;

  /** Where a tap leads. Without it no word reacts. */
  onWordTap?: (here: WordHere, index: number) => void;
  /** Place of the tapped word, while its sheet is open. */
  selectedIndex?: number;
  /** Words marked wherever they occur. */
  selectedWords?: ReadonlySet<string>;
  /** Place of the word that sounds now, or that a question is about: underlined. */
  focusedIndex?: number;

  /** HSK levels of words. Those from `levelThreshold` on are drawn in the colour of their level. */
  levels?: ReadonlyMap<string, number>;
  levelThreshold?: number;
  /** How well each character of the whole sentence was said, from 0 to 4; `ScoreLegend` tells what that means. */
  scores?: readonly (number | undefined)[];
}

/** A Chinese sentence with pinyin above it, in the learner's script and font. */
export function AnnotatedSentence(props: AnnotatedSentenceProps) {
  const { line, translation, showPinyin = true, size = "text", scale = 1, scores } = props;
  const { traditionalOf, lang } = useChineseWriting();
  const keys = useArrowKeys<HTMLParagraphElement>();
  const classes = `zh sentence ${size} ${showPinyin ? "" : "bare"} ${scores ? "said" : ""}`;
  return (
    <>
      <p className={classes} lang={lang} style={{ "--scale": scale }} {...(props.onWordTap && keys)}>
        {sentenceUnits(line, traditionalOf).map(({ before, word, after, gap }, index) =>
          gap ? (
            <Fragment key={index}>
              {before}
              <Gap {...gap} />
            </Fragment>
          ) : (
            <span className="unit" key={index}>
              {before && <span>{before}</span>}
              {word && <Word word={word} {...props} />}
              {after && <span>{after}</span>}
            </span>
          ),
        )}
      </p>
      {translation && <p className="translation">{translation}</p>}
    </>
  );
}

function Word({ word, ...props }: { word: SentenceWord } & AnnotatedSentenceProps) {
  const { line, onWordTap, selectedIndex, selectedWords, focusedIndex, scores, levels, levelThreshold } =
    props;
  const selected = selectedIndex === word.index || selectedWords?.has(word.word) === true;
  const { wordAt } = useChineseWriting();
  const level = levels?.get(word.word);
  const coloured = level !== undefined && levelThreshold !== undefined && level >= levelThreshold;
  const shared = {
    className: [
      "word",
      coloured && "coloured",
      selected && "selected",
      focusedIndex === word.index && "focused",
    ]
      .filter(Boolean)
      .join(" "),
    "data-level": coloured ? levelAttribute(level) : undefined,
  };
  const pieces = word.pieces.map(({ text, syllable, offset }) => (
    <ruby key={offset} data-score={scores?.[offset]}>
      {text}
      {syllable && <rt aria-hidden="true">{syllable}</rt>}
    </ruby>
  ));
  if (!word.chinese || !onWordTap) return <span {...shared}>{pieces}</span>;
  return (
    <button
      type="button"
      {...shared}
      aria-label={word.pieces.map(({ text }) => text).join("")}
      aria-pressed={selected}
      onClick={() => onWordTap(wordAt(line, word.index), word.index)}
    >
      {pieces}
    </button>
  );
}

/** A single word with its pinyin, as it is written where somebody meets it. */
export function AnnotatedWord({
  here: { word, pinyin, form },
  ...props
}: { here: WordHere } & Omit<AnnotatedSentenceProps, "line">) {
  const line = { tSimplified: [word], tPinyin: [pinyin], tTraditional: form ? [form] : undefined };
  return <AnnotatedSentence line={line} {...props} />;
}

const SCORES = ["Incorrect", "Mispronounced", "Okay", "Good", "Excellent"];

/** What the marks under the characters say; in words for those who hear it. */
export function ScoreLegend({ line, scores }: Required<Pick<AnnotatedSentenceProps, "line" | "scores">>) {
  const { writtenLine, lang } = useChineseWriting();
  const characters = Array.from(writtenLine(line).join(""));
  return (
    <>
      <p className="score-legend" aria-hidden="true">
        {SCORES.map((name, score) => (
          <span key={name} className="score" data-score={score}>
            {name}
          </span>
        )).toReversed()}
      </p>
      <ul className="unseen" aria-label="How you said it">
        {characters.map((character, index) => {
          const score = scores[index];
          return (
            score !== undefined && (
              <li key={index}>
                <span lang={lang}>{character}</span>: {SCORES[score]}
              </li>
            )
          );
        })}
      </ul>
    </>
  );
}
