/*
 * Shows the streak as a pill and, after a tap, a sheet with the numbers of today and the flames of
 * the week. The pill, `Today` and `Week` each read `days` from the learner as observers, so
 * nothing is handed down between them and each redraws when the observable values it read change.
 * Whether the sheet is open is the only state kept here.
 */
import { observer } from "mobx-react-lite";
import { useState, type ReactNode } from "react";
import { startOfDay } from "../content/calendar.ts";
import { DAILY_GOAL, type Flame } from "../content/studyDays.ts";
import { Bar, FigurePill, Icon, Sheet } from "../controls/index.ts";
import { useLearner } from "../data/learner.ts";
import styles from "./StreakFigure.module.css";

const daysInARow = (streak: number) => `${streak} day${streak === 1 ? "" : "s"} in a row`;

/** Days in a row with enough words. A tap tells how today and the week went. */
export const StreakFigure = observer(function StreakFigure() {
  const [isOpen, setIsOpen] = useState(false);
  const { days } = useLearner();
  const { streak, rescueGoal } = days;
  // The last entry of `week` is taken as today, and an empty week counts as 0 words. A rescue goal
  // still outranks a met daily goal in the tone of the pill.
  const isMet = (days.week.at(-1)?.counts.studied ?? 0) >= DAILY_GOAL;
  return (
    <>
      <FigurePill
        icon="fire"
        tone={rescueGoal ? "rescue" : isMet ? "flame" : "cold"}
        value={streak}
        label={`Streak: ${daysInARow(streak)}`}
        onClick={() => setIsOpen(true)}
      />
      <Sheet open={isOpen} onClose={() => setIsOpen(false)} title={daysInARow(streak)}>
        <Today />
        <Week />
      </Sheet>
    </>
  );
});

/**
 * The browser does the folding. The `open` prop never changes, so a later render does not reopen a
 * panel that the learner has closed.
 */
const Panel = ({ title, children }: { title: string; children: ReactNode }) => (
  <details className={styles.panel} open>
    <summary>
      {title}
      <Icon name="caret-down" size="small" />
    </summary>
    {children}
  </details>
);

const Today = observer(function Today() {
  const { words, week, rescueGoal } = useLearner().days;
  const studied = week.at(-1)?.counts.studied ?? 0;
  // A rescue goal takes the place of the daily one in the text, the bar and the figure alike. With
  // a goal of 20 and 12 words studied, the text says 8 and the bar gets 0.6.
  const goal = rescueGoal ?? DAILY_GOAL;
  const figures = [
    ["Practised", words.studied.length],
    ["New", words.fresh.length],
    ["Level up", words.leveled.length],
  ] as const;
  return (
    <Panel title="Today progress">
      <p className="small dim">
        {studied >= goal
          ? "Today’s goal is met."
          : rescueGoal
            ? `${goal} words today save your streak: ${goal - studied} to go.`
            : `${goal - studied} more words keep your streak.`}
      </p>
      <div className="line">
        <Bar done={studied / goal} label="Today’s goal" />
        <span className="small">
          {studied} / {goal}
        </span>
      </div>
      <div className={styles.figures}>
        {figures.map(([name, count]) => (
          <span key={name} className="small dim">
            <b>{count}</b>
            {name}
          </span>
        ))}
      </div>
    </Panel>
  );
});

/**
 * The type demands a label for each flame. The same keys also pick the class of the icon in
 * `Week`, so a new flame needs a style as well.
 */
const FLAME_LABELS: Record<Flame, string> = {
  none: "nothing practised",
  grey: "goal missed",
  blue: "made good later",
  red: "goal met",
};

const Week = observer(function Week() {
  const { week, today } = useLearner().days;
  // No time zone is given, so the weekday is the one that the device's own zone has at the moment
  // `startOfDay` answers with.
  const weekday = new Intl.DateTimeFormat("en", { weekday: "short" });
  return (
    <Panel title="Week progress">
      <div className={styles.week}>
        {week.map(({ day, counts, flame }) => (
          <span key={day} className={styles.day} aria-current={day === today ? "date" : undefined}>
            {weekday.format(startOfDay(day))}
            <Icon name="fire" filled className={styles[flame]} label={FLAME_LABELS[flame]} />
            {counts.studied}
          </span>
        ))}
      </div>
    </Panel>
  );
});
