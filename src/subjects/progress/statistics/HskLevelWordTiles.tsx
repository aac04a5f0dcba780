import { observer } from "mobx-react-lite";
import { LevelProgressBar, StatTile } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { WORD_LISTS, wordLevels } from "../../../journeys/wordLists.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { sum } from "../../../rules/lists.ts";
import { levelName } from "../../../rules/words/hskLevels.ts";
import styles from "./statistics.module.css";

interface HskLevelWordTilesProps {
  /** Before a list opens: closes the sheet that holds the tiles. */
  onLeave?: () => void;
}

/** How much of the level's words the learner has studied, and how much has risen a level. */
export const HskLevelWordTiles = observer(function HskLevelWordTiles({ onLeave }: HskLevelWordTilesProps) {
  const learner = useLearner();
  const { hskLevel } = learner.settings;
  const counts = learner.wordProgress.counts?.byHskLevel[hskLevel];
  const studied = counts && sum(counts);
  const known = counts && sum(counts.slice(1));
  const listed = learner.use(wordRepository).levelWordCounts.get(hskLevel);
  const open = (parameters: Record<string, string>) => () => {
    onLeave?.();
    journeys().openPage("words", { level: String(hskLevel), ...parameters });
  };
  // The dictionary opens a moment after the app: until then the bar is empty.
  const suffix = listed?.toLocaleString("en");
  const name = levelName(hskLevel);
  return (
    <>
      <LevelProgressBar studied={studied} known={known} total={listed} />
      <div className={styles.two}>
        <button type="button" onClick={open({ stages: wordLevels(0), ...WORD_LISTS.studiedOfLevel })}>
          <StatTile icon="cards" value={studied} suffix={suffix} label={`${name} words\nstudied`} />
        </button>
        <button type="button" onClick={open({ stages: wordLevels(1), ...WORD_LISTS.knownOfLevel })}>
          <StatTile icon="trend-up" value={known} suffix={suffix} label={`${name} words\nat level 2+`} />
        </button>
      </div>
    </>
  );
});
