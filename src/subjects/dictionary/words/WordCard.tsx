import { observer } from "mobx-react-lite";
import { type ReactNode, useCallback } from "react";
import { AnnotatedSentence, Bone, Chip, Loading, NoConnection, Sheet } from "../../../controls/index.ts";
import { isSomebody } from "../../../rules/dictionary/index.ts";
import { foldDiacritics } from "../../../rules/chinese/pinyin.ts";
import { isStudied } from "../../../rules/words/wordProgress.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { ComponentsCard } from "../entry/ComponentsCard.tsx";
import { Classifiers } from "../entry/Classifiers.tsx";
import { Definitions } from "../entry/Definitions.tsx";
import { SimilarWords } from "../entry/SimilarWords.tsx";
import { useWordAs } from "../entry/useWord.ts";
import { WordProgressRow } from "../levels/WordLevels.tsx";
import { wordFromEntry } from "./shownWord.ts";
import { WordHeadline } from "./WordHeadline.tsx";
import { WordRow } from "./WordRow.tsx";
import { WordSound } from "./WordSound.tsx";

interface WordCardProps {
  details: WordDetails;
  /** Without the word's own head, where one stands already. */
  headless?: boolean;
  /** What it means in the sentence where it was tapped. */
  here?: string;
}

/** A word in short: how well it is known, what it means and what it is made of. */
export const WordCard = observer(function WordCard({ details, headless, here }: WordCardProps) {
  const { word, hskLevel, classifiers, components } = details;
  const progress = useLearner().words.records.get(word);
  return (
    <div className="stack">
      {!headless && <WordHeadline details={details} />}
      <Meaning here={here} />
      {progress && isStudied(progress) && (
        <div>
          <WordProgressRow progress={progress} hskLevel={hskLevel} />
        </div>
      )}
      <div>
        <Definitions key={word} details={details} />
        {classifiers && <Classifiers words={classifiers} />}
        {components && <ComponentsCard details={details} />}
        <SimilarWords details={details} />
      </div>
    </div>
  );
});

interface WordSheetProps {
  /** In simplified characters; undefined closes the sheet. */
  word: string | undefined;
  onClose: () => void;
  /** How it is read in the text: stands there until the rest has come. */
  pinyin?: string;
  /** What it means there. */
  here?: string;
  /** The text behind stays in use. Then the page closes the sheet on a tap elsewhere and on the phone's back. */
  openBehind?: boolean;
  /** What can be done with the word where it was tapped. */
  foot?: ReactNode;
}

/** The word that was tapped in a text. */
export function WordSheet({ word, pinyin, here, onClose, openBehind = false, foot }: WordSheetProps) {
  return (
    <Sheet
      open={word !== undefined}
      onClose={onClose}
      title={word ?? "Word"}
      titleHidden
      stops={[0.6, 1]}
      openBehind={openBehind}
      foot={foot}
    >
      {word !== undefined && <SheetWord key={word} word={word} pinyin={pinyin} here={here} />}
    </Sheet>
  );
}

function SheetWord({ word, pinyin = "", here }: Pick<WordSheetProps, "pinyin" | "here"> & { word: string }) {
  const { value: details, knowledge, askAgain } = useWordAs(word, pinyin);
  if (details !== undefined && isSomebody(word, pinyin, Object.keys(details?.readings ?? {})))
    return <Name name={word} pinyin={pinyin} />;
  if (details) return <WordCard details={details} here={here} />;
  if (details === null) return <MadeWord word={word} pinyin={pinyin} here={here} />;
  return (
    <>
      {pinyin && <AnnotatedSentence words={[word]} pinyin={[pinyin]} />}
      {knowledge === "unreachable" ? (
        <NoConnection text={`“${word}” is not on your phone yet.`} onRetry={askAgain} />
      ) : (
        <Loading>
          <Bone height={130} />
        </Loading>
      )}
    </>
  );
}

/** 试试, 两百 and 电费 stand in no dictionary, but the words in them do. */
const MadeWord = observer(function MadeWord({
  word,
  pinyin = "",
  here,
}: Pick<WordSheetProps, "pinyin" | "here"> & { word: string }) {
  const learner = useLearner();
  const words = learner.use(wordRepository);
  const { value: parts } = useAnswer(useCallback(() => words.wordsIn(word), [words, word]));
  return (
    <div className="stack">
      <Spoken word={word} pinyin={pinyin} />
      <Meaning here={here} />
      {parts?.length === 0 && <p className="dim">“{word}” is not in the dictionary.</p>}
      {parts?.map((part) => (
        <WordRow
          key={part.simplified}
          word={wordFromEntry(part, learner.settings.value.sensitiveWords)}
          progress={learner.words.records.get(part.simplified)}
          onClick={() => journeys().openWordEntry(part.simplified)}
        />
      ))}
    </div>
  );
});

const Meaning = ({ here }: { here?: string }) =>
  here && (
    <div>
      <Chip kind="on">{here}</Chip>
    </div>
  );

const Spoken = ({ word, pinyin }: { word: string; pinyin: string }) => (
  <div className="row">
    <AnnotatedSentence words={[word]} pinyin={[pinyin]} />
    {pinyin && <WordSound word={word} pinyin={pinyin} />}
  </div>
);

/** Names mean nothing, and who else was called so has nothing to do with the text. */
const Name = ({ name, pinyin }: { name: string; pinyin: string }) => (
  <div className="stack">
    <Spoken word={name} pinyin={pinyin} />
    <p>
      {foldDiacritics(pinyin).replace(/ (?=[a-z])/g, "")} <span className="dim">is a name in this text.</span>
    </p>
  </div>
);
