import { observer } from "mobx-react-lite";
import { WordSheet } from "../dictionary/index.ts";
import { LineWords } from "./LineWords.tsx";
import type { Reader } from "./reader.ts";

/** What lies over the text: the tapped word, and the words of a line. */
export const ReaderSheets = observer(function ReaderSheets({ reader }: { reader: Reader }) {
  const { tapped } = reader;
  const word = tapped ? reader.text.sentences[tapped.line]?.tSimplified[tapped.word] : undefined;
  return (
    <>
      <WordSheet word={word} onClose={reader.closeWord} />
      <LineWords reader={reader} />
    </>
  );
});
