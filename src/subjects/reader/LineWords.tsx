import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import { Button, Chip, PageMarkers, RoundButton, Sheet, useChineseWriting } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { wordSounds } from "../../data/sound/wordSounds.ts";
import { useWord, Definitions, WordPicture } from "../dictionary/index.ts";
import type { Reader } from "./reader.ts";
import { ReadingText } from "./ReadingText.tsx";
import styles from "./LineWords.module.css";

/** The sheet has come up by then, and its own short sound is over. */
const FIRST_WORD_AFTER = 500;

/** The words of a line as cards, one after the other. Each is said when it comes into view. */
export const LineWords = observer(function LineWords({ reader }: { reader: Reader }) {
  const { cards } = reader;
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
      onClose={reader.closeCards}
      title="Words of this line"
      titleHidden
      foot={
        <Button wide onClick={() => (isLast ? reader.closeCards() : turnTo(page + 1))}>
          {isLast ? "Return" : "Continue"}
        </Button>
      }
    >
      {cards && (
        <div className={styles.cards} key={cards.line}>
          {cards.words.length > 1 && (
            <PageMarkers label="Word" count={cards.words.length} current={page} onTurn={turnTo} />
          )}
          <div className={styles.frame}>
            <div
              ref={pager}
              className={styles.pager}
              onScroll={({ currentTarget: { scrollLeft, clientWidth } }) =>
                setTurned({ cards, page: Math.round(scrollLeft / clientWidth) })
              }
            >
              {cards.words.map((word, place) => (
                <Card
                  key={word}
                  reader={reader}
                  line={cards.line}
                  word={word}
                  isFirst={place === 0}
                  isShown={place === page}
                />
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
          <ReadingText reader={reader} lines={[cards.line]} />
        </div>
      )}
    </Sheet>
  );
});

interface CardProps {
  reader: Reader;
  line: number;
  word: string;
  isFirst: boolean;
  isShown: boolean;
}

const Card = observer(function Card({ reader, line, word, isFirst, isShown }: CardProps) {
  const learner = useLearner();
  const { toPreferredScript, lang } = useChineseWriting();
  const details = useWord(word);
  const isNew = (learner.words.records.get(word)?.userWordLevel ?? -2) < 0;
  const { tSimplified, tPinyin, words } = reader.text.sentences[line]!;
  // As it is read here, and at once, also when the dictionary has to come first.
  const pinyin = tPinyin[tSimplified.indexOf(word)] || details?.primary.pinyin;
  const say = () => {
    if (pinyin !== undefined) void learner.use(wordSounds).play(word, pinyin);
  };
  useEffect(() => {
    if (pinyin !== undefined) void learner.use(wordSounds).prepare(word, pinyin);
  }, [learner, word, pinyin]);
  useEffect(() => {
    if (!isShown || pinyin === undefined) return;
    const sounds = learner.use(wordSounds);
    const waiting = setTimeout(() => void sounds.play(word, pinyin), isFirst ? FIRST_WORD_AFTER : 0);
    return () => {
      clearTimeout(waiting);
      sounds.stop();
    };
  }, [learner, word, pinyin, isShown, isFirst]);
  const here = words[word]?.[0]?.here;
  return (
    <section className={styles.card} inert={!isShown}>
      {details?.icon && <WordPicture icon={details.icon} size={65} />}
      {isNew && <p className={styles.new}>NEW WORD</p>}
      <button
        type="button"
        className={styles.word}
        lang={lang}
        aria-label={`Listen to ${word}`}
        onClick={say}
      >
        {Array.from(toPreferredScript(word), (character, place) => (
          <ruby key={place}>
            {character}
            <rt>{pinyin?.split(" ")[place]}</rt>
          </ruby>
        ))}
      </button>
      {here && <Chip kind="on">{here}</Chip>}
      {details && <Definitions details={details} />}
    </section>
  );
});
