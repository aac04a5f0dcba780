import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { RowsPlaceholder, Bar, Bear, Button, Empty, Scene } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import type { DictionaryEntry } from "../../../rules/dictionary/index.ts";
import { hereOfEntry } from "../../../rules/words/wordHere.ts";
import { SaveStar } from "../words/SaveStar.tsx";
import { wordFromEntry } from "../words/shownWord.ts";
import { WordRow } from "../words/WordRow.tsx";
import { recentWords } from "./recentWords.ts";
import { searchStore } from "./searchStore.ts";
import css from "./search.module.css";

export const SearchResults = observer(function SearchResults({ hint }: { hint: string }) {
  const search = useLearner().use(searchStore);
  if (search.failed) {
    return (
      <Empty
        title="The dictionary is not here yet"
        text="It comes with the first connection and then stays on your phone."
      >
        <Button onClick={() => void search.retry()}>Try again</Button>
      </Empty>
    );
  }
  if (search.hasNoMatches && search.words.length === 0) {
    return (
      <Empty
        title={
          <>
            Sorry we couldn't find any matches for <span className={css.typed}>{search.text.trim()}</span>
          </>
        }
        text={`Please try another ${hint.replace(", English", ", or English")} search term`}
      />
    );
  }
  if (search.isNew) return <Introduction hint={hint} />;
  if (search.isWaiting) {
    return (
      <>
        <DictionaryComing />
        <RowsPlaceholder />
      </>
    );
  }
  return (
    <>
      {search.isEmpty && <h2 className={css.title}>Recent searches</h2>}
      {search.entries.length > 0 && <WordList entries={search.entries} recent={search.isEmpty} />}
      {!search.isEmpty && search.words.length > 0 && (
        <>
          <h2 className={css.title}>Words in this text</h2>
          <WordList entries={search.words} />
        </>
      )}
    </>
  );
});

const LOOKS_EVERY = 300;

/** On the very first day a search waits for the whole dictionary. */
function DictionaryComing() {
  const words = useLearner().use(wordRepository);
  const [share, setShare] = useState(0);
  useEffect(() => {
    const looking = setInterval(() => void words.loadedShare().then(setShare, () => {}), LOOKS_EVERY);
    return () => clearInterval(looking);
  }, [words]);
  if (share === 0 || share === 1) return null;
  return (
    <div className={css.coming}>
      <p>The dictionary is on its way to your phone: {Math.round(100 * share)} %</p>
      <Bar done={share} label="Dictionary" />
    </div>
  );
}

const WordList = ({ entries, recent }: { entries: readonly DictionaryEntry[]; recent?: boolean }) => (
  <ul className="cards">
    {entries.map((entry) => (
      <li key={entry.simplified}>
        <FoundWord entry={entry} recent={recent} />
      </li>
    ))}
  </ul>
);

const Introduction = ({ hint }: { hint: string }) => (
  <section className={css.introduction}>
    <Scene />
    <Bear pose="book" />
    <h2>{"Dictionary\nsearch"}</h2>
    <p>
      {`Search for ${hint.replace(", English", ",")}\nor English terms to look up\nany word in the dictionary`}
    </p>
  </section>
);

const FoundWord = observer(function FoundWord({
  entry: found,
  recent,
}: {
  entry: DictionaryEntry;
  recent?: boolean;
}) {
  const learner = useLearner();
  const search = learner.use(searchStore);
  const { charSelection } = learner.settings.value;
  const entry = (charSelection === "traditional" && found.inTraditional) || found;
  const { simplified } = entry;
  const here = hereOfEntry(entry);
  const remembered = learner.use(recentWords);
  const open = () => {
    if (!recent) journeys().logEvent("search", { results: search.matches.length });
    void remembered.add(entry);
    journeys().openWordEntry(here);
  };
  return (
    <WordRow
      word={wordFromEntry(entry, learner.settings.value)}
      progress={learner.wordProgress.records.get(simplified)}
      onClick={open}
      onRemove={recent ? () => void remembered.remove(entry) : undefined}
    >
      <SaveStar here={here} />
    </WordRow>
  );
});
