import { observer } from "mobx-react-lite";
import { useEffect, useState, type ReactNode } from "react";
import {
  Bone,
  Button,
  CharacterBox,
  Empty,
  LevelFlag,
  Loading,
  TourStep,
  useChineseWriting,
  useGuidedTour,
} from "../../../controls/index.ts";
import type { CharacterStrokes } from "../../../content/strokes.ts";
import type { WordDetails } from "../../../content/words.ts";
import { useLearner } from "../../../data/learner.ts";
import { characterProgressStore } from "../../../data/progress/characterProgressStore.ts";
import { WordProgressRow } from "../levels/WordLevels.tsx";
import { StrokeOrder } from "../strokes/StrokeOrder.tsx";
import { WritingCard } from "../strokes/WritingCard.tsx";
import { useWordText } from "../words/useWordText.ts";
import { WordSound } from "../words/WordSound.tsx";
import { ComponentsCard } from "./ComponentsCard.tsx";
import { WordPicture } from "../words/WordPicture.tsx";
import css from "./entry.module.css";
import { Classifiers } from "./Classifiers.tsx";
import { Definitions } from "./Definitions.tsx";
import { Examples } from "./Examples.tsx";
import { MemoryAid } from "./MemoryAid.tsx";
import { SimilarWords } from "./SimilarWords.tsx";
import { useStrokes, useWord, type Found } from "./useWord.ts";

/** Without the commas of sayings. */
const charactersOf = (word: string) => Array.from(word.replace(/[^\p{L}\p{N}]/gu, ""));

interface WordEntryViewProps {
  word: string;
  /** Shown inside the entry of a longer word. */
  inside?: boolean;
  /** How it is read there: 行 is háng in 银行. */
  pinyin?: string;
}

/** All that the dictionary tells of one word. */
export const WordEntryView = observer(function WordEntryView({
  word,
  inside = false,
  pinyin,
}: WordEntryViewProps) {
  const details = readAs(useWord(word), pinyin);
  if (details === null) {
    return (
      <Empty
        title="No such word"
        text={`“${word}” is not in the dictionary, or can't be had without a connection.`}
      />
    );
  }
  return charactersOf(word).length === 1 ? (
    <CharacterEntry character={word} details={details} inside={inside} />
  ) : (
    <LongWordEntry word={word} details={details} />
  );
});

/** Puts a reading of the word first. */
function readAs(details: Found<WordDetails>, pinyin: string | undefined): Found<WordDetails> {
  if (!details || !pinyin || !details.readings[pinyin]) return details;
  return { ...details, primary: { ...details.primary, pinyin } };
}

interface EntryProps {
  details: Found<WordDetails>;
}

const CharacterEntry = observer(function CharacterEntry({
  character,
  details,
  inside,
}: EntryProps & { character: string; inside: boolean }) {
  const { toPreferredScript } = useChineseWriting();
  const { autoPlayStrokes } = useLearner().settings.value;
  const written = toPreferredScript(character);
  const strokes = useStrokes(written);
  const [isWriting, setIsWriting] = useState(false);
  useGuidedTour(strokes && !inside ? "strokes" : undefined, "strokes");
  const toggle = strokes && (
    <Button
      kind="quiet"
      short
      icon={isWriting ? "x" : "pencil-line"}
      className={isWriting ? css.stop : ""}
      onClick={() => setIsWriting(!isWriting)}
    >
      {isWriting ? "Stop writing" : "Write it"}
    </Button>
  );
  return (
    <>
      <header className={css.hero}>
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
                <span className={strokes === undefined ? css.pending : undefined}>{written}</span>
              )}
            </CharacterBox>
          </TourStep>
        )}
        <div className="stack">
          {details ? <Facts details={details} large /> : <Bone width={120} height={30} />}
          {!isWriting && toggle}
        </div>
        {isWriting && toggle}
      </header>
      {SPOKEN[character] && <p className="small dim">{SPOKEN[character]}</p>}
      {strokes && isWriting && <PractiseWriting strokes={strokes} word={character} />}
      <MoreAboutWord details={details}>{strokes && <MemoryAid strokes={strokes} />}</MoreAboutWord>
    </>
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
  return <WritingCard strokes={strokes} invitesAgain onWritten={note} />;
}

