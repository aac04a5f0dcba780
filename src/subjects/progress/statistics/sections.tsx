import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { levelName } from "../../../content/levels.ts";
import { sum } from "../../../content/lists.ts";
import { Card, Icon, StatTile, type IconName } from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { statisticsState } from "../../../data/progress/statisticsState.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { WORD_LISTS } from "../../../journeys/wordLists.ts";
import { Standing } from "../Standing.tsx";
import { HskLevelWordTiles } from "./HskLevelWordTiles.tsx";
import { WordLevelCard } from "./WordLevelCard.tsx";

/** Opens a list of words: at one word level, or at all that the card counts. */
const openWords =
  (parameters: Record<string, string>, all = "111111") =>
  (wordLevel?: number) =>
    journeys().openPage("words", {
      ...parameters,
      stages: wordLevel === undefined ? all : "1".padStart(wordLevel + 2, "0"),
    });

const NO_WORDS = (
  <>
    No words have been studied yet.
    <br />
    Press the <Icon name="barbell" size="small" label="Practice" /> buttons found throughout the app to study
    words
  </>
);

/** The words and lessons of the learner's HSK level. */
export const LevelProgress = observer(function LevelProgress() {
  const { words, texts, settings } = useLearner();
  const { hskLevel } = settings;
  const name = levelName(hskLevel);
  const label = `${name}\nwords studied`;
  const lessons = texts.completedLessons.get(hskLevel) ?? 0;
  return (
    <>
      <Card className="stack">
        <HskLevelWordTiles />
      </Card>
      <WordLevelCard
        counts={words.counts.byHskLevel[hskLevel] ?? []}
        label={label}
        icon="cards"
        empty={{ title: label, text: NO_WORDS }}
        onOpen={openWords({ level: String(hskLevel), ...WORD_LISTS.ofLevel }, "011111")}
        showInfo
      />
      <Count icon="book-open" value={lessons} label={`${name}\nlessons completed`}>
        <Standing of="articlesCompletedLevels" />
      </Count>
    </>
  );
});

/** Everything that was ever studied or saved. */
export const AllTimeProgress = observer(function AllTimeProgress() {
  const learner = useLearner();
  const { words, texts } = learner;
  const saved = words.counts.saved;
  const lessons = sum([...texts.completedLessons.values()]);
  return (
    <>
      <WordLevelCard
        counts={sumColumns(words.counts.byHskLevel)}
        label={"total\nwords studied"}
        icon="cards"
        empty={{ title: "Words studied", text: NO_WORDS }}
        standing={<Standing of="wordsStudied" />}
        onOpen={openWords({ own: "studied", ...WORD_LISTS.studied })}
        showInfo
      />
      <Count icon="book-open" value={lessons} label={"lessons\ncompleted"}>
        <Standing of="articlesCompleted" />
      </Count>
      <Count
        icon="barbell"
        value={learner.use(statisticsState).totalExerciseSessions}
        label={"exercises\ncompleted"}
      >
        <Standing of="exercisesCompleted" />
      </Count>
      <WordLevelCard
        counts={saved.byWordLevel}
        total={saved.total}
        label="saved words"
        icon="star"
        empty={{
          title: "Saved words",
          text: (
            <>
              No words have been saved yet.
              <br />
              Words added with the <Icon name="star" size="small" label="Save" /> button will appear
            </>
          ),
        }}
        onOpen={openWords({ own: "saved", ...WORD_LISTS.saved })}
        showInfo
      />
    </>
  );
});

const sumColumns = (rows: readonly (readonly number[])[]) =>
  [0, 1, 2, 3, 4].map((column) => rows.reduce((sum, row) => sum + (row[column] ?? 0), 0));

interface CountProps {
  icon: IconName;
  value: number;
  label: string;
  /** Where the learner stands with it. */
  children: ReactNode;
}

/** One thing that was completed, once there is any. */
const Count = ({ icon, value, label, children }: CountProps) =>
  value > 0 && (
    <Card className="stack">
      <StatTile icon={icon} value={value} label={label} />
      {children}
    </Card>
  );
