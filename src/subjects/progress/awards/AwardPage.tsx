import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Bar, Button, Card, Empty, Icon, LevelFlag, Frame, RoundButton } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import { dayText } from "../../../rules/calendar.ts";
import type { UserProfile } from "../../../rules/people/profiles.ts";
import { AWARDS } from "../../../rules/study/awardCatalogue.ts";
import {
  fillAwardTemplate,
  levelValue,
  nextLevelFraction,
  nextLevelProgress,
  reachedLevel,
  type PersonalAward,
} from "../../../rules/study/awards.ts";
import { OfPerson } from "../../accounts/index.ts";
import { AwardBadge } from "./AwardBadge.tsx";
import { nameOnLines } from "./AwardTile.tsx";
import styles from "./AwardPage.module.css";

/** One award of a person with all its levels: what was reached, and what the next one asks for. */
export const Page = observer(function Page({ parameters: { award = "", uid = "" } }: PageProps) {
  const definition = AWARDS.find(({ id }) => id === award);
  return (
    <Frame landscape="foot" onBack={() => journeys().goBack()}>
      {definition ? (
        <OfPerson uid={uid}>
          {(profile) => (
            <Levels award={{ ...definition, ...profile.awardsProgress[definition.id] }} profile={profile} />
          )}
        </OfPerson>
      ) : (
        <Empty title="There is no such award" />
      )}
    </Frame>
  );
});

const MOST_IN_ROW = 5;

function Levels({ award, profile }: { award: PersonalAward; profile: UserProfile }) {
  const { uid } = useLearner();
  const reached = reachedLevel(award);
  const [chosen, setChosen] = useState(Math.max(0, reached));
  const { levelsConditions, collection, completedAt, congratsMessage, description, popupMessage } = award;
  // Rows of the same length: no level stands alone on the last one.
  const columns = Math.ceil(levelsConditions.length / Math.ceil(levelsConditions.length / MOST_IN_ROW));
  const isAchieved = chosen <= reached;
  const date = isAchieved ? completedAt?.[chosen] : undefined;
  const fill = (template: string) =>
    fillAwardTemplate(template, levelValue(award, chosen), Object.keys(profile.articlesCountByCategory));
  return (
    <>
      <header className={styles.hero}>
        <AwardBadge award={award} level={chosen} achieved={isAchieved} size={148} />
        <h1>{nameOnLines(award.nameTranslation)}</h1>
        <p className={isAchieved ? "chip gold" : "chip"}>
          {isAchieved ? (
            <>
              <Icon name="calendar-check" size="small" />
              {date ? dayText(date) : "Reached"}
            </>
          ) : (
            <Icon name="lock-key" size="small" label="Not reached yet" />
          )}
        </p>
        <p>{fill(isAchieved ? congratsMessage : description)}</p>
        {isAchieved && popupMessage && <More key={chosen} text={fill(popupMessage)} />}
        {collection !== "landmark" && chosen === reached + 1 && <Next award={award} />}
      </header>
      {collection === "landmark" && (
        <SectionOfPath award={award} isAchieved={isAchieved} isOwn={profile.userId === uid} />
      )}
      {levelsConditions.length > 1 && (
        <>
          <h2 className={styles.title}>Award Levels</h2>
          <div className={`card ${styles.levels}`} style={{ "--columns": columns }}>
            {levelsConditions.map((_, level) => (
              <button
                type="button"
                key={level}
                className={level > reached + 1 ? styles.shut : level < reached ? styles.walked : undefined}
                data-leads-on={(level + 1) % columns > 0 && level + 1 < levelsConditions.length}
                aria-pressed={level === chosen}
                onClick={() => setChosen(level)}
              >
                {level > reached + 1 ? (
                  <span className={styles.lock}>
                    <Icon name="lock-key" filled label="Locked" />
                  </span>
                ) : (
                  <AwardBadge award={award} level={level} achieved={level <= reached} size={46} bare />
                )}
                {levelValue(award, level)}
              </button>
            ))}
          </div>
        </>
      )}
    </>
  );
}

/** The longer message. Its first line may be a title. */
function More({ text }: { text: string }) {
  const [isOpen, setIsOpen] = useState(false);
  const [title, message] = text.includes("\n") ? text.split("\n") : [undefined, text];
  return (
    <>
      <RoundButton
        kind="flat"
        icon={isOpen ? "caret-up" : "caret-down"}
        label="More about this level"
        pressed={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      />
      <div className={styles.more} data-open={isOpen} inert={!isOpen}>
        <div>
          {title && <p className="strong">{title}</p>}
          <p className="small">{message}</p>
        </div>
      </div>
    </>
  );
}

interface SectionOfPathProps {
  award: PersonalAward;
  isAchieved: boolean;
  isOwn: boolean;
}

/** Where on the learning path the landmark stands, how far its section is once it is begun, and the way there. */
function SectionOfPath({ award, isAchieved, isOwn }: SectionOfPathProps) {
  const [steps] = award.levelsConditions;
  if (steps?.condition !== "steps") return null;
  const { studied, missing } = nextLevelProgress(award);
  const lessons = `${studied} of ${studied + missing} lessons completed`;
  return (
    <Card className={`stack ${styles.section}`}>
      <div className="line">
        <h2 className="grow">Section {steps.section}</h2>
        <LevelFlag level={steps.hsk} />
      </div>
      {!isAchieved && studied > 0 && (
        <>
          <Bar done={studied / (studied + missing)} label={lessons} />
          <p className="small dim">{lessons}</p>
        </>
      )}
      {isOwn && (
        <Button kind="quiet" wide icon="path" onClick={() => journeys().requestTab("lessons", "path")}>
          Learning path
        </Button>
      )}
    </Card>
  );
}

/** How far it is to the next level. */
function Next({ award }: { award: PersonalAward }) {
  const reached = reachedLevel(award);
  const value = levelValue(award, reached + 1);
  const { studied } = nextLevelProgress(award);
  return (
    <div className={styles.next}>
      <span>{levelValue(award, reached)}</span>
      <div>
        <Bar done={nextLevelFraction(award)} label={`${studied} of ${value}`} />
        <b>
          {studied} / {value}
        </b>
      </div>
      <span>{value}</span>
    </div>
  );
}
