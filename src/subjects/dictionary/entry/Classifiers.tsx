import { useState } from "react";
import { Collapsible } from "../../../controls/index.ts";
import { mostly, wordOfKey } from "../../../rules/words/wordHere.ts";
import { WordChip } from "../words/WordChip.tsx";
import css from "./entry.module.css";

/** As measure words these are others than mostly: mirrors are counted in 面, never in 麵, and verses in háng. */
const COUNTING = new Map(
  "只/zhī/隻 面/miàn/面 出/chū/齣 行/háng/行 杆/gǎn/桿 扎/zā/紮 打/dá/打 服/fù/服 撮/zuǒ/撮 泡/pāo/泡"
    .split(" ")
    .map(wordOfKey)
    .map((here) => [here.word, here]),
);

export function Classifiers({ words }: { words: readonly string[] }) {
  const [open, setOpen] = useState(true);
  return (
    <Collapsible title="Classifiers" open={open} onToggle={() => setOpen(!open)}>
      {open && (
        <div className={css.chips}>
          {words.map((word) => (
            <WordChip key={word} here={COUNTING.get(word) ?? mostly(word)} />
          ))}
        </div>
      )}
    </Collapsible>
  );
}
