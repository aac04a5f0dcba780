import { observer } from "mobx-react-lite";
import { useState, type ReactNode } from "react";
import { Collapsible, MoreButton, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordsWithIt } from "../../../rules/words/detailsHere.ts";
import { hereOfRelated } from "../../../rules/words/wordHere.ts";
import type { WordDetails, WordEntry } from "../../../rules/words/words.ts";
import { isVulgar } from "../definitions/definition.ts";
import { RelatedWord } from "../words/WordChip.tsx";
import css from "./entry.module.css";

export const SimilarWords = observer(function SimilarWords({ details }: { details: WordDetails }) {
  const { traditionalOf, writtenHere, lang } = useChineseWriting();
  const written = traditionalOf ? details.traditional : details.word;
  const withWord = (
    <span>
      Words with <span lang={lang}>{written}</span>
    </span>
  );
  // Not once more what stands right above.
  const similar = new Set(details.similar?.map(({ word }) => word));
  const wordsWith = wordsWithIt(details).filter(
    (entry) => !similar.has(entry.word) && writtenHere(hereOfRelated(entry)).includes(written),
  );
  return (
    <>
      <RelatedWords title="Similar words" entries={details.similar} />
      <RelatedWords title={withWord} entries={wordsWith} />
    </>
  );
});

const RelatedWords = observer(function RelatedWords({
  title,
  entries = [],
}: {
  title: ReactNode;
  entries?: readonly WordEntry[];
}) {
  const { sensitiveWords } = useLearner().settings.value;
  const [open, setOpen] = useState(false);
  const allowed = entries.filter((entry) => sensitiveWords || !isVulgar(entry));
  if (allowed.length === 0) return null;
  return (
    <Collapsible title={title} open>
      <div className={css.related}>
        {allowed.slice(0, open ? 5 : 2).map((entry) => (
          <RelatedWord key={`${entry.word} ${entry.pinyin}`} entry={entry} />
        ))}
      </div>
      {allowed.length > 2 && <MoreButton open={open} onClick={() => setOpen(!open)} />}
    </Collapsible>
  );
});
