import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Icon, LevelFlag, useChineseWriting, WordLevelBadge } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { SaveStar } from "./SaveStar.tsx";
import { useWordText } from "./useWordText.ts";
import { WordSound } from "./WordSound.tsx";
import css from "./words.module.css";

interface WordHeadlineProps {
  here: WordHere;
  /** All that it may be: 面 is 麵 and 面. */
  traditional?: string | undefined;
  hskLevel?: number | undefined;
  /** Stands behind its level, and says how well the word is known. */
  children?: ReactNode;
}

/** The head of a word that is shown on its own. A tap on it opens its entry. */
export const WordHeadline = observer(function WordHeadline(props: WordHeadlineProps) {
  const { here, traditional = here.form || undefined, hskLevel = 0, children } = props;
  const { word, pinyin } = here;
  const progress = useLearner().wordProgress.records.get(word);
  const wordText = useWordText();
  const { lang } = useChineseWriting();
  const open = () => journeys().openWordEntry(here);
  return (
    <header className={css.headline}>
      <div>
        {!children && <WordLevelBadge wordLevel={progress?.userWordLevel ?? -1} size="small" />}
        <button type="button" className={css.name} lang={lang} onClick={open}>
          {wordText(word, traditional)}
          <Icon name="caret-right" size="small" />
        </button>
        <span className={css.star}>
          <SaveStar here={here} />
        </span>
      </div>
      <div>
        <WordSound here={here} />
        <button type="button" onClick={open}>
          {pinyin}
        </button>
        {hskLevel > 0 && <LevelFlag level={hskLevel} />}
        {children}
      </div>
    </header>
  );
});
