import { Fragment, useEffect, useLayoutEffect, useRef, useState } from "react";
import {
  prefersReducedMotion,
  MeaningText,
  Tile,
  useChineseWriting,
  type AnswerState,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { involves } from "../../../rules/words/exercises.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import { AnsweredWord } from "./AnsweredWord.tsx";
import { ExerciseFrame } from "./ExerciseFrame.tsx";
import type { ExerciseProps } from "./exerciseProps.ts";
import {
  beginMatching,
  forgetMistake,
  isMatched,
  partnersInOrder,
  tapTile,
  type MatchingColumn,
  type Matching,
} from "./matching.ts";
import { fetchSounds, sayWord } from "./saying.ts";
import styles from "./MatchingPairs.module.css";

/** How long two tiles that don't belong together show it. */
const MISTAKE_SHOWS = 1000;

/** Words on the left, their pinyin or meanings on the right. */
export function MatchingPairs({ exercise, training }: ExerciseProps) {
  const { type, pairs = [] } = exercise;
  const learner = useLearner();
  const { writtenHere } = useChineseWriting();
  const [matching, setMatching] = useState(() => beginMatching(pairs.length, learner.surroundings.random));
  const { mistake } = matching;
  useEffect(() => {
    if (!mistake) return;
    const timer = setTimeout(() => setMatching(forgetMistake), MISTAKE_SHOWS);
    return () => clearTimeout(timer);
  }, [mistake]);

  useEffect(() => {
    const words = pairs.map(({ word }) => word);
    void fetchSounds(learner, words);
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the exercise appears
  }, []);

  // The column that sounds is the one whose sound doesn't tell its partner.
  const sounding: MatchingColumn = involves(type, "pinyin") ? "partners" : "words";
  const tap = (column: MatchingColumn, pair: number) => {
    const { word } = pairs[pair]!;
    if (column === sounding && matching.chosen[column] !== pair && learner.settings.value.audioPlayback) {
      void sayWord(learner, word);
    }
    const after = tapTile(matching, column, pair);
    setMatching(after.matching);
    if (!after.attempt) return;
    // Not the tile tapped last, which may be the partner of another word.
    const { pair: tried, isCorrect } = after.attempt;
    training.answer(pairs[tried]!.word, isCorrect, { quietly: true });
  };

  const isSolved = isMatched(matching);
  const partners = partnersInOrder(matching);
  const columns = useSorting(matching);
  return (
    <ExerciseFrame
      exercise={exercise}
      task="Select the matching pairs"
      verdict={isSolved ? "right" : undefined}
      onNext={training.next}
      feedback={
        <div className="stack">
          {pairs.map(({ word }) => (
            <AnsweredWord key={word.word} word={word} />
          ))}
        </div>
      }
    >
      <div ref={columns} className={styles.columns} data-solved={isSolved}>
        {matching.order.words.map((word, row) => {
          const partner = partners[row]!;
          return (
            <Fragment key={word}>
              <Tile
                markInCorner
                chinese
                state={stateOf(matching, "words", word)}
                onClick={() => tap("words", word)}
              >
                {writtenHere(hereAsked(pairs[word]!.word))}
              </Tile>
              <Tile
                markInCorner
                state={stateOf(matching, "partners", partner)}
                onClick={() => tap("partners", partner)}
              >
                {sounding === "words" ? (
                  <MeaningText text={pairs[partner]!.partner} />
                ) : (
                  pairs[partner]!.partner
                )}
              </Tile>
            </Fragment>
          );
        })}
      </div>
    </ExerciseFrame>
  );
}

const SORTING = { duration: 400, easing: "ease-in-out" };
/** Once all are found, each partner glides to its word. The words stay where they are. */
function useSorting(matching: Matching) {
  const columns = useRef<HTMLDivElement>(null);
  const isSolved = isMatched(matching);
  useLayoutEffect(() => {
    if (!isSolved || prefersReducedMotion()) return;
    const tiles = [...columns.current!.children] as HTMLElement[];
    matching.order.words.forEach((pair, row) => {
      const [now, before] = [tiles[row * 2]!, tiles[matching.order.partners.indexOf(pair) * 2]!];
      const way = `${before.offsetLeft - now.offsetLeft}px ${before.offsetTop - now.offsetTop}px`;
      tiles[row * 2 + 1]!.animate({ translate: [way, "0 0"] }, SORTING);
    });
  }, [isSolved, matching.order]);
  return columns;
}

function stateOf({ chosen, matched, mistake }: Matching, column: MatchingColumn, pair: number): AnswerState {
  if (matched.has(pair)) return "right";
  if (mistake?.[column] === pair) return "wrong";
  return chosen[column] === pair ? "on" : "rest";
}
