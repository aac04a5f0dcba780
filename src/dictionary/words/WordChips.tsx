/*
 * Shows a group of toggle buttons, one for each word, above a single card. The chosen place is the
 * only state: it picks the word that the card explains, and the pressed button is found by
 * comparing with that same word.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { useChineseWriting } from "../../controls/index.ts";
import type { WordDetails } from "../../content/words.ts";
import { WordCard } from "./WordCard.tsx";
import css from "./words.module.css";

/** Several words side by side; the chosen one is explained below them. */
export const WordChips = observer(function WordChips({ words }: { words: readonly WordDetails[] }) {
  const { toPreferredScript, lang } = useChineseWriting();
  const [chosen, setChosen] = useState(0);
  // A place beyond the end falls back to the first word: with place 3 and two words left, words[3]
  // is undefined and words[0] is shown. Only an empty list leaves nothing to render.
  const shown = words[chosen] ?? words[0];
  if (!shown) return null;
  return (
    <>
      <div className={css.choice} role="group" aria-label="Words">
        {words.map((details, place) => (
          <button
            key={details.word}
            type="button"
            className={css.chip}
            lang={lang}
            aria-pressed={details === shown}
            onClick={() => setChosen(place)}
          >
            {toPreferredScript(details.word)}
          </button>
        ))}
      </div>
      <WordCard key={shown.word} details={shown} />
    </>
  );
});
