import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import {
  AnnotatedWord,
  Bone,
  Loading,
  NoConnection,
  Sheet,
  useChineseWriting,
} from "../../../controls/index.ts";
import { foldDiacritics } from "../../../rules/chinese/pinyin.ts";
import { hasCapital, isSomebody } from "../../../rules/dictionary/index.ts";
import { type DialogueLine, type WordGloss, glossAt } from "../../../rules/texts/texts.ts";
import { type WordHere, wordKey } from "../../../rules/words/wordHere.ts";
import { useWordHere } from "../entry/useWord.ts";
import { ComingHeadline, MeaningHere, WordCard } from "./WordCard.tsx";
import { WordsInside } from "./WordsInside.tsx";
import { WordSound } from "./WordSound.tsx";

interface WordSheetProps {
  /** undefined closes the sheet. */
  here: WordHere | undefined;
  onClose: () => void;
  /** What it means where it was tapped. */
  meaning?: WordGloss | undefined;
  /** The text behind stays in use. Then the page closes the sheet on a tap elsewhere and on the phone's back. */
  openBehind?: boolean;
  /** What can be done with the word where it was tapped. */
  foot?: ReactNode;
}

/** The word that was tapped in a text. */
export function WordSheet({ here, meaning, onClose, openBehind = false, foot }: WordSheetProps) {
  const { writtenHere } = useChineseWriting();
  return (
    <Sheet
      open={here !== undefined}
      onClose={onClose}
      title={here ? writtenHere(here) : "Word"}
      titleHidden
      stops={[0.6, 1]}
      openBehind={openBehind}
      beside
      foot={foot}
    >
      {here && <SheetWord key={wordKey(here)} here={here} meaning={meaning} />}
    </Sheet>
  );
}

interface LineWordSheetProps extends Pick<WordSheetProps, "onClose" | "openBehind" | "foot"> {
  line: DialogueLine | undefined;
  /** Which of its words; undefined closes the sheet. */
  index: number | undefined;
}

/** A word as it is written, read and meant in its line. */
export function LineWordSheet({ line, index, ...sheet }: LineWordSheetProps) {
  const { wordAt } = useChineseWriting();
  const isOpen = line !== undefined && index !== undefined;
  return (
    <WordSheet
      here={isOpen ? wordAt(line, index) : undefined}
      meaning={isOpen ? glossAt(line, index) : undefined}
      {...sheet}
    />
  );
}

interface SheetWordProps {
  here: WordHere;
  meaning: WordGloss | undefined;
}

const SheetWord = observer(function SheetWord({ here, meaning }: SheetWordProps) {
  const { value: details, knowledge, askAgain } = useWordHere(here);
  const { writtenHere } = useChineseWriting();
  const { word, pinyin } = here;
  if (details !== undefined && isSomebody(word, pinyin, Object.keys(details?.readings ?? {})))
    return <Name here={here} />;
  if (details) return <WordCard details={details} meaning={meaning} />;
  if (details === null) return <MadeWord here={here} meaning={meaning} />;
  return (
    <div className="stack">
      {/* What begins with a capital may be a name, which has no such head. */}
      {pinyin && (hasCapital(pinyin) ? <Spoken here={here} /> : <ComingHeadline here={here} />)}
      {knowledge === "unreachable" ? (
        <NoConnection text={`“${writtenHere(here)}” is not on your phone yet.`} onRetry={askAgain} />
      ) : (
        <Loading>
          <Bone height={130} />
        </Loading>
      )}
    </div>
  );
});

/** It has no entry. */
function MadeWord({ here, meaning }: SheetWordProps) {
  const written = useChineseWriting().writtenHere(here);
  return (
    <div className="stack">
      <Spoken here={here} />
      <MeaningHere meaning={meaning} />
      <WordsInside here={here} none={<p className="dim">“{written}” is not in the dictionary.</p>} />
    </div>
  );
}

const Spoken = ({ here }: { here: WordHere }) => (
  <div className="row">
    <AnnotatedWord here={here} />
    {here.pinyin && <WordSound here={here} />}
  </div>
);

/** Names mean nothing, and who else was called so has nothing to do with the text. */
const Name = ({ here }: { here: WordHere }) => (
  <div className="stack">
    <Spoken here={here} />
    <p>
      {foldDiacritics(here.pinyin).replace(/ (?=[a-z])/g, "")}{" "}
      <span className="dim">is a name in this text.</span>
    </p>
  </div>
);
