import { Sheet, WordLevelBadge } from "../../../controls/index.ts";
import { TOP_SHOWN_LEVEL, WORD_LEVELS } from "../../../rules/words/wordSchedule.ts";
import css from "./levels.module.css";

/** What it takes to reach each level, for words in general. */
export const WordLevelRequirementsSheet = (state: { open: boolean; onClose: () => void }) => (
  <Sheet {...state} title="Requirements for reaching each word level">
    <RequirementLines />
  </Sheet>
);

const RequirementLines = () => (
  <div className={css.lines}>
    {WORD_LEVELS.slice(0, TOP_SHOWN_LEVEL + 1).map((_, level) => {
      const before = WORD_LEVELS[level - 1];
      return (
        <p key={level} className={css.requirement}>
          <WordLevelBadge wordLevel={level} />
          {before ? (
            <span>
              <b>{before.accuracy * 100}% correct</b> exercises on level {level}
              <br />
              {before.answers}x correct exercises practiced after <b>{before.days}+ days</b> at level {level}
            </span>
          ) : (
            <span>
              At least <b>one correct</b> exercise
            </span>
          )}
        </p>
      );
    })}
  </div>
);
