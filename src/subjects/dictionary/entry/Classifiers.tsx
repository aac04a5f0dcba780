import { useState } from "react";
import { Collapsible } from "../../../controls/index.ts";
import { mostly, type WordHere } from "../../../rules/words/wordHere.ts";
import { WordChip } from "../words/WordChip.tsx";
import css from "./entry.module.css";

/** As measure words these are others than mostly: mirrors are counted in 面, and never in 麵. */
const COUNTING: readonly WordHere[] = [
  { word: "只", pinyin: "zhī", form: "隻" },
  { word: "面", pinyin: "miàn", form: "面" },
  { word: "出", pinyin: "chū", form: "齣" },
];

export function Classifiers({ words }: { words: readonly string[] }) {
  const [open, setOpen] = useState(true);
  return (
    <Collapsible title="Classifiers" open={open} onToggle={() => setOpen(!open)}>
      {open && (
        <div className={css.chips}>
          {words.map((word) => (
            <WordChip key={word} here={COUNTING.find((one) => one.word === word) ?? mostly(word)} />
          ))}
        </div>
      )}
    </Collapsible>
  );
}
