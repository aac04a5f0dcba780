import { useState } from "react";
import { Collapsible } from "../../../controls/index.ts";
import { WordChip } from "../words/WordChip.tsx";
import css from "./entry.module.css";

/** Read so as a measure word, but mostly otherwise: traditional texts write 隻 then. */
const READ: Readonly<Record<string, string>> = { 只: "zhī" };

export function Classifiers({ words }: { words: readonly string[] }) {
  const [open, setOpen] = useState(true);
  return (
    <Collapsible title="Classifiers" open={open} onToggle={() => setOpen(!open)}>
      {open && (
        <div className={css.chips}>
          {words.map((word) => (
            <WordChip key={word} word={word} pinyin={READ[word]} />
          ))}
        </div>
      )}
    </Collapsible>
  );
}
