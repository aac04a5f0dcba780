import { useState } from "react";
import {
  AnswerMark,
  Card,
  RoundButton,
  takeFocus,
  useArrowKeys,
  useChineseWriting,
} from "../../../controls/index.ts";
import { escaped } from "../../../rules/escaped.ts";
import { compare, placeTile, sentenceOf, takeBack, wordsOf, type Arranging } from "./arranging.ts";
import { useDragging } from "./useDragging.ts";
import styles from "./ArrangeCard.module.css";

/** Short meanings below the words that still lie in the bank. */
export interface Hints {
  /** By the place in the line: 得 may stand there twice. */
  meaningOf(index: number): string | undefined;
  /** Words that the learner should know stand first, and tell their meaning only when asked. */
  isFamiliar(word: string): boolean;
}

interface ArrangeCardProps {
  /** What the sentence means; without it the learner goes by ear. */
  translation?: string;
  arranging: Arranging;
  onChange: (arranging: Arranging) => void;
  hints?: Hints;
}

/** Words to tap or drag into the answer line. */
export function ArrangeCard({ translation, arranging, onChange, hints }: ArrangeCardProps) {
  const { lang, writtenLine } = useChineseWriting();
  const { line, tiles, placed, verdict, explanation } = arranging;
  const written = writtenLine(line);
  const textOf = (tile: number) => written[tiles[tile]!.index];
  const sentence = sentenceOf(arranging);
  const answerKeys = useArrowKeys<HTMLDivElement>();
  const bankKeys = useArrowKeys<HTMLDivElement>();
  const { drag, moved, handlers } = useDragging(answerKeys.ref, (tile, at) =>
    onChange(at === null ? takeBack(arranging, tile) : placeTile(arranging, tile, at)),
  );
  const [showsAllHints, setShowsAllHints] = useState(false);
  const isFamiliar = (tile: number) => hints?.isFamiliar(tiles[tile]!.word) ?? true;
  const familiarFirst = (order: readonly number[]) =>
    order.toSorted((one, other) => Number(isFamiliar(other)) - Number(isFamiliar(one)));
  const shuffled = familiarFirst([...tiles.keys()]);
  // Chance may leave the words as they stand in the sentence, and then there is nothing to do.
  const isInOrder = shuffled.map((tile) => tiles[tile]!.word).join("") === sentence;
  const bank = isInOrder ? familiarFirst([...tiles.keys()].toReversed()) : shuffled;

  const isJudged = verdict !== undefined && verdict !== "notJudged";
  const pieces = verdict && compare(wordsOf(arranging), verdict === "wrong" ? sentence : "");
  return (
    <Card className={styles.card}>
      <div className={styles.task}>
        <div className="grow">
          <p ref={takeFocus} className="small dim">
            {translation ? "Translate this sentence" : "Match sentence to audio"}
          </p>
          {translation && <p className={styles.translation}>{translation}</p>}
        </div>
        {hints && !verdict && (
          <RoundButton
            kind="flat"
            icon={showsAllHints ? "eye" : "eye-slash"}
            label="Show the meaning of every word"
            pressed={showsAllHints}
            onClick={() => setShowsAllHints(!showsAllHints)}
          />
        )}
      </div>
      <div {...answerKeys} className={styles.line} lang={lang} aria-label="Your answer" role="group">
        {placed.map((tile, index) => (
          <button
            type="button"
            key={tile}
            data-place={index}
            className={[
              styles.word,
              drag?.at === index && drag.tile !== tile && styles.gap,
              verdict === "notJudged" && styles.unjudged,
              isJudged && (verdict !== "wrong" || pieces?.[index]?.fits ? styles.right : styles.wrong),
            ]
              .filter(Boolean)
              .join(" ")}
            style={moved(tile)}
            disabled={verdict !== undefined}
            {...(!verdict && handlers(tile, () => onChange(takeBack(arranging, tile))))}
          >
            {textOf(tile)}
          </button>
        ))}
        {isJudged && <AnswerMark right={verdict !== "wrong"} />}
      </div>
      {explanation && <p>{inScript(explanation, line.tSimplified, written)}</p>}
      {verdict === "wrong" && <p className="small dim">The words in red stand elsewhere in the sentence:</p>}
      {(verdict === "wrong" || verdict === "notJudged") && (
        <p className="zh card-size solution" lang={lang}>
          {written.join("")}
        </p>
      )}
      {verdict === "notJudged" && (
        <p className="small dim">
          Your order is another than the text’s. It may be right, so it costs nothing.
        </p>
      )}
      {!verdict && (
        <div {...bankKeys} className={styles.bank} lang={lang} aria-label="Words" role="group">
          {bank.map((tile) => {
            const hint =
              showsAllHints || !isFamiliar(tile) ? hints?.meaningOf(tiles[tile]!.index) : undefined;
            const content = (
              <>
                {textOf(tile)}
                {hint && <small lang="en">{hint}</small>}
              </>
            );
            return placed.includes(tile) ? (
              <span key={tile} className={styles.empty}>
                {content}
              </span>
            ) : (
              <button
                type="button"
                key={tile}
                className={styles.word}
                style={moved(tile)}
                {...handlers(tile, () => onChange(placeTile(arranging, tile)))}
              >
                {content}
              </button>
            );
          })}
        </div>
      )}
    </Card>
  );
}

/** An explanation speaks of the words of the sentence: they look as they do there. */
function inScript(explanation: string, words: readonly string[], written: readonly string[]) {
  const longestFirst = words.toSorted((one, other) => other.length - one.length);
  const anyWord = new RegExp(longestFirst.map(escaped).join("|"), "gu");
  return explanation.replace(anyWord, (word) => written[words.indexOf(word)]!);
}
