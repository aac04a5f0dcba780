import { observer } from "mobx-react-lite";
import { Card } from "../../../controls/index.ts";
import { WORD_LISTS } from "../../../journeys/wordLists.ts";
import { useLearner } from "../../../learner/learner.ts";
import { things } from "../../../rules/wording.ts";
import { levelName } from "../../../rules/words/hskLevels.ts";
import { Standing } from "../Standing.tsx";
import { CompletedCount } from "./CompletedCount.tsx";
import { HskLevelWordTiles } from "./HskLevelWordTiles.tsx";
import { openWords, NO_WORDS } from "./studiedWords.tsx";
import { WordLevelCard } from "./WordLevelCard.tsx";

/** The words and lessons of the learner's HSK level. */
export const LevelProgress = observer(function LevelProgress() {
  const { wordProgress, textProgress, settings } = useLearner();
  const { hskLevel } = settings;
  const name = levelName(hskLevel);
  const label = (words: string) => `${name}\n${words} studied`;
  const lessons = textProgress.completedLessons && (textProgress.completedLessons.get(hskLevel) ?? 0);
  return (
    <>
      <Card className="stack">
        <HskLevelWordTiles />
      </Card>
      <WordLevelCard
        counts={wordProgress.counts?.byHskLevel[hskLevel]}
        label={label}
        icon="cards"
        empty={{ title: label("words"), text: NO_WORDS }}
        onOpen={openWords({ level: String(hskLevel), ...WORD_LISTS.ofLevel }, 0)}
      />
      <CompletedCount
        icon="book-open"
        value={lessons}
        label={`${name}\n${things(lessons, "lesson")} completed`}
      >
        <Standing of="articlesCompletedLevels" />
      </CompletedCount>
    </>
  );
});
