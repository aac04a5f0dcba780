import { useRef, useState, type MouseEvent, type PointerEvent } from "react";
import {
  AnswerMark,
  Card,
  RoundButton,
  takeFocus,
  useArrowKeys,
  useChineseWriting,
} from "../../../controls/index.ts";
import { compare, placeTile, takeBack, type Arranging } from "./arranging.ts";
import styles from "./ArrangeCard.module.css";

/** Short meanings below the words that still lie in the bank. */
export interface Hints {
  meaningOf(word: string): string | undefined;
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

interface Drag {
  readonly tile: number;
  readonly x: number;
  readonly y: number;
  /** Where it would go: before the tile that lies there. */
  readonly at: number | null;
}

/** A finger that moved less has tapped. */
const DRAG_FROM = 8;

/** Words to tap or drag into the answer line. */
export function ArrangeCard({ translation, arranging, onChange, hints }: ArrangeCardProps) {
  const { lang } = useChineseWriting();
  const { tiles, placed, verdict, explanation, sentence, model } = arranging;
  const answerKeys = useArrowKeys<HTMLDivElement>();
  const bankKeys = useArrowKeys<HTMLDivElement>();
  const start = useRef({ x: 0, y: 0 });
  const [drag, setDrag] = useState<Drag | null>(null);
  const wasDragged = useRef(false);
  const [showsAllHints, setShowsAllHints] = useState(false);
  const isFamiliar = (tile: number) => hints?.isFamiliar(tiles[tile]!.word) ?? true;
  const familiarFirst = (order: readonly number[]) =>
    order.toSorted((one, other) => Number(isFamiliar(other)) - Number(isFamiliar(one)));
  const textOf = (order: readonly number[]) => order.map((tile) => tiles[tile]!.text).join("");
  const shuffled = familiarFirst([...tiles.keys()]);
  // Chance may leave the words as they stand in the sentence, and then there is nothing to do.
  const bank = textOf(shuffled) === sentence ? familiarFirst([...tiles.keys()].toReversed()) : shuffled;

  const placeBelow = (x: number, y: number) => {
    const line = answerKeys.ref.current!;
    const box = line.getBoundingClientRect();
    if (x < box.left || x > box.right || y < box.top - 20 || y > box.bottom + 20) return null;
    const others = [...line.querySelectorAll<HTMLElement>("[data-place]")];
    const before = others.findIndex((other) => {
      const { left, width, top, bottom } = other.getBoundingClientRect();
      return y < top || (y <= bottom && x < left + width / 2);
    });
    return before < 0 ? others.length : before;
  };

  const handlers = (tile: number, tap: () => void) =>
    verdict
      ? {}
      : {
          onPointerDown: (event: PointerEvent) => {
            start.current = { x: event.clientX, y: event.clientY };
            wasDragged.current = false;
            event.currentTarget.setPointerCapture(event.pointerId);
          },
          onPointerMove: ({ clientX: x, clientY: y, currentTarget, pointerId }: PointerEvent) => {
            if (!currentTarget.hasPointerCapture(pointerId)) return;
            const [dx, dy] = [x - start.current.x, y - start.current.y];
            if (!drag && Math.hypot(dx, dy) < DRAG_FROM) return;
            wasDragged.current = true;
            setDrag({ tile, x: dx, y: dy, at: placeBelow(x, y) });
          },
          onPointerUp: () => {
            if (!drag) return;
            setDrag(null);
            onChange(drag.at === null ? takeBack(arranging, tile) : placeTile(arranging, tile, drag.at));
          },
          onPointerCancel: () => setDrag(null),
          // With a mouse a drag ends in a click as well, when the word lies there already; keyboards only click.
          onClick: ({ detail }: MouseEvent) => (detail > 0 && wasDragged.current) || tap(),
        };

  const moved = (tile: number) =>
    drag?.tile === tile ? { transform: `translate(${drag.x}px, ${drag.y}px)`, zIndex: 2 } : undefined;

  const isJudged = verdict !== undefined && verdict !== "notJudged";
  const pieces =
    verdict &&
    compare(
      placed.map((tile) => tiles[tile]!.text),
      verdict === "wrong" ? sentence : "",
    );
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
        {placed.map((tile, place) => (
          <button
            type="button"
            key={tile}
            data-place={place}
            className={[
              styles.word,
              drag?.at === place && drag.tile !== tile && styles.gap,
              isJudged && (verdict !== "wrong" || pieces?.[place]?.fits ? styles.right : styles.wrong),
            ]
              .filter(Boolean)
              .join(" ")}
            style={moved(tile)}
            disabled={verdict !== undefined}
            {...handlers(tile, () => onChange(takeBack(arranging, tile)))}
          >
            {tiles[tile]!.text}
          </button>
        ))}
        {isJudged && <AnswerMark right={verdict !== "wrong"} />}
      </div>
      {explanation && <p>{explanation}</p>}
      {verdict === "wrong" && <p className="small dim">The words in red stand elsewhere in the sentence:</p>}
      {(verdict === "wrong" || verdict === "notJudged") && (
        <p className="zh card-size" lang={lang}>
          {model}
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
            const { text, word } = tiles[tile]!;
            const hint = showsAllHints || !isFamiliar(tile) ? hints?.meaningOf(word) : undefined;
            const content = (
              <>
                {text}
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
