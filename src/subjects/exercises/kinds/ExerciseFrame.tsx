import { observer } from "mobx-react-lite";
import { useEffect, useRef, type MouseEvent, type ReactNode } from "react";
import {
  AnswerMark,
  Button,
  Dock,
  RoundButton,
  Sheet,
  takeFocus,
  TourStep,
  useGuidedTour,
  useSideways,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { involves } from "../../../rules/words/exercises.ts";
import type { Verdict } from "../arrange/arranging.ts";
import type { Exercise } from "../engine/trainingSession.ts";
import { reportExercise } from "./reportExercise.ts";
import styles from "./ExerciseFrame.module.css";

interface ExerciseFrameProps {
  exercise: Exercise;
  /** What to do: "Choose the characters". Left out where a card says it. */
  task?: string;
  children: ReactNode;
  /** Everything is filled in. */
  canCheck?: boolean;
  /** Waits for a judgement. */
  busy?: boolean;
  /** Left out where each tap is judged at once: there is no "Check". */
  onCheck?: () => void;
  /** A tap on "Check" before everything is filled in: tells what is missing. */
  onEarly?: () => void;
  /** What stands at the foot in place of "Check". */
  foot?: ReactNode;
  /** A tap on the page where nothing can be chosen. */
  onTapBeside?: () => void;
  /** Undefined until the answer is judged. */
  verdict?: Verdict;
  /** In place of what the verdict is usually called. */
  title?: string | undefined;
  /** What the sheet tells about the answer. */
  feedback: ReactNode;
  /** How high the sheet rests, so that its first lines are in view. */
  sheetHeight?: number;
  onNext: () => void;
}

const TITLES: Record<Verdict, string> = {
  right: "Correct answer",
  otherRight: "Correct answer",
  wrong: "Incorrect answer",
  notJudged: "Not judged",
};

/** An exercise with its one button. Once it is answered, a sheet rises that can be drawn up to read more. */
export function ExerciseFrame(props: ExerciseFrameProps) {
  const { exercise, task, children, canCheck, busy, onCheck, onEarly, foot, onTapBeside, verdict } = props;
  useSideways();
  const sheetHeight = window.innerHeight < LOW ? LOW_REST : (props.sheetHeight ?? REST);
  const tap = ({ target }: MouseEvent) => (target as Element).closest("button") || onTapBeside?.();
  const room = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (verdict) void showRightAnswer(room.current!);
  }, [verdict]);
  return (
    <>
      <div
        ref={room}
        className={styles.exercise}
        data-answered={verdict !== undefined}
        data-foot={foot ? "high" : onCheck ? "button" : "none"}
        style={{ "--sheet": `${sheetHeight}px` }}
        role="presentation"
        onClick={tap}
      >
        <h1 ref={takeFocus} className={task ? styles.task : "unseen"}>
          {task ?? "Put the words in order"}
        </h1>
        {involves(exercise.type, "pinyin") && <WhatPinyinIs />}
        {children}
      </div>
      {verdict ? (
        <AnswerSheet key={sheetHeight} {...props} verdict={verdict} sheetHeight={sheetHeight} />
      ) : (
        (foot || onCheck) && (
          <Dock>
            {foot ?? (
              <Button
                wide
                disabled={!canCheck && !onEarly}
                resting={!canCheck}
                onEarly={onEarly}
                busy={busy}
                onClick={onCheck}
              >
                Check
              </Button>
            )}
          </Dock>
        )
      )}
    </>
  );
}

/** Low screens and large type leave little room above the sheet: the right answer comes into it. */
async function showRightAnswer(exercise: HTMLElement) {
  // Only then there is room below to scroll into.
  await Promise.allSettled(exercise.getAnimations().map(({ finished }) => finished));
  for (const answer of [".tile.wrong", ".tile.right, .solution"])
    exercise.querySelector(answer)?.scrollIntoView({ block: "nearest" });
}

/** The course about pinyin comes only after the first lessons. */
const PINYIN_COURSE = "_1";
const WhatPinyinIs = observer(function WhatPinyinIs() {
  const { settings, textProgress } = useLearner();
  if (settings.hskLevel > 1 || textProgress.records.get(PINYIN_COURSE)?.completion === 1) return null;
  return <p className="small dim">Pinyin: how a character sounds, in Latin letters</p>;
});

/** Heights of the sheet: at rest, and drawn up. */
const REST = 296;
const DRAWN_UP = 600;
/** On lower screens it only says how it went: what was answered stays in view. */
const LOW = 660;
const LOW_REST = 172;

interface AnswerSheetProps extends ExerciseFrameProps {
  verdict: Verdict;
  sheetHeight: number;
}

function AnswerSheet({ exercise, verdict, feedback, sheetHeight, onNext, ...props }: AnswerSheetProps) {
  const { title = TITLES[verdict] } = props;
  const isJudged = verdict !== "notJudged";
  const kind = verdict === "wrong" ? "wrong" : "right";
  useGuidedTour("answer", "answer");
  return (
    <Sheet
      open
      openBehind
      dismissible={false}
      onClose={() => {}}
      title={title}
      titleHidden
      answer={isJudged ? kind : undefined}
      stops={[sheetHeight, Math.min(DRAWN_UP, window.innerHeight)]}
      foot={
        <Button wide kind={isJudged ? kind : "main"} onClick={onNext}>
          Continue
        </Button>
      }
    >
      <TourStep
        tourKey="answer"
        title="More about the answer"
        description="Pull this sheet up to read all that the dictionary says"
        targetRadius={25}
      >
        <div className={styles.head}>
          {isJudged && <AnswerMark right={kind === "right"} />}
          <h2 className={isJudged ? `grow ${styles[kind]}` : "grow"}>{title}</h2>
          <RoundButton
            kind="flat"
            icon="warning-circle"
            label="Report a problem with this exercise"
            onClick={() => reportExercise(exercise)}
          />
        </div>
      </TourStep>
      {feedback}
    </Sheet>
  );
}
