import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  Bone,
  Button,
  CharacterBox,
  showAll,
  TourStep,
  useChineseWriting,
  useGuidedTour,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { characterProgressStore } from "../../../learner/progress/characterProgressStore.ts";
import type { CharacterStrokes } from "../../../rules/words/strokes.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { StrokeOrder } from "../strokes/StrokeOrder.tsx";
import { WritingCard } from "../strokes/WritingCard.tsx";
import { MemoryAid } from "./MemoryAid.tsx";
import { type EntryProps, MoreAboutWord } from "./MoreAboutWord.tsx";
import { usePartsOf, useStrokes } from "./useWord.ts";
import { WordFacts } from "./WordFacts.tsx";
import css from "./entry.module.css";

export const CharacterEntry = observer(function CharacterEntry({
  here,
  details,
  inside,
}: EntryProps & { here: WordHere; inside: boolean }) {
  const { writtenHere } = useChineseWriting();
  const { autoPlayStrokes } = useLearner().settings.value;
  const { word: character } = here;
  const written = writtenHere(here);
  const { value: strokes, knowledge } = useStrokes(written);
  const parts = usePartsOf(written === character ? undefined : strokes);
  const [isWriting, setIsWriting] = useState(false);
  useGuidedTour(strokes && !inside ? "strokes" : undefined, "strokes");
  // Keeps its place while the strokes are coming.
  const toggle = (strokes || knowledge === "loading") && (
    <Button
      kind="quiet"
      short
      disabled={!strokes}
      icon={isWriting ? "x" : "pencil-line"}
      onClick={() => setIsWriting(!isWriting)}
    >
      {isWriting ? "Stop writing" : "Write it"}
    </Button>
  );
  const head = (
    <>
      <header className={isWriting ? `${css.hero} ${css.writing}` : css.hero}>
        {!isWriting && (
          <TourStep
            tourKey="strokes"
            title="Character stroke order"
            description="Tap to play the stroke order animation for this character"
            targetRadius={25}
          >
            <CharacterBox size={140}>
              {strokes ? (
                <StrokeOrder key={written} strokes={strokes} autoPlay={autoPlayStrokes && !inside} />
              ) : (
                <span className={knowledge === "loading" ? css.pending : undefined}>{written}</span>
              )}
            </CharacterBox>
          </TourStep>
        )}
        <div className="stack">
          {details ? <WordFacts details={details} large /> : <Bone width={120} height={30} />}
          {!isWriting && toggle}
        </div>
        {isWriting && toggle}
      </header>
      {SPOKEN[character] && <p className="small dim">{SPOKEN[character]}</p>}
      {strokes && isWriting && <PractiseWriting strokes={strokes} word={character} />}
    </>
  );
  return (
    <MoreAboutWord details={details} head={head} parts={written === character ? undefined : parts}>
      {strokes && <MemoryAid strokes={strokes} />}
    </MoreAboutWord>
  );
});

/** Pinyin keeps the tone of the dictionary; these two are spoken by their neighbours. */
const SPOKEN: Readonly<Record<string, string>> = {
  一: "Spoken yí before a fourth tone (yí dìng), yì before the other tones (yì tiān), and yī when you count.",
  不: "Spoken bú before a fourth tone (bú shì), otherwise bù.",
};

/** Writing it well counts once for as long as the card is open. */
function PractiseWriting({ strokes, word }: { strokes: CharacterStrokes; word: string }) {
  const characters = useLearner().use(characterProgressStore);
  const [isDone, setIsDone] = useState(false);
  const note = (isGood: boolean) => {
    if (!isGood || isDone) return;
    setIsDone(true);
    characters.written(strokes.character, word, true);
  };
  return (
    <div ref={showAll}>
      <WritingCard strokes={strokes} invitesAgain onWritten={note} />
    </div>
  );
}
