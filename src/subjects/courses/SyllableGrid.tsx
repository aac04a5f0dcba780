import { useState } from "react";
import type { WordHere } from "../../rules/words/wordHere.ts";
import { SyllableCard } from "./SyllableCard.tsx";
import type { TonedSyllable } from "./tones.ts";
import css from "./pages/tones.module.css";

interface SyllableGridProps {
  syllables: readonly TonedSyllable[];
  onAllPlayed: () => void;
  onCharacter?: (here: WordHere) => void;
  parted?: boolean;
}

/** Syllables to compare, until each has been heard. */
export function SyllableGrid({ syllables, onAllPlayed, onCharacter, parted }: SyllableGridProps) {
  const [played, setPlayed] = useState<ReadonlySet<TonedSyllable>>(new Set());
  const play = (syllable: TonedSyllable) => {
    const after = new Set(played).add(syllable);
    setPlayed(after);
    if (after.size === syllables.length) onAllPlayed();
  };
  return (
    <div className={css.four}>
      {syllables.map((syllable) => (
        <SyllableCard
          key={syllable.pinyin}
          syllable={syllable}
          onHeard={() => play(syllable)}
          parted={parted}
          {...(onCharacter && { onCharacter })}
        />
      ))}
    </div>
  );
}
