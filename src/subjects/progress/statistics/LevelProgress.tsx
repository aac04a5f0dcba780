import { observer } from "mobx-react-lite";
import { levelName } from "../../../rules/words/hskLevels.ts";
import { things } from "../../../rules/wording.ts";
import { Card } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { WORD_LISTS } from "../../../journeys/wordLists.ts";
import { Standing } from "../Standing.tsx";
import { HskLevelWordTiles } from "./HskLevelWordTiles.tsx";
import { WordLevelCard } from "./WordLevelCard.tsx";
import { openWords, NO_WORDS } from "./studiedWords.tsx";
import { CompletedCount } from "./CompletedCount.tsx";

/** The words and lessons of the learner's HSK level. */
export const LevelProgress = observer(function LevelProgress() {
  const { words, texts, settings } = useLearner();
  const { hskLevel } = settings;
  const name = levelName(hskLevel);
  const label = (words: string) => `${name}\n${words} studied`;
  const lessons = texts.completedLessons && (texts.completedLessons.get(hskLevel) ?? 0);
  return (
    <>
      <Card className="stack">
        <HskLevelWordTiles />
      </Card>
      <WordLevelCard
        counts={words.counts?.byHskLevel[hskLevel]}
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