const LongWordEntry = observer(function LongWordEntry({ word, details }: EntryProps & { word: string }) {
  const { traditionalOf, toPreferredScript, lang } = useChineseWriting();
  const [selected, setSelected] = useState<number>();
  useTapBeside(selected !== undefined, () => setSelected(undefined));
  const simplified = charactersOf(word);
  useGuidedTour("components", "components");
  const written = charactersOf((traditionalOf && details?.traditional) || toPreferredScript(word));
  const syllables = details?.primary.pinyin?.split(" ") ?? [];
  const size = tileSize(simplified.length);
  return (
    <>
      <header className={css.word}>
        <div className={css.tiles} role="group" aria-label="Characters of the word">
          {simplified.map((character, place) => {
            const tile = (
              <button
                key={place}
                type="button"
                className={css.tile}
                aria-pressed={place === selected}
                aria-label={`About ${character}`}
                onClick={() => setSelected(place === selected ? undefined : place)}
              >
                <CharacterBox size={size} state={place === selected ? "now" : "rest"}>
                  <span lang={lang}>{written[place] ?? character}</span>
                </CharacterBox>
                <span className="small">{syllables[place] ?? "\u00A0"}</span>
              </button>
            );
            if (place > 0) return tile;
            return (
              <TourStep
                key={place}
                tourKey="components"
                title="Word component"
                description="Tap each character in the word to see its meaning, stroke order, definitions and more"
                targetRadius={25}
              >
                {tile}
              </TourStep>
            );
          })}
        </div>
        {details && selected === undefined && <Facts details={details} />}
      </header>
      {selected === undefined ? (
        <MoreAboutWord details={details} />
      ) : (
        <section className={css.inside} aria-label={`About ${simplified[selected]}`}>
          <WordEntryView key={selected} word={simplified[selected]!} pinyin={syllables[selected]} inside />
        </section>
      )}
    </>
  );
});

/** The tiles of a word share the width of the page; those of long sayings scroll. */
function tileSize(count: number) {
  const width = Math.min(358, document.documentElement.clientWidth - 32);
  return Math.max(52, Math.min(100, (width - 8 * (count - 1)) / count));
}

/** A tap on empty space of the page closes what lies open on it. */
function useTapBeside(isOpen: boolean, close: () => void) {
  useEffect(() => {
    if (!isOpen) return;
    const tapped = ({ target }: MouseEvent) => {
      if (target instanceof Element && target.closest("main") && !target.closest("button, a, section"))
        close();
    };
    document.addEventListener("click", tapped);
    return () => document.removeEventListener("click", tapped);
  });
}

/** How it sounds, its level, and what the learner knows of it. */
const Facts = observer(function Facts({ details, large }: { details: WordDetails; large?: boolean }) {
  const progress = useLearner().words.records.get(details.word);
  const { word, primary, hskLevel } = details;
  const pinyin = primary.pinyin ?? "";
  const wordText = useWordText();
  const written = wordText(word, details.traditional);
  const { lang } = useChineseWriting();
  return (
    <>
      {written.includes(" | ") && (
        <p className="zh card-size" lang={lang}>
          {written}
        </p>
      )}
      <p className={large ? css.reading : css.facts}>
        {large && <span>{pinyin}</span>}
        <WordSound word={word} pinyin={pinyin} />
        {!large && hskLevel > 0 && <LevelFlag level={hskLevel} />}
      </p>
      {large && hskLevel > 0 && (
        <p>
          <LevelFlag level={hskLevel} />
        </p>
      )}
      {progress && progress.userWordLevel >= 0 && (
        <div>
          <WordProgressRow progress={progress} hskLevel={hskLevel} showAll={!large} />
        </div>
      )}
    </>
  );
});

/** `children` stand after the definitions. */
function MoreAboutWord({ details, children }: EntryProps & { children?: ReactNode }) {
  if (!details) {
    return (
      <Loading>
        <Bone height={130} />
      </Loading>
    );
  }
  const { word, icon, classifiers, components } = details;
  return (
    <>
      {icon && <WordPicture icon={icon} className={css.picture} />}
      <Definitions key={word} details={details} />
      {children}
      {classifiers && <Classifiers words={classifiers} />}
      {components && <ComponentsCard details={details} editable />}
      <SimilarWords details={details} />
      <Examples details={details} />
    </>
  );
}
