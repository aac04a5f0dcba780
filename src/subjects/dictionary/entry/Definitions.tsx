import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Card, MoreButton } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { isVulgar, ONLY_SENSITIVE, sensesOf } from "../definitions/definition.ts";
import { ReadingDefinitions } from "../definitions/ReadingDefinitions.tsx";

/** So many other readings show at once on the page of a word: 和 has six, most of them rare. */
const FIRST_READINGS = 2;

interface DefinitionsProps {
  details: WordDetails;
  /** It was met in a text: how else it can be read is told to those who ask. */
  inText?: boolean;
}

/** What a word means: first as it is mostly read, then in its other readings. */
export const Definitions = observer(function Definitions({ details, inText = false }: DefinitionsProps) {
  const { sensitiveWords } = useLearner().settings.value;
  const [open, setOpen] = useState(false);
  const { word, traditional, primary, readings } = details;
  const all = Object.values(readings);
  const current = readings[primary.pinyin ?? ""] ?? all[0];
  if (!current) return null;
  const senses = all.flatMap(sensesOf);
  if (!sensitiveWords && senses.length > 0 && senses.every(isVulgar)) return <Card>{ONLY_SENSITIVE}</Card>;
  const others = all.filter((reading) => reading !== current);
  const first = inText ? 0 : FIRST_READINGS;
  // One more takes no more room than the button.
  const hasMore = others.length > (inText ? 0 : FIRST_READINGS + 1);
  return (
    <div>
      <ReadingDefinitions reading={current} />
      {(hasMore && !open ? others.slice(0, first) : others).map((reading) => (
        <ReadingDefinitions
          key={`${reading.pinyin} ${reading.traditional?.[0]}`}
          reading={reading}
          word={{ word, pinyin: reading.pinyin, form: reading.traditional?.join(" / ") ?? traditional }}
        />
      ))}
      {hasMore && <MoreButton what="readings" open={open} onClick={() => setOpen(!open)} />}
    </div>
  );
});
