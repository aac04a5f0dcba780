import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Card, Collapsible, LevelFlag, MoreButton, useChineseWriting } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { hereOfEntry, type WordHere } from "../../../rules/words/wordHere.ts";
import type { WordReading, WordVariant } from "../../../rules/words/words.ts";
import { useWordText } from "../words/useWordText.ts";
import { WordSound } from "../words/WordSound.tsx";
import { isVulgar, sensesOf } from "./definition.ts";
import { Definition } from "./Definition.tsx";
import css from "./definitions.module.css";

/** So many senses show before somebody asks for more. */
const FIRST = 3;
const HISTORICAL = /^(?:old|ancient|archaic)$/;

interface ReadingDefinitionsProps {
  reading: WordReading;
  /** Shown over the senses, with its pinyin and its sound. */
  word?: WordHere;
}

/** What a word means when it is read in one way. */
export const ReadingDefinitions = observer(function ReadingDefinitions({
  reading,
  word,
}: ReadingDefinitionsProps) {
  const { sensitiveWords, historicalVariants } = useLearner().settings.value;
  const [open, setOpen] = useState(false);
  const senses = sensesOf(reading).filter((sense) => sensitiveWords || !isVulgar(sense));
  const variants = (reading.variants ?? []).filter(
    ({ tag }) => !tag || historicalVariants || !HISTORICAL.test(tag),
  );
  const hasMore = senses.length > FIRST;
  const visible = hasMore && !open ? senses.slice(0, FIRST) : senses;
  if (senses.length === 0 && variants.length === 0) return null;
  return (
    <Card className={css.reading}>
      {word && <ReadingHead here={word} />}
      <ol>
        {visible.map((sense, index) => (
          <li key={index}>
            <Definition sense={sense} number={senses.length > 1 ? index + 1 : undefined} />
          </li>
        ))}
      </ol>
      {variants.length > 0 && (open || !hasMore) && <Variants variants={variants} />}
      {hasMore && <MoreButton open={open} onClick={() => setOpen(!open)} />}
    </Card>
  );
});

const ReadingHead = observer(function ReadingHead({ here }: { here: WordHere }) {
  const wordText = useWordText();
  const { lang } = useChineseWriting();
  return (
    <div className={css.head}>
      <h3 lang={lang}>{wordText(here.word, here.form)}</h3>
      <span className="dim">{here.pinyin}</span>
      <WordSound here={here} />
    </div>
  );
});

const Variants = observer(function Variants({ variants }: { variants: readonly WordVariant[] }) {
  const { levels } = useLearner().use(wordRepository);
  const { traditionalOf, lang } = useChineseWriting();
  const [open, setOpen] = useState(false);
  return (
    <Collapsible title="Variants" open={open} onToggle={() => setOpen(!open)} inCard>
      {open && (
        <div className={css.variants}>
          {variants.map((variant) => {
            const { simplified, traditional, pinyin, tag } = variant;
            return (
              <button
                key={simplified + traditional}
                type="button"
                onClick={() => journeys().openWordEntry(hereOfEntry(variant))}
              >
                <b lang={lang}>{traditionalOf ? traditional : simplified}</b>
                {tag && <span className={css.tag}>{tag}</span>}
                <span className="dim">{pinyin}</span>
                {levels?.has(simplified) && <LevelFlag level={levels.get(simplified)} />}
              </button>
            );
          })}
        </div>
      )}
    </Collapsible>
  );
});
