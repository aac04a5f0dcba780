import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import {
  RowsPlaceholder,
  Button,
  Empty,
  LevelFilterSelector,
  MoreBelow,
  RoundButton,
  TourStep,
  Waiting,
  WordLevelBadge,
} from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";
import { HSK_NAMES } from "../../rules/words/hskLevels.ts";
import { hereOfEntry, mostly } from "../../rules/words/wordHere.ts";
import { SHOWN_LEVELS } from "../../rules/words/wordSchedule.ts";
import { SaveStar, wordFromDetails, wordFromEntry, WordRow } from "../dictionary/index.ts";
import { EVERYTHING, type ListedWord } from "./filterWords.ts";
import type { WordList } from "./wordList.ts";
import styles from "./WordListView.module.css";

const WORD_LEVEL_BADGES = [-1, ...SHOWN_LEVELS].map((level) => (
  <WordLevelBadge key={level} wordLevel={level} size="small" />
));

interface WordListViewProps {
  list: WordList;
  /** What to say when there is no word in it. */
  nothing?: string | undefined;
}

/** Filters and rows of a word list. */
export const WordListView = observer(function WordListView({ list, nothing }: WordListViewProps) {
  const { matching, drawn, filter } = list;
  const rows = matching?.slice(0, drawn) ?? [];
  const names = rows.map(({ word }) => word).join();
  useEffect(() => void list.lookUp(names.split(",").filter(Boolean)), [list, names]);
  useEffect(() => list.letGo, [list]);
  if (list.all?.length === 0) {
    if (list.isOwn && list.isNewcomer) return <NoWords />;
    if (nothing !== undefined) return <Nothing title={nothing} />;
  }
  return (
    <>
      <div className={styles.filters}>
        <TourStep
          tourKey="word-levels"
          title="Word levels"
          description="Tap to show only the words where you have reached a certain level. Each time you study a word, you will progress further towards the next level"
        >
          <LevelFilterSelector
            label="Word level"
            showsEntries
            entries={WORD_LEVEL_BADGES}
            selection={filter.wordLevels}
            onChange={(wordLevels) => list.change({ wordLevels })}
          />
        </TourStep>
        {!list.isOfOneLevel && (
          <TourStep
            tourKey="hsk-levels"
            title="HSK levels"
            description="Tap to show only the words with a specific HSK level"
          >
            <LevelFilterSelector
              label="HSK"
              entries={HSK_NAMES}
              selection={filter.hskLevels}
              onChange={(hskLevels) => list.change({ hskLevels })}
            />
          </TourStep>
        )}
        <TourStep
          tourKey="saved-words"
          title="Saved words"
          description="Tap to show all words you have ever encountered or only the ones you have saved"
        >
          <RoundButton
            icon="star"
            kind="flat"
            label="Only saved words"
            pressed={filter.savedOnly}
            onClick={() => list.change({ savedOnly: !filter.savedOnly })}
          />
        </TourStep>
        {matching?.length !== 0 && <ShowAll list={list} />}
      </div>
      {!matching ? (
        <Waiting text="Your words come to this phone as soon as it has a connection.">
          <RowsPlaceholder />
        </Waiting>
      ) : matching.length > 0 ? (
        <div className={`cards ${styles.list}`}>
          {rows.map((word) => (
            <ListRow key={word.word} list={list} word={word} />
          ))}
          {drawn < matching.length && <MoreBelow onSeen={list.drawMore} key={drawn} />}
        </div>
      ) : (
        <Empty
          title={"No words with\nselected filters"}
          text={
            filter.savedOnly
              ? "Only words with a star are shown,\nand the level filters apply to them too"
              : `No words match the selected\nlevel filters${list.isOfOneLevel ? "" : " and HSK filters"}`
          }
        >
          <ShowAll list={list} />
        </Empty>
      )}
    </>
  );
});

/** The filters were set on another day or phone: words that they hide seem to be lost. */
const ShowAll = observer(function ShowAll({ list }: { list: WordList }) {
  if (!list.hidesWords) return null;
  return (
    <Button kind="quiet" short onClick={() => list.change(EVERYTHING)}>
      {list.isOwn ? "Show all my words" : "Show all words"}
    </Button>
  );
});

const Nothing = ({ title }: { title: string }) => (
  <Empty title={title}>
    <Button onClick={() => journeys().requestTab("practice", "review")}>Practice</Button>
  </Empty>
);

/** There is nothing to filter yet. */
const NoWords = () => (
  <Empty title="No words yet" text="Words that you practice, meet in a text or save with a star gather here">
    <Button onClick={() => journeys().requestTab("practice", "review")}>Learn your first words</Button>
  </Empty>
);

const ListRow = observer(function ListRow({ list, word }: { list: WordList; word: ListedWord }) {
  const { settings } = useLearner();
  const entry = list.entries.get(word.word);
  const otherwise = list.readOtherwise.get(word.word);
  const shownWord = otherwise ? wordFromDetails(otherwise) : entry && wordFromEntry(entry, settings.value);
  const here = shownWord ? hereOfEntry(shownWord) : mostly(word.word);
  return (
    <WordRow
      word={shownWord ?? { simplified: word.word, hskLevel: word.hskLevel }}
      progress={word.progress}
      onClick={() => journeys().openWordEntry(here)}
    >
      <SaveStar here={here} onTap={() => list.hold(word.word)} />
    </WordRow>
  );
});
