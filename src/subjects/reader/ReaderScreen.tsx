import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Frame, Picture, useChineseWriting } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";
import { categoryPicture } from "../../rules/texts/categories.ts";
import { ArrangeCard, QuestionCard } from "../exercises/index.ts";
import type { Item } from "./flow.ts";
import { useInView } from "./inView.ts";
import { LessonEnd } from "./LessonEnd.tsx";
import { DialogueTurn, Passage } from "./Lines.tsx";
import { showOnLockScreen } from "./lockScreen.ts";
import type { Reader } from "./reader.ts";
import { ReaderSheets } from "./ReaderSheets.tsx";
import { ReadingControls } from "./ReadingControls.tsx";
import { ReadingText } from "./ReadingText.tsx";
import styles from "./ReaderScreen.module.css";

/** So many items at the end have their real height at once: the page scrolls to them. */
const LATEST = 4;

/** One open text: its title, what has been revealed of it, and the controls at the foot. */
export const ReaderScreen = observer(function ReaderScreen({ reader }: { reader: Reader }) {
  const { items } = reader.flow;
  const end = useInView(reader);
  const { wasOn } = reader.listening;
  const { englishTitle } = useLearner().settings.value;
  const { writtenLine } = useChineseWriting();
  const [title] = reader.text.sentences;
  const chinese = title && writtenLine(title).join("");
  const heading = (englishTitle ? title?.translation : chinese) ?? reader.text.title;
  useEffect(() => {
    if (wasOn) return showOnLockScreen(reader.text, heading, reader.listening);
  }, [reader, wasOn, heading]);

  return (
    <>
      <Frame
        onBack={() => journeys().goBack()}
        backIcon="close"
        headStays
        landscape="foot"
        className={[styles.text, reader.tapped && styles.besideWord, reader.style.largeText && "large-text"]
          .filter(Boolean)
          .join(" ")}
        dock={<ReadingControls reader={reader} />}
      >
        <div className={styles.topic}>
          <Picture picture={categoryPicture(reader.text.category)} size={88} />
        </div>
        <div className={styles.title} role="heading" aria-level={1}>
          <ReadingText reader={reader} lines={[0]} size="title" />
        </div>
        {/* A new line of a dialogue is heard already. */}
        <div role="log" aria-live={reader.variant === "dialogue" ? "off" : "polite"}>
          {items.map((item, index) => (
            <div
              key={`${index}-${item.kind}`}
              className={`${styles.item} ${index < items.length - LATEST ? styles.earlier : styles.latest}`}
            >
              <ItemView reader={reader} item={item} index={index} />
            </div>
          ))}
        </div>
        <div ref={end} className={styles.end} />
      </Frame>
      <ReaderSheets reader={reader} />
    </>
  );
});

const ItemView = observer(function ItemView({
  reader,
  item,
  index,
}: {
  reader: Reader;
  item: Item;
  index: number;
}) {
  const { wordIn, writtenHere } = useChineseWriting();
  switch (item.kind) {
    case "line":
      return reader.variant === "dialogue" ? (
        <DialogueTurn reader={reader} line={item.line} />
      ) : (
        <Passage reader={reader} lines={[item.line]} />
      );
    case "paragraph":
      return <Passage reader={reader} lines={item.lines} />;
    case "choice": {
      const choosing = reader.choices.get(index);
      return choosing ? (
        <QuestionCard
          // The word that it asks about stands above it, in its author's own characters.
          question={item.question.question.replace(/\p{Script=Han}+/gu, (word) =>
            writtenHere(wordIn(reader.text.sentences, word)),
          )}
          choosing={choosing}
          onChange={(changed) => reader.choose(index, changed)}
        />
      ) : null;
    }
    case "arrange": {
      const arranging = reader.orders.get(index);
      return arranging ? (
        <ArrangeCard
          translation={reader.text.sentences[item.line]!.translation}
          arranging={arranging}
          onChange={(changed) => reader.arrange(index, changed)}
        />
      ) : null;
    }
    case "end":
      return <LessonEnd reader={reader} />;
  }
});
