/*
 * Counts the learned words of the learner's current level for a pill, and opens a sheet with the
 * progress and ways into the word lists. What was practised comes from the learner's own words,
 * the size of the level from the word repository. The buttons hand over to the "words" page.
 */
import { observer } from "mobx-react-lite";
import { useMemo, useState } from "react";
import { levelName } from "../content/levels.ts";
import { Button, FigurePill, LevelProgressBar, Sheet } from "../controls/index.ts";
import { useLearner } from "../data/learner.ts";
import { wordRepository } from "../data/words/wordRepository.ts";
import { journeys } from "../journeys/journeys.ts";

/** How many words of the level are learned: those that have risen at least once. A tap tells more. */
export const WordsFigure = observer(function WordsFigure() {
  const [isOpen, setIsOpen] = useState(false);
  const learner = useLearner();
  const { hskLevel } = learner.settings;
  // Index 0 holds practised words that have not risen. Counts of [4, 3, 2] give 9 seen and 5
  // learned; a level without counts gives 0 for both.
  const counts = learner.words.countByLevel()[hskLevel] ?? [];
  const seen = counts.reduce((sum, count) => sum + count, 0);
  const learned = seen - (counts[0] ?? 0);
  const { levels } = learner.use(wordRepository);
  // Walks all entries, so it runs again only for another `levels` object or another level. The bar
  // takes the larger of this and `seen`, which keeps its parts within the whole.
  const total = useMemo(
    () => [...levels.values()].filter((other) => other === hskLevel).length,
    [levels, hskLevel],
  );
  // Makes a click handler, so it can be called while rendering; the sheet closes and the page
  // opens only on the click.
  const open = (parameters: Record<string, string>) => () => {
    setIsOpen(false);
    journeys().openPage("words", { level: String(hskLevel), ...parameters });
  };
  return (
    <>
      <FigurePill
        icon="cards"
        tone="words"
        value={learned}
        label={`${learned} words learned`}
        onClick={() => setIsOpen(true)}
      />
      <Sheet open={isOpen} onClose={() => setIsOpen(false)} title={`Words of ${levelName(hskLevel)}`}>
        <div className="stack">
          <LevelProgressBar studied={seen} known={learned} total={Math.max(total, seen)} />
          <p>
            You have practised <b>{seen}</b> of {total} words, and <b>{learned}</b> of them have risen a
            level.
          </p>
          <Button kind="quiet" onClick={open({ stages: "100000", title: "g0wx" })}>
            New words to learn
          </Button>
          <Button kind="quiet" onClick={open({ stages: "011111", title: "v8d4", about: "so7w" })}>
            Studied words
          </Button>
          <Button kind="quiet" onClick={open({ stages: "001111", title: "g3js", about: "v8rj" })}>
            Words you know well
          </Button>
        </div>
      </Sheet>
    </>
  );
});
