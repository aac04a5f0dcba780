import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  AnnotatedSentence,
  Card,
  Collapsible,
  Icon,
  LevelTheme,
  MoreButton,
  useChineseWriting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { isMeant } from "../../../rules/words/detailsHere.ts";
import { levelName } from "../../../rules/words/hskLevels.ts";
import { sentencesFor, type Sentence, type WordDetails } from "../../../rules/words/words.ts";
import css from "./entry.module.css";

/** Sentences from lessons, which open at a tap. */
export const Examples = observer(function Examples({ details }: { details: WordDetails }) {
  const { hskLevel } = useLearner().settings;
  const { traditionalOf, wordAt } = useChineseWriting();
  const [open, setOpen] = useState(false);
  const all = sentencesFor(details, hskLevel);
  // Who looks up 髮 wants to read of hair, and not what somebody 發 "sends".
  const indexIn = ({ simplified: tSimplified, pinyin: tPinyin }: Sentence) =>
    tSimplified.findIndex((_, index) => isMeant(details, wordAt({ tSimplified, tPinyin }, index)));
  const own = all.filter((sentence) => indexIn(sentence) >= 0);
  const isReadAsUsual = Object.keys(details.readings)[0] === details.primary.pinyin;
  const sentences = own.length > 0 || traditionalOf || !isReadAsUsual ? own : all;
  if (sentences.length === 0) return null;
  return (
    <Collapsible title="Examples" open>
      <div className={css.related}>
        {sentences.slice(0, open ? 10 : 2).map((sentence) => (
          <ExampleSentence key={sentence.sentenceId} sentence={sentence} index={indexIn(sentence)} />
        ))}
      </div>
      {sentences.length > 2 && <MoreButton open={open} onClick={() => setOpen(!open)} />}
    </Collapsible>
  );
});

function ExampleSentence({ sentence, index }: { sentence: Sentence; index: number }) {
  return (
    <Card>
      <AnnotatedSentence
        line={{ tSimplified: sentence.simplified, tPinyin: sentence.pinyin }}
        size="in-card"
        focusedIndex={index < 0 ? undefined : index}
      />
      <div className={css.exampleFoot}>
        <p className="translation grow">{sentence.english}</p>
        <LevelTheme level={sentence.hsk}>
          <button
            type="button"
            className={css.toLesson}
            aria-label={`Open the lesson, ${levelName(sentence.hsk)}`}
            onClick={() => journeys().openPage("text", { text: sentence.textId })}
          >
            {levelName(sentence.hsk)}
            <Icon name="caret-right" size="small" />
          </button>
        </LevelTheme>
      </div>
    </Card>
  );
}
