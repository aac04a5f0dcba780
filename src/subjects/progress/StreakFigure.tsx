import { observer } from "mobx-react-lite";
import { useState } from "react";
import { FigurePill, Sheet } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { counted } from "../../rules/wording.ts";
import { StreakTodayCard } from "./statistics/StreakTodayCard.tsx";
import { WeekProgressChart } from "./statistics/WeekProgressChart.tsx";
import { WaitingForCards } from "./WaitingForCards.tsx";

/** Days in a row with enough words. A tap tells how today and the week went. */
export const StreakFigure = observer(function StreakFigure() {
  const [isOpen, setIsOpen] = useState(false);
  const { days } = useLearner();
  const { streak, rescueGoal, goal, week } = days;
  const daysInARow = streak === undefined ? "" : `${counted(streak, "day")} in a row`;
  return (
    <>
      <FigurePill
        icon="fire"
        tone={rescueGoal ? "rescue" : goal?.isMet ? "flame" : "cold"}
        value={streak}
        label={`Streak: ${daysInARow}${rescueGoal ? `, ${rescueGoal} words today save it` : ""}`}
        onClick={() => setIsOpen(true)}
      />
      <Sheet open={isOpen} onClose={() => setIsOpen(false)} title={daysInARow || "Streak"} titleHidden>
        {week ? (
          <div className="stack">
            <StreakTodayCard onLeave={() => setIsOpen(false)} />
            <WeekProgressChart />
          </div>
        ) : (
          <WaitingForCards />
        )}
      </Sheet>
    </>
  );
});
