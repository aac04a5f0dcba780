import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Button, FigurePill, Sheet } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { WORD_LISTS, wordLevels } from "../../journeys/wordLists.ts";
import { useLearner } from "../../learner/learner.ts";
import { sum } from "../../rules/lists.ts";
import { counted } from "../../rules/wording.ts";
import { levelName } from "../../rules/words/hskLevels.ts";
import { HskLevelWordTiles } from "./statistics/HskLevelWordTiles.tsx";
import { WaitingForCards } from "./WaitingForCards.tsx";

/** How many words of the level have risen at least once. A tap tells more. */
export const WordsFigure = observer(function WordsFigure() {
  const [isOpen, setIsOpen] = useState(false);
  const { settings, wordProgress } = useLearner();
  const { hskLevel } = settings;
  const risen = wordProgress.counts && sum(wordProgress.counts.byHskLevel[hskLevel]!.slice(1));
  const openNewWords = () => {
    setIsOpen(false);
    journeys().openPage("words", {
      level: String(hskLevel),
      stages: wordLevels(-1, -1),
      ...WORD_LISTS.newOfLevel,
    });
  };
  return (
    <>
      <FigurePill
        icon="trend-up"
        tone="words"
        value={risen}
        label={risen === undefined ? "Words at level 2+" : `${counted(risen, "word")} at level 2+`}
        onClick={() => setIsOpen(true)}
      />
      <Sheet open={isOpen} onClose={() => setIsOpen(false)} title={`Words of ${levelName(hskLevel)}`}>
        <div className="stack">
          {wordProgress.counts ? <HskLevelWordTiles onLeave={() => setIsOpen(false)} /> : <WaitingForCards />}
          <Button kind="quiet" onClick={openNewWords}>
            New words to learn
          </Button>
        </div>
      </Sheet>
    </>
  );
});
