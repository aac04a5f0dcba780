import { useState } from "react";
import { Collapsible } from "../../../controls/index.ts";
import { WordChip } from "../words/WordChip.tsx";
import css from "./entry.module.css";

export function Classifiers({ words }: { words: readonly string[] }) {
  const [open, setOpen] = useState(true);
  return (
    <Collapsible title="Classifiers" open={open} onToggle={() => setOpen(!open)}>
      {open && (
        <div className={css.chips}>
          {words.map((word) => (
            <WordChip key={word} word={word} />
          ))}
        </div>
      )}
    </Collapsible>
  );
}
