import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import {
  CharacterBox,
  Empty,
  NoConnection,
  TourStep,
  useChineseWriting,
  useGuidedTour,
} from "../../../controls/index.ts";
import { hasHan } from "../../../rules/chinese/chineseText.ts";
import { hereOf, type WordHere } from "../../../rules/words/wordHere.ts";
import { WordPicture } from "../words/WordPicture.tsx";
import { WordsInside } from "../words/WordsInside.tsx";
import { CharacterEntry } from "./CharacterEntry.tsx";
import { MoreAboutWord, type EntryProps } from "./MoreAboutWord.tsx";
import { useWordHere } from "./useWord.ts";
import { WordFacts } from "./WordFacts.tsx";
import css from "./entry.module.css";

/** Without the commas of sayings. */
const charactersOf = (word: string) => Array.from(word.replace(/[^\p{L}\p{N}]/gu, ""));

interface WordEntryViewProps {
  here: WordHere;
  /** Shown inside the entry of a longer word. */
  inside?: boolean;
}

/** All that the dictionary tells of one word. */
export const WordEntryView = observer(function WordEntryView({ here, inside = false }: WordEntryViewProps) {
  const { value: details, knowledge, askAgain } = useWordHere(here);
  const { writtenHere } = useChineseWriting();
  if (details === null) return <NoEntry here={here} />;
  const wordHere = details ? hereOf(details) : here;
  if (knowledge === "unreachable")
    return <NoConnection text={`“${writtenHere(here)}” is not on your phone yet.`} onRetry={askAgain} />;
  return charactersOf(here.word).length === 1 ? (
    <CharacterEntry here={wordHere} details={details} inside={inside} />
  ) : (
    <LongWordEntry here={wordHere} details={details} />
  );
});

/** Definitions also mention what has no entry of its own, like 动车组. */
function NoEntry({ here }: { here: WordHere }) {
  const written = useChineseWriting().writtenHere(here);
  return (
    <div className="stack">
      <WordsInside
        here={here}
        title={<p>“{written}” has no entry of its own. These words are in it:</p>}
        none={<Empty title="No such word" text={`“${written}” is not in the dictionary.`} />}
      />
    </div>
  );
}

const LongWordEntry = observer(function LongWordEntry({ here, details }: EntryProps & { here: WordHere }) {
  const { writtenHere, lang } = useChineseWriting();
  const [selected, setSelected] = useState<number>();
  useTapBeside(selected !== undefined, () => setSelected(undefined));
  const simplified = charactersOf(here.word);
  useGuidedTour("components", "components");
  const written = charactersOf(writtenHere(here));
  const syllables = here.pinyin.replace(/,| ·/g, "").split(" ");
  const size = tileSize(simplified.length);
  /** Beside two characters is room for the picture. */
  const isPictured = simplified.length === 2;
  return (
    <>
      <header className={css.word}>
        <div className={css.tiles} role="group" aria-label="Characters of the word">
          {simplified.map((character, index) => {
            const face = (
              <>
                <CharacterBox size={size} state={index === selected ? "now" : "rest"}>
                  <span lang={lang}>{written[index] ?? character}</span>
                </CharacterBox>
                <span className="small">{syllables[index] || "\u00A0"}</span>
              </>
            );
            // Of the T in T恤 there is nothing to tell.
            const tile = hasHan(character) ? (
              <button
                key={index}
                type="button"
                className={css.tile}
                aria-pressed={index === selected}
                aria-label={`About ${written[index] ?? character}`}
                onClick={() => setSelected(index === selected ? undefined : index)}
              >
                {face}
              </button>
            ) : (
              <span key={index} className={css.tile}>
                {face}
              </span>
            );
            if (index > 0) return tile;
            return (
              <TourStep
                key={index}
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
        {details && selected === undefined && (
          <>
            {isPictured && details.icon && <WordPicture icon={details.icon} />}
            <WordFacts details={details} />
          </>
        )}
      </header>
      {selected === undefined ? (
        <MoreAboutWord details={details} isPictured={isPictured} />
      ) : (
        <section className={css.inside} aria-label={`About ${written[selected] ?? simplified[selected]}`}>
          <WordEntryView
            key={selected}
            here={{
              word: simplified[selected]!,
              // In a river's name 黄, Huáng, is "yellow", and no family.
              pinyin: syllables[selected]?.toLowerCase() ?? "",
              form: charactersOf(here.form)[selected] ?? "",
            }}
            inside
          />
        </section>
      )}
    </>
  );
});

const SMALLEST_TILE = 52;
/** The tiles of a word share the width of the page; those of long ones take several rows of about the same length. */
function tileSize(count: number) {
  const width = Math.min(358, document.documentElement.clientWidth - 32);
  for (let rows = 1; ; rows++) {
    const inRow = Math.ceil(count / rows);
    const size = Math.floor((width - 8 * (inRow - 1)) / inRow);
    if (size >= SMALLEST_TILE || inRow === 1) return Math.min(100, size);
  }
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
