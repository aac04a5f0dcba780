import { observer } from "mobx-react-lite";
import { LevelFlag, useChineseWriting } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { hereOfRelated, type WordHere } from "../../../rules/words/wordHere.ts";
import type { WordEntry } from "../../../rules/words/words.ts";
import { DefinitionText } from "../definitions/Definition.tsx";
import css from "./words.module.css";

/** A word to tap, such as a measure word. */
export const WordChip = observer(function WordChip({ here }: { here: WordHere }) {
  const { writtenHere, lang } = useChineseWriting();
  return (
    <button type="button" className={css.chip} lang={lang} onClick={() => journeys().openWordEntry(here)}>
      {writtenHere(here)}
    </button>
  );
});

/** A word that has to do with another: what it means in a line, and a tap opens it. */
export const RelatedWord = observer(function RelatedWord({ entry }: { entry: WordEntry }) {
  const { traditionalOf, writtenHere, lang } = useChineseWriting();
  const { pinyin, hskLevel, english = "", detail = [] } = entry;
  const here = hereOfRelated(entry);
  // 遊 is "to travel", while 游 is "to swim" as well.
  const isApart = traditionalOf !== undefined && here.form !== "" && detail.length > 0;
  if (!here.word) return null;
  return (
    <button type="button" className={css.related} onClick={() => journeys().openWordEntry(here)}>
      <span className={css.head}>
        <b lang={lang}>{writtenHere(here)}</b>
        <span className="small" style={{ "--letters": pinyin?.length }}>
          {pinyin}
        </span>
        {hskLevel !== undefined && hskLevel > 0 && <LevelFlag level={hskLevel} />}
      </span>
      <span className={css.meanings}>
        <DefinitionText text={(!isApart && english) || detail.join("; ")} linksOff />
      </span>
    </button>
  );
});
