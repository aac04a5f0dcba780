import { observer } from "mobx-react-lite";
import { useState } from "react";
import { DAILY_GOAL } from "../../content/studyDays.ts";
import { counted } from "../../content/wording.ts";
import { FigurePill, Sheet } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { StreakTodayCard } from "./statistics/StreakTodayCard.tsx";
import { WeekProgressChart } from "./statistics/WeekProgressChart.tsx";

const daysInARow = (streak: number) => `${counted(streak, "day")} in a row`;

/** Days in a row with enough words. A tap tells how today and the week went. */
export const StreakFigure = observer(function StreakFigure() {
  const [isOpen, setIsOpen] = useState(false);
  const { days } = useLearner();
  const { streak, rescueGoal } = days;
  const isMet = (days.week.at(-1)?.counts.studied ?? 0) >= DAILY_GOAL;
  return (
    <>
      <FigurePill
        icon="fire"
        tone={rescueGoal ? "rescue" : isMet ? "flame" : "cold"}
        value={streak}
        label={`Streak: ${daysInARow(streak)}${rescueGoal ? `, ${rescueGoal} words today save it` : ""}`}
        onClick={() => setIsOpen(true)}
      />
      <Sheet open={isOpen} onClose={() => setIsOpen(false)} title={daysInARow(streak)} titleHidden>
        <div className="stack">
          <StreakTodayCard onLeave={() => setIsOpen(false)} />
          <WeekProgressChart />
        </div>
      </Sheet>
    </>
  );
});
