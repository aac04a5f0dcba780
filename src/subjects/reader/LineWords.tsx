import { observer } from "mobx-react-lite";
import { useRef, useState } from "react";
import { Button, PageMarkers, RoundButton, Sheet } from "../../controls/index.ts";
import { LineWordCard } from "./LineWordCard.tsx";
import type { Reader } from "./reader.ts";
import { ReadingText } from "./ReadingText.tsx";
import styles from "./LineWords.module.css";

/** A line, and below it its words as cards, one after the other. Each is said when it comes into view. */
export const LineWords = observer(function LineWords({ reader }: { reader: Reader }) {
  const { shown: cards } = reader.cards;
  const [turned, setTurned] = useState({ cards, page: 0 });
  const pager = useRef<HTMLDivElement>(null);
  // Each line begins with its first word.
  const page = turned.cards === cards ? turned.page : 0;
  const isLast = page >= (cards?.words.length ?? 0) - 1;
  const turnTo = (next: number) => {
    const { clientWidth } = pager.current!;
    pager.current!.scrollTo({ left: next * clientWidth, behavior: "smooth" });
  };
  return (
    <Sheet
      open={cards !== null}
      onClose={reader.cards.close}
      title="Words of this line"
      titleHidden
      foot={
        <Button wide onClick={() => (isLast ? reader.cards.close() : turnTo(page + 1))}>
          {isLast ? "Return" : "Continue"}
        </Button>
      }
    >
      {cards && (
        <div className={styles.cards} key={cards.line}>
          {cards.words.length > 1 && (
            <PageMarkers label="Word" count={cards.words.length} current={page} onTurn={turnTo} />
          )}
          <div className={styles.sentence}>
            <ReadingText reader={reader} lines={[cards.line]} size="in-card" />
          </div>
          <div className={styles.frame}>
            <div
              ref={pager}
              className={styles.pager}
              onScroll={({ currentTarget: { scrollLeft, clientWidth } }) =>
                setTurned({ cards, page: Math.round(scrollLeft / clientWidth) })
              }
            >
              {cards.words.map((word, index) => (
                <LineWordCard
                  key={word}
                  reader={reader}
                  line={cards.line}
                  word={word}
                  isFirst={index === 0}
                  isShown={index === page}
                />
              ))}
            </div>
            {page > 0 && (
              <RoundButton
                kind="flat"
                icon="caret-left"
                label="Previous word"
                className={styles.back}
                onClick={() => turnTo(page - 1)}
              />
            )}
            {!isLast && (
              <RoundButton
                kind="flat"
                icon="caret-right"
                label="Next word"
                className={styles.on}
                onClick={() => turnTo(page + 1)}
              />
            )}
          </div>
        </div>
      )}
    </Sheet>
  );
});
