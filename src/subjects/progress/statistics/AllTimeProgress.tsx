import { observer } from "mobx-react-lite";
import { Icon } from "../../../controls/index.ts";
import { WORD_LISTS } from "../../../journeys/wordLists.ts";
import { useLearner } from "../../../learner/learner.ts";
import { ownFigures } from "../../../learner/progress/ownFigures.ts";
import { statisticsState } from "../../../learner/progress/statisticsState.ts";
import { things } from "../../../rules/wording.ts";
import { Standing } from "../Standing.tsx";
import { CompletedCount } from "./CompletedCount.tsx";
import { openWords, NO_WORDS } from "./studiedWords.tsx";
import { WordLevelCard } from "./WordLevelCard.tsx";

/** Everything that was ever studied or saved. */
export const AllTimeProgress = observer(function AllTimeProgress() {
  const learner = useLearner();
  const { counts } = learner.wordProgress;
  const lessons = ownFigures(learner).totalArticlesCompleted;
  const exercises = learner.use(statisticsState).totalExerciseSessions;
  return (
    <>
      <WordLevelCard
        counts={counts && sumColumns(counts.byHskLevel)}
        label={(words) => `total\n${words} studied`}
        icon="cards"
        empty={{ title: "Words studied", text: NO_WORDS }}
        standing={<Standing of="wordsStudied" />}
        onOpen={openWords({ own: "studied", ...WORD_LISTS.studied })}
      />
      <CompletedCount icon="book-open" value={lessons} label={`${things(lessons, "lesson")}\ncompleted`}>
        <Standing of="articlesCompleted" />
      </CompletedCount>
      <CompletedCount icon="barbell" value={exercises} label={`${things(exercises, "exercise")}\ncompleted`}>
        <Standing of="exercisesCompleted" />
      </CompletedCount>
      <WordLevelCard
        counts={counts?.saved.byWordLevel}
        total={counts?.saved.total}
        label={(words) => `saved ${words}`}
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
      />
    </>
  );
});

const sumColumns = (rows: readonly (readonly number[])[]) =>
  [0, 1, 2, 3, 4].map((column) => rows.reduce((sum, row) => sum + (row[column] ?? 0), 0));
