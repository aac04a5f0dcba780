import { useMemo, useState, type ReactNode } from "react";
import { CharacterBox, Icon, RoundButton, type RoundButtonProps } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { playCue } from "../../../learner/sound/cues.ts";
import { EXERCISE_WRITING_STYLES, type ExerciseWritingStyle } from "../../../rules/records/codes.ts";
import type { CharacterStrokes } from "../../../rules/words/strokes.ts";
import { strokeDrawing, type Point } from "./drawing.ts";
import { Brush, Strokes, StrokesInOrder, type StrokeLook } from "./Strokes.tsx";
import { PAPER, useFinger } from "./useFinger.ts";
import {
  beginWriting,
  drawStroke,
  errorsInWords,
  isGood,
  isWritten,
  needsHint,
  takeHint,
  type CharacterWriting,
} from "./writing.ts";
import css from "./WritingCard.module.css";

/**
 * A character to write with the finger, stroke by stroke, with the buttons that help. It keeps no records: screens
 * do that when they hear how it went. Each character has a card of its own: `key={character}`.
 *
 *     const strokes = useStrokes("口"); // undefined while they load, null when nobody has drawn it
 *     {strokes && <WritingCard strokes={strokes} onWritten={(isGood) => isGood && setIsDone(true)} />}
 */
interface WritingCardProps {
  strokes: CharacterStrokes;
  /** Shows the character, and how it is written, until the learner begins. */
  watchFirst?: boolean;
  /** Each time that the last stroke is drawn. Good: at most three mistakes and hints in ten strokes. */
  onWritten?: (isGood: boolean) => void;
  /** The character was shown, or begun again after a mistake: it is no longer written from memory. */
  onHelped?: () => void;
  /** What the paper shows at first; otherwise as the learner's settings say. */
  style?: ExerciseWritingStyle;
  onStyle?: (style: ExerciseWritingStyle) => void;
  /** The result no longer counts, so that even a good one isn't praised as "Correct". */
  forPractice?: boolean;
  /** After a result that isn't good: "Tap to try again". */
  invitesAgain?: boolean;
  /** Adds a button that reports a problem. */
  onReport?: () => void;
}

const STYLES: Record<ExerciseWritingStyle, string> = { you: "You", overlay: "Overlay", base: "Base" };

