import { Icon, PinyinSyllable, ToneContour, useChineseWriting } from "../../controls/index.ts";
import type { WordHere } from "../../rules/words/wordHere.ts";
import { BigCharacters } from "./LessonText.tsx";
import { Listen } from "./Listen.tsx";
import { TONES, type TonedSyllable } from "./tones.ts";
import css from "./pages/tones.module.css";

interface SyllableCardProps {
  syllable: TonedSyllable;
  onHeard: () => void;
  /** A tap on the character itself, which otherwise says the syllable like the rest of the card. */
  onCharacter?: (here: WordHere) => void;
  /** Its initial, final and tone have a colour each. */
  parted?: boolean;
  /** Says that the character can be tapped. */
  showHint?: boolean;
}

/** A character with its syllable and how that moves. */
export function SyllableCard({ syllable, onHeard, onCharacter, parted, showHint }: SyllableCardProps) {
  const { word, pinyin, tone } = syllable;
  const { writtenHere } = useChineseWriting();
  const here = { word, pinyin, form: "" };
  const { key, colour } = TONES[tone];
  const character = <BigCharacters>{word}</BigCharacters>;
  return (
    <div className={css.card} style={{ "--colour": colour }}>
      {onCharacter ? (
        <button
          type="button"
          className={css.character}
          aria-label={`Meaning of ${writtenHere(here)}`}
          onClick={() => onCharacter(here)}
        >
          {character}
          {showHint && (
            <span className={css.hint}>
              Tap to see the meaning
              <Icon name="arrow-down" size="small" />
            </span>
          )}
        </button>
      ) : (
        character
      )}
      <span className={css.swatch}>
        <ToneContour tone={tone} />
      </span>
      <span className={css.sound}>{parted ? <PinyinSyllable syllable={pinyin} /> : pinyin}</span>
      <Listen spoken={syllable} label={`${pinyin}, ${key} tone`} onHeard={onHeard} className={css.say}>
        {null}
      </Listen>
    </div>
  );
}
