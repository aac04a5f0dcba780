import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Button, useChineseWriting } from "../../controls/index.ts";
import { WordSheet } from "../dictionary/index.ts";
import { meaningAt } from "../../rules/texts/texts.ts";
import { useBackStep } from "../../journeys/backStep.ts";
import { LineWords } from "./LineWords.tsx";
import type { Reader } from "./reader.ts";

/** What lies over the text: the tapped word, and the words of a line. */
export const ReaderSheets = observer(function ReaderSheets({ reader }: { reader: Reader }) {
  const { tapped } = reader;
  const { writtenLine } = useChineseWriting();
  const sentence = tapped ? reader.text.sentences[tapped.line] : undefined;
  useOpenWord(reader);
  return (
    <>
      <WordSheet
        word={sentence?.tSimplified[tapped!.word]}
        pinyin={sentence?.tPinyin[tapped!.word]}
        form={sentence && writtenLine(sentence.tSimplified, sentence.tPinyin)[tapped!.word]}
        here={sentence && meaningAt(sentence, tapped!.word)?.here}
        onClose={reader.closeWord}
        openBehind
        foot={reader.listening.wasOn && <ListenOn reader={reader} />}
      />
      <LineWords reader={reader} />
    </>
  );
});

/** The text stays in use beside the open word: another one takes its place, a tap elsewhere closes it. */
function useOpenWord({ tapped, closeWord }: Reader) {
  const isOpen = tapped !== null;
  useBackStep(isOpen, closeWord);
  useEffect(() => {
    if (!isOpen) return;
    const tap = ({ target }: MouseEvent) => {
      if (target instanceof Element && !target.closest("button, a, .sheet")) closeWord();
    };
    document.addEventListener("click", tap);
    return () => document.removeEventListener("click", tap);
  }, [isOpen, closeWord]);
}

const ListenOn = observer(function ListenOn({ reader }: { reader: Reader }) {
  const { listening, movesSound } = reader;
  return (
    <Button short wide kind="quiet" icon={listening.isOn ? "pause" : "headphones"} onClick={listening.toggle}>
      {listening.isOn ? "Pause" : movesSound ? "Listen on from here" : "Listen on"}
    </Button>
  );
});