export function WritingCard({
  strokes,
  watchFirst = false,
  onWritten,
  onHelped,
  forPractice = false,
  invitesAgain,
  onReport,
  ...props
}: WritingCardProps) {
  const { settings } = useLearner();
  const drawing = useMemo(() => strokeDrawing(strokes), [strokes]);
  const [writing, setWriting] = useState(() => beginWriting(drawing.medians));
  const [style, setStyle] = useState(props.style ?? settings.value.exerciseWritingStyle);
  /** How often the stroke was shown that comes next. */
  const [hints, setHints] = useState(0);
  /** Undefined: the learner writes. Otherwise how often the stroke order was played since the character is shown. */
  const [timesPlayed, setTimesPlayed] = useState(watchFirst ? 0 : undefined);
  const [wasPraised, setWasPraised] = useState(false);
  const isDone = isWritten(writing);
  const isShown = timesPlayed !== undefined;
  const canDraw = !isDone && !isShown;

  const draw = (drawn: readonly Point[]) => {
    const after = drawStroke(writing, drawn);
    if (!canDraw || after === writing) return;
    setWriting(after);
    if (after.written.length > writing.written.length) setHints(0);
    else if (needsHint(after)) setHints(hints + 1);
    if (!isWritten(after)) return;
    const good = isGood(after);
    if (good && !wasPraised && settings.value.soundEffects) playCue("right");
    setWasPraised(wasPraised || good);
    onWritten?.(good);
  };
  const changeStyle = () => {
    // Once all is written, this leads from the stroke order back to one's own strokes.
    if (isDone) setTimesPlayed(undefined);
    const next = EXERCISE_WRITING_STYLES.indexOf(style) + 1;
    const chosen = EXERCISE_WRITING_STYLES[next % EXERCISE_WRITING_STYLES.length]!;
    setStyle(chosen);
    props.onStyle?.(chosen);
  };
  const hint = () => {
    setWriting(takeHint(writing));
    setHints(hints + 1);
  };
  const show = () => {
    if (canDraw) onHelped?.();
    setTimesPlayed(canDraw ? 0 : (timesPlayed ?? 0) + 1);
  };
  const beginAgain = () => {
    const isSpoiled = !canDraw || writing.mistakes.some((count) => count > 0);
    const begun = beginWriting(writing.medians);
    // Anyone who only drew right strokes keeps the chance to pass, and the hints.
    setWriting(isSpoiled ? begun : { ...begun, hinted: writing.hinted });
    setHints(0);
    setTimesPlayed(undefined);
    if (isSpoiled) onHelped?.();
  };

  const { path, handlers } = useFinger(draw);
  const showsOwn = style !== "base" && !isShown;
  const lookOf = (stroke: number): StrokeLook => {
    if (timesPlayed === 0) return "done";
    if (style === "overlay") return "faint";
    return style === "base" && stroke < writing.written.length ? "done" : "hidden";
  };
  return (
    <div className={css.card}>
      <div className={css.paper}>
        <CharacterBox size="var(--paper)">
          <svg viewBox={PAPER} role="img" aria-label="Paper to write on" {...handlers}>
            {timesPlayed ? (
              <StrokesInOrder key={timesPlayed} drawing={drawing} />
            ) : (
              <Strokes drawing={drawing} lookOf={lookOf} />
            )}
            {hints > 0 && canDraw && (
              <g key={hints} className={css.hint}>
                <Brush drawing={drawing} stroke={writing.written.length} speed={3} />
              </g>
            )}
            {showsOwn &&
              writing.written.map((drawn, stroke) => (
                <polyline key={stroke} className={css.ink} points={drawn.join(" ")} />
              ))}
            <path ref={path} className={css.ink} />
          </svg>
        </CharacterBox>
        {isDone && (
          <p
            className={`${css.result} ${isGood(writing) && css[forPractice ? "practised" : "good"]}`}
            role="status"
          >
            {forPractice && isGood(writing) ? "Good practice" : errorsInWords(writing) || "Correct"}
          </p>
        )}
      </div>
      <p className={css.note}>{canDraw && positionInWords(writing)}</p>
      <div className={css.controls}>
        {!(watchFirst && isShown && !isDone) && (
          <Control
            icon="paint-brush"
            text={STYLES[style]}
            label={`${STYLES[style]}: change the style`}
            disabled={isShown && !isDone}
            onClick={changeStyle}
          />
        )}
        <Control icon="lightbulb" text="Hint" label="Hint" disabled={!canDraw} onClick={hint} />
        {canDraw ? (
          <Control icon="eye" text="Show" label="Show the character" onClick={show} />
        ) : (
          <Control icon="play" text="Play" label="Play the stroke order" onClick={show} />
        )}
        <Control
          icon="arrow-counter-clockwise"
          text="Again"
          label="Again from the first stroke"
          onClick={beginAgain}
        >
          {invitesAgain && (
            <span
              className={isDone && !isGood(writing) ? `${css.invitation} ${css.on}` : css.invitation}
              aria-hidden="true"
            >
              Tap to try again
              <Icon name="arrow-down" size="small" />
            </span>
          )}
        </Control>
        {onReport && (
          <Control icon="warning-circle" text="Report" label="Report a problem" onClick={onReport} />
        )}
      </div>
    </div>
  );
}

/** "Stroke 5 of 6 · 1 hint" */
const positionInWords = (writing: CharacterWriting) =>
  [`Stroke ${writing.written.length + 1} of ${writing.medians.length}`, errorsInWords(writing)]
    .filter(Boolean)
    .join(" · ");

/** Who taps the word means the button, too. */
const Control = ({
  text,
  children,
  ...button
}: RoundButtonProps & { text: string; children?: ReactNode }) => (
  <label className={css.control}>
    {children}
    <RoundButton {...button} />
    <span aria-hidden="true">{text}</span>
  </label>
);
