import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import {
  AnnotatedSentence,
  Bone,
  Loading,
  NoConnection,
  Sheet,
  useChineseWriting,
} from "../../../controls/index.ts";
import { isSomebody } from "../../../rules/dictionary/index.ts";
import { type DialogueLine, meaningAt } from "../../../rules/texts/texts.ts";
import { foldDiacritics } from "../../../rules/chinese/pinyin.ts";
import { useWordAs } from "../entry/useWord.ts";
import { MeaningHere, WordCard } from "./WordCard.tsx";
import { WordsInside } from "./WordsInside.tsx";
import { WordSound } from "./WordSound.tsx";

interface WordSheetProps {
  /** In simplified characters; undefined closes the sheet. */
  word: string | undefined;
  onClose: () => void;
  /** How it is read in the text: stands there until the rest has come. */
  pinyin?: string;
  /** How it is written there, for readers of traditional characters: 表 or 錶. */
  form?: string;
  /** What it means there. */
  here?: string;
  /** The text behind stays in use. Then the page closes the sheet on a tap elsewhere and on the phone's back. */
  openBehind?: boolean;
  /** What can be done with the word where it was tapped. */
  foot?: ReactNode;
}

/** The word that was tapped in a text. */
export function WordSheet({ word, pinyin, form, here, onClose, openBehind = false, foot }: WordSheetProps) {
  const { writtenAsRead } = useChineseWriting();
  return (
    <Sheet
      open={word !== undefined}
      onClose={onClose}
      title={word === undefined ? "Word" : (form ?? writtenAsRead(word, pinyin))}
      titleHidden
      stops={[0.6, 1]}
      openBehind={openBehind}
      beside
      foot={foot}
    >
      {word !== undefined && <SheetWord key={word} word={word} pinyin={pinyin} form={form} here={here} />}
    </Sheet>
  );
}

interface LineWordSheetProps extends Pick<WordSheetProps, "onClose" | "openBehind" | "foot"> {
  line: DialogueLine | undefined;
  /** Which of its words; undefined closes the sheet. */
  place: number | undefined;
}

/** A word as it is written, read and meant in its line. */
export function LineWordSheet({ line, place = -1, ...sheet }: LineWordSheetProps) {
  const { writtenLine } = useChineseWriting();
  const { tSimplified = [], tPinyin = [] } = line ?? {};
  return (
    <WordSheet
      word={tSimplified[place]}
      pinyin={tPinyin[place]}
      form={writtenLine(tSimplified, tPinyin)[place]}
      here={line && meaningAt(line, place)?.here}
      {...sheet}
    />
  );
}

const SheetWord = observer(function SheetWord({
  word,
  pinyin = "",
  form,
  here,
}: Pick<WordSheetProps, "pinyin" | "form" | "here"> & { word: string }) {
  const { value: details, knowledge, askAgain } = useWordAs(word, { pinyin, form });
  const { writtenAsRead } = useChineseWriting();
  if (details !== undefined && isSomebody(word, pinyin, Object.keys(details?.readings ?? {})))
    return <Name name={word} pinyin={pinyin} />;
  if (details) return <WordCard details={details} here={here} />;
  if (details === null) return <MadeWord word={word} pinyin={pinyin} here={here} />;
  return (
    <>
      {pinyin && <AnnotatedSentence words={[word]} pinyin={[pinyin]} />}
      {knowledge === "unreachable" ? (
        <NoConnection
          text={`“${writtenAsRead(word, pinyin)}” is not on your phone yet.`}
          onRetry={askAgain}
        />
      ) : (
        <Loading>
          <Bone height={130} />
        </Loading>
      )}
    </>
  );
});

/** It has no entry. */
function MadeWord({ word, pinyin = "", here }: Pick<WordSheetProps, "pinyin" | "here"> & { word: string }) {
  const written = useChineseWriting().writtenAsRead(word, pinyin);
  return (
    <div className="stack">
      <Spoken word={word} pinyin={pinyin} />
      <MeaningHere here={here} />
      <WordsInside word={word} none={<p className="dim">“{written}” is not in the dictionary.</p>} />
    </div>
  );
}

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
