import { observer } from "mobx-react-lite";
import { Bone, Card, Icon, StatTile } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { WORD_LISTS } from "../../../journeys/wordLists.ts";
import { useLearner } from "../../../learner/learner.ts";
import { counted, things } from "../../../rules/wording.ts";
import { Standing } from "../Standing.tsx";
import styles from "./statistics.module.css";

/** A streak of so many days is worth a comparison. */
const LONG_STREAK = 16;

interface StreakTodayCardProps {
  /** Before a list opens: closes the sheet that holds the card. */
  onLeave?: () => void;
}

/** The streak, how far today's goal is, and the words behind it. */
export const StreakTodayCard = observer(function StreakTodayCard({ onLeave }: StreakTodayCardProps) {
  const { streak, rescueGoal, goal, week } = useLearner().days;
  if (!week || !goal || streak === undefined) return <Bone height={230} />;
  const today = week.at(-1)!;
  const { leveled } = today.counts;
  const { words, studied, isMet } = goal;
  const openWords = (own: "studiedToday" | "leveledToday") => () => {
    onLeave?.();
    journeys().openPage("words", { own, ...WORD_LISTS[own] });
  };
  return (
    <Card className={styles.today}>
      <p className={styles.streak}>
        <Icon name="fire" filled className={today.flame === "red" ? "flame" : "cold"} />
        <b>{streak.toLocaleString("en")}</b> day streak
      </p>
      {streak >= LONG_STREAK && <Standing of="streak" />}
      <p className={styles.goal} data-reached={isMet}>
        <i style={{ width: `${Math.min(1, studied / words) * 100}%` }} />
        <span>{isMet ? "Goal reached" : `${counted(words - studied, "more word")} today`}</span>
        <Icon name="fire" filled className={isMet ? "flame" : "cold"} />
      </p>
      {rescueGoal && <p className="small">{rescueGoal} words today save your streak.</p>}
      <div className={styles.two}>
        <button type="button" onClick={openWords("studiedToday")}>
          <StatTile
            icon="cards"
            value={studied}
            suffix={studied <= words ? String(words) : undefined}
            label={`${things(Math.max(studied, words), "word")}\nstudied today`}
          />
        </button>
        <button type="button" onClick={openWords("leveledToday")}>
          <StatTile icon="trend-up" value={leveled} label={`${things(leveled, "word")}\nleveled up today`} />
        </button>
      </div>
    </Card>
  );
});
