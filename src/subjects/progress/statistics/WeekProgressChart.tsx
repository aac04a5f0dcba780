import { observer } from "mobx-react-lite";
import { Bone, Card, Icon } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { weekdayText } from "../../../rules/calendar.ts";
import type { Flame } from "../../../rules/study/streak.ts";
import { counted } from "../../../rules/wording.ts";
import { weekBars } from "./charts.ts";
import styles from "./statistics.module.css";

const FLAME_LOOKS: Record<Flame, { readonly tone: string; readonly meaning: string }> = {
  none: { tone: "", meaning: "goal missed" },
  grey: { tone: "cold", meaning: "goal missed" },
  blue: { tone: "rescue", meaning: "made good later" },
  red: { tone: "flame", meaning: "goal met" },
};

/** The last seven days: a flame for each, and its words beside the goal. */
export const WeekProgressChart = observer(function WeekProgressChart() {
  const { days, clock } = useLearner();
  const { week, rescueGoal } = days;
  if (!week) return <Bone height={260} />;
  const bars = weekBars(
    week.map(({ counts }) => counts),
    rescueGoal,
  );
  return (
    <Card>
      <ol className={styles.week}>
        {week.map(({ day, counts: { studied, leveled }, flame }, index) => {
          const { goal, studied: all, leveled: risen } = bars[index]!;
          const isRescue = day === clock.today && rescueGoal !== undefined;
          const name = weekdayText(day);
          const { tone, meaning } = FLAME_LOOKS[flame];
          const isOpen = day === clock.today && flame !== "red";
          return (
            <li
              key={day}
              aria-label={`${name}: ${counted(studied, "word")} studied, ${leveled} leveled up, ${isOpen ? "goal not met yet" : meaning}`}
            >
              {flame === "none" ? (
                <i className={styles.noFlame} data-rescue={isRescue} />
              ) : (
                <Icon name="fire" filled className={tone} />
              )}
              <span className="day-bars">
                <i className={isRescue ? styles.rescueGoal : styles.dayGoal} style={{ height: goal }} />
                <i className="studied-words" style={{ height: all }} />
                <i className="leveled-words" style={{ height: risen }} />
              </span>
              <span className="weekday" aria-hidden="true">
                {name.slice(0, 3)}
              </span>
            </li>
          );
        })}
      </ol>
      <p className="legend" aria-hidden="true">
        <span className="studied-words">words studied</span>
        <span className="leveled-words">words leveled up</span>
        {rescueGoal && <span className={styles.rescueGoal}>streak rescue goal</span>}
        <span className={styles.dayGoal}>goal</span>
      </p>
    </Card>
  );
});
