import { observer } from "mobx-react-lite";
import { useDeferredValue, useState, type ReactNode } from "react";
import { Card, Collapsible, Columns, LevelFlag, Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { shownName } from "../../../rules/people/profiles.ts";
import { ownProfile, PersonAvatar } from "../../accounts/index.ts";
import { WaitingForCards } from "../WaitingForCards.tsx";
import { AllTimeProgress } from "./AllTimeProgress.tsx";
import { LevelProgress } from "./LevelProgress.tsx";
import { StreakTodayCard } from "./StreakTodayCard.tsx";
import { WeekProgressChart } from "./WeekProgressChart.tsx";
import styles from "./statistics.module.css";

/** What today, the week and the years have brought. */
export const Section = observer(function Section() {
  const { days, wordProgress } = useLearner();
  // What lies below the edge of the screen is drawn a moment later.
  const isWhole = useDeferredValue(true, false);
  return (
    <Frame landscape="foot">
      {!days.week ? (
        <WaitingForCards />
      ) : (
        <>
          <Who />
          <Columns>
            <>
              <Part title="Today progress">
                <StreakTodayCard />
              </Part>
              <Part title="Week progress">
                <WeekProgressChart />
              </Part>
            </>
            {!wordProgress.counts ? (
              <WaitingForCards />
            ) : (
              isWhole && (
                <>
                  <Part title="Level progress">
                    <LevelProgress />
                  </Part>
                  <Part title="All time progress">
                    <AllTimeProgress />
                  </Part>
                </>
              )
            )}
          </Columns>
        </>
      )}
    </Frame>
  );
});

const Who = observer(function Who() {
  const learner = useLearner();
  const profile = learner.use(ownProfile).value;
  return (
    <Card className={`line ${styles.who}`} onClick={() => journeys().requestTab("user", "profile")}>
      <PersonAvatar profile={profile} size={48} />
      <b className="grow">{profile && shownName(profile)}</b>
      <LevelFlag level={learner.settings.hskLevel} />
    </Card>
  );
});

/** A part of the page that folds. */
function Part({ title, children }: { title: string; children: ReactNode }) {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <Collapsible title={title} open={isOpen} onToggle={() => setIsOpen(!isOpen)}>
      {isOpen && <div className={styles.part}>{children}</div>}
    </Collapsible>
  );
}
