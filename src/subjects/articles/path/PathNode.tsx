import { observer } from "mobx-react-lite";
import type { ArticleListEntry } from "../../../content/articles.ts";
import { Icon, topicIcon } from "../../../controls/index.ts";
import { useLearner, type Learner } from "../../../data/learner.ts";
import { textWordLists } from "../../../data/texts/textWordLists.ts";
import { wordRepository } from "../../../data/words/wordRepository.ts";
import { wordsOfList } from "../../exercises/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { COURSE_ICONS } from "./courses.ts";
import { DueWords } from "./DueWords.tsx";
import { NodeButton } from "./NodeButton.tsx";

interface PathNodeProps {
  entry: ArticleListEntry;
  hskLevel: number;
  isOpen: boolean;
  isHere: boolean;
  onOpen: (entry: ArticleListEntry) => void;
}

/** A text on the learning path. Once it is complete, it tells which of its words are due or were left out. */
export const PathNode = observer(function PathNode({
  entry,
  hskLevel,
  isOpen,
  isHere,
  onOpen,
}: PathNodeProps) {
  const learner = useLearner();
  const completion = learner.texts.records.get(entry.id)?.completion ?? 0;
  const { due, fresh } = completion === 1 ? wordsToPractise(learner, entry.id, hskLevel) : NONE;
  return (
    <NodeButton
      icon={COURSE_ICONS[entry.id] ?? topicIcon(entry.category)}
      title={entry.englishTitle}
      titleWords={entry.titleWords}
      completion={completion}
      isOpen={isOpen}
      isHere={isHere}
      onClick={() => onOpen(entry)}
    >
      {due.length > 0 && <DueWords entry={entry} words={due} />}
      {fresh.length > 0 && (
        <button
          type="button"
          className="chip new"
          aria-label={`New words: ${fresh.length}`}
          onClick={() => journeys().startTraining({ words: fresh })}
        >
          <Icon name="plus" size="small" />
          {fresh.length}
        </button>
      )}
    </NodeButton>
  );
});

const NONE = { due: [], fresh: [] };

/** Of the text's words those of its level: the others come back with texts of their own. */
function wordsToPractise(learner: Learner, textId: string, hskLevel: number) {
  const { records, studied, due } = learner.words;
  const { levels } = learner.use(wordRepository);
  const words = learner.use(textWordLists).of(textId) ?? [];
  const ofLevel = words.filter((word) => (records.get(word)?.hskLevel ?? levels.get(word)) === hskLevel);
  return {
    due: ofLevel.filter((word) => due.has(word)),
    fresh: wordsOfList(
      ofLevel.filter((word) => !studied.has(word) && !due.has(word)),
      (word) => records.get(word),
    ),
  };
}
