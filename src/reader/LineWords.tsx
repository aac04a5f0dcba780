/*
 * Shows the words of one line as cards in a pager that scrolls sideways, in a sheet that is open
 * while `reader.cards` is set. The scroll position leads: buttons only scroll, the scroll handler
 * works out `page`, and `page` decides on the dots, the buttons and the card that is heard. Swipes
 * and buttons thus take the same path.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import { Button, RoundButton, Sheet } from "../controls/index.ts";
import { useLearner } from "../data/learner.ts";
import { wordSounds } from "../data/sound/wordSounds.ts";
import { useWord, WordCard } from "../dictionary/index.ts";
import type { Reader } from "./reader.ts";
import { ReadingText } from "./ReadingText.tsx";
import styles from "./LineWords.module.css";

/** The words of a line as cards, one after the other. Each is said when it comes into view. */
export const LineWords = observer(function LineWords({ reader }: { reader: Reader }) {
  // Null means closed. Keyed by line, the cards of another line start again at the first page.
  const { cards } = reader;
  return (
    <Sheet open={cards !== null} onClose={reader.closeCards} title="Words of this line" titleHidden>
      {cards && <Cards key={cards.line} reader={reader} {...cards} />}
    </Sheet>
  );
});

/**
 * The words are the keys of dots and cards, so a word must not occur twice in `words`.
 */
function Cards({ reader, line, words }: { reader: Reader; line: number; words: readonly string[] }) {
  const [page, setPage] = useState(0);
  const pager = useRef<HTMLDivElement>(null);
  // `>=` also covers an empty list, where the last place is -1 and the button says "Return" at
  // once.
  const isLast = page >= words.length - 1;
  const turnTo = (next: number) => {
    // A card is taken to be as wide as the pager. At 360 px, page 2 lies at 720, and a scroll
    // position of 500 rounds to page 1. The ref is set by then, as only clicks lead here.
    const { clientWidth } = pager.current!;
    pager.current!.scrollTo({ left: next * clientWidth, behavior: "smooth" });
  };
  return (
    <div className={styles.cards}>
      {words.length > 1 && (
        <div className={styles.dots} aria-hidden="true">
          {words.map((word, place) => (
            <span key={word} className={place === page ? styles.here : undefined} />
          ))}
        </div>
      )}
      <div className={styles.frame}>
        <div
          ref={pager}
          className={styles.pager}
          onScroll={({ currentTarget: { scrollLeft, clientWidth } }) =>
            setPage(Math.round(scrollLeft / clientWidth))
          }
        >
          {words.map((word, place) => (
            <Card key={word} word={word} isShown={place === page} />
          ))}
        </div>
        {page > 0 && (
          <RoundButton
            kind="flat"
            icon="caret-left"
            label="Previous word"
            className={styles.back!}
            onClick={() => turnTo(page - 1)}
          />
        )}
        {!isLast && (
          <RoundButton
            kind="flat"
            icon="caret-right"
            label="Next word"
            className={styles.on!}
            onClick={() => turnTo(page + 1)}
          />
        )}
      </div>
      <ReadingText reader={reader} line={line} />
      <Button wide onClick={() => (isLast ? reader.closeCards() : turnTo(page + 1))}>
        {isLast ? "Return" : "Continue"}
      </Button>
    </div>
  );
}

const Card = observer(function Card({ word, isShown }: { word: string; isShown: boolean }) {
  const learner = useLearner();
  // Null and undefined differ here: null shows the bare word, undefined no word yet.
  const details = useWord(word);
  // A word without a record counts as -2 and so as new, like any level below 0; level 0 is no
  // longer new.
  const isNew = (learner.words.records.get(word)?.userWordLevel ?? -2) < 0;
  const pinyin = details?.primary.pinyin;
  // Waits for both the card to be in view and the pinyin to be there, whichever comes last. Coming
  // back to a card plays it again.
  useEffect(() => {
    if (isShown && pinyin !== undefined) void learner.use(wordSounds).play(word, pinyin);
  }, [isShown, learner, word, pinyin]);
  return (
    <section className={styles.card} aria-hidden={!isShown}>
      {isNew && <p className={styles.new}>NEW WORD</p>}
      {details && <WordCard details={details} />}
      {details === null && <p className="zh title">{word}</p>}
    </section>
  );
});
