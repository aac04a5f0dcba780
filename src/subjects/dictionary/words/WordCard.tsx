import { observer } from "mobx-react-lite";
import { Chip, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { WordGloss } from "../../../rules/texts/texts.ts";
import { hereOf, type WordHere } from "../../../rules/words/wordHere.ts";
import { isStudied, type WordProgress } from "../../../rules/words/wordProgress.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { isSaidFirst } from "../definitions/definition.ts";
import { Classifiers } from "../entry/Classifiers.tsx";
import { ComponentsCard } from "../entry/ComponentsCard.tsx";
import { Definitions } from "../entry/Definitions.tsx";
import { SimilarWords } from "../entry/SimilarWords.tsx";
import { usePartsAsWritten } from "../entry/useWord.ts";
import { WordProgressRow } from "../levels/WordLevels.tsx";
import { WordHeadline } from "./WordHeadline.tsx";

interface WordCardProps {
  details: WordDetails;
  /** Without the word's own head, where one stands already. */
  headless?: boolean;
  /** What it means in the sentence where it was tapped. */
  meaning?: WordGloss | undefined;
}

/** A word in short: how well it is known, what it means and what it is made of. */
export const WordCard = observer(function WordCard({ details, headless, meaning }: WordCardProps) {
  const { word, traditional, hskLevel, classifiers } = details;
  const { traditionalOf } = useChineseWriting();
  const components = usePartsAsWritten(word, (traditionalOf && traditional) || word) ?? details.components;
  const standing = standingOf(useLearner().wordProgress.records.get(word), hskLevel, traditional);
  return (
    <div className="stack">
      {headless ? (
        standing && <div>{standing}</div>
      ) : (
        <WordHeadline here={hereOf(details)} traditional={traditional} hskLevel={hskLevel}>
          {standing}
        </WordHeadline>
      )}
      <MeaningHere meaning={meaning} details={details} />
      <div>
        <Definitions key={word} details={details} inText />
        {classifiers && <Classifiers words={classifiers} />}
        {components && <ComponentsCard details={{ ...details, components }} />}
        <SimilarWords details={details} />
      </div>
    </div>
  );
});

/** The head of the card, with what the phone knows at once: nothing in it moves when the rest comes. */
export const ComingHeadline = observer(function ComingHeadline({ here }: { here: WordHere }) {
  const progress = useLearner().wordProgress.records.get(here.word);
  return (
    <WordHeadline here={here} hskLevel={progress?.hskLevel}>
      {standingOf(progress, progress?.hskLevel, here.form)}
    </WordHeadline>
  );
});

/** How well it is known, once it was practised. */
const standingOf = (progress: WordProgress | undefined, hskLevel = 0, traditional = "") =>
  progress &&
  isStudied(progress) && (
    <WordProgressRow progress={progress} hskLevel={hskLevel} traditional={traditional} />
  );

/**
 * What a word means in its line, unless the dictionary begins with the same. A guess says so, in the words that stand below
 * its line.
 */
export const MeaningHere = ({
  meaning,
  details,
}: {
  meaning: WordGloss | undefined;
  details?: WordDetails | null;
}) =>
  meaning &&
  !(details && isSaidFirst(details, meaning.text)) &&
  (meaning.isGuess ? (
    <p>
      <span className="dim">Word by word:</span> {meaning.text}
    </p>
  ) : (
    <div>
      <Chip kind="on" wraps>
        {meaning.text}
      </Chip>
    </div>
  ));
