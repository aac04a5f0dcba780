import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Button } from "../../controls/index.ts";
import { useBackStep } from "../../journeys/backStep.ts";
import { LineWordSheet } from "../dictionary/index.ts";
import { LineWords } from "./LineWords.tsx";
import type { Reader } from "./reader.ts";

/** What lies over the text: the tapped word, and the words of a line. */
export const ReaderSheets = observer(function ReaderSheets({ reader }: { reader: Reader }) {
  const { tapped } = reader;
  useOpenWord(reader);
  return (
    <>
      <LineWordSheet
        line={reader.text.sentences[tapped?.line ?? -1]}
        index={tapped?.word}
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
