import { observer } from "mobx-react-lite";
import { Fragment, useState, type ReactNode } from "react";
import { AnswerMark, Icon, LevelTheme, Sheet, WordLevelBadge } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { capitalised } from "../../../rules/wording.ts";
import type { WordProgress } from "../../../rules/words/wordProgress.ts";
import { SHOWN_LEVELS, shownLevel } from "../../../rules/words/wordSchedule.ts";
import { useWordText } from "../words/useWordText.ts";
import { levelsAhead, progressText, relativeDayText, requirements } from "./explanation.ts";
import css from "./levels.module.css";

interface WordProgressRowProps {
  progress: WordProgress;
  /** HSK level of the word, which colours the explanation. */
  hskLevel: number;
  /** As it is written where it stands: 隻, though 只 alone stays as it is. */
  traditional?: string;
}

/** Where a word stands and when it comes back, on request beside all levels. A tap explains it. */
export const WordProgressRow = ({ showAll, ...props }: WordProgressRowProps & { showAll?: boolean }) => (
  <Explained {...props}>
    <Badges progress={props.progress} showAll={showAll} />
  </Explained>
);

const Explained = observer(function Explained({
  progress,
  hskLevel,
  traditional,
  children,
}: WordProgressRowProps & { children: ReactNode }) {
  const [open, setOpen] = useState(false);
  const name = useWordText()(progress.simplified, traditional);
  return (
    <>
      <button
        type="button"
        className={css.row}
        aria-label={`Explain word level ${shownLevel(progress) + 1} of ${name}`}
        onClick={() => setOpen(true)}
      >
        {children}
      </button>
      <LevelTheme level={hskLevel}>
        <Sheet open={open} onClose={() => setOpen(false)} title={`Progress on ${name}`}>
          <LevelExplanation progress={progress} name={name} />
        </Sheet>
      </LevelTheme>
    </>
  );
});

/** A word that has just risen: its level before and now. A tap explains it. */
export function LevelChangeBadges({
  showPrevious,
  ...props
}: WordProgressRowProps & { showPrevious?: boolean }) {
  const { userWordLevel } = props.progress;
  return (
    <Explained {...props}>
      <span className="line">
        {showPrevious && (
          <>
            <WordLevelBadge wordLevel={userWordLevel - 1} size="small" showNumber={false} />
            <Icon name="arrow-right" size="small" />
          </>
        )}
        <WordLevelBadge wordLevel={userWordLevel} size="small" showNumber={false} />
      </span>
    </Explained>
  );
}

/** Anyone who said that they know a word has skipped its first levels. */
const isReached = ({ userWordLevel, wordKnown }: WordProgress, level: number) =>
  userWordLevel >= level && !(wordKnown && level < 2);

const Badges = observer(function Badges({
  progress,
  showAll = false,
}: {
  progress: WordProgress;
  showAll?: boolean | undefined;
}) {
  const next = relativeDayText(progress.nextTraining, useLearner().clock.now);
  const ahead = levelsAhead(progress);
  const levels = showAll ? SHOWN_LEVELS : ahead;
  return (
    <span className={`line ${showAll ? css.all : ""}`}>
      {levels.map((level, index) => (
        <Fragment key={level}>
          {index > 0 && <Icon name="arrow-right" size="small" />}
          <WordLevelBadge
            wordLevel={level}
            isNext={!isReached(progress, level)}
            // Five of them and their arrows share the width of a small phone.
            size={showAll ? "small" : "big"}
          />
          {/* The date belongs to the level that comes next. */}
          {level === ahead.at(-1) && (
            <span className={`tiny ${css.again}`}>
              <Icon name="repeat" size="small" label="Again" />
              {capitalised(next)}
            </span>
          )}
        </Fragment>
      ))}
    </span>
  );
});

const LevelExplanation = observer(function LevelExplanation({
  progress,
  name,
}: {
  progress: WordProgress;
  name: string;
}) {
  const { now } = useLearner().clock;
  const needed = requirements(progress, now);
  return (
    <div className="stack">
      <Badges progress={progress} />
      <p className={css.text}>{progressText(progress, name, now)}</p>
      {needed.length > 0 && <h3 className="strong">Word upgrade requirements</h3>}
      {needed.map(({ text, met }) => (
        <p key={text} className={css.requirement}>
          {met ? <AnswerMark right /> : <span className={css.open} role="img" aria-label="Not yet" />}
          {text}
        </p>
      ))}
    </div>
  );
});
