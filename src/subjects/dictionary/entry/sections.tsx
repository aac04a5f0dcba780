import { observer } from "mobx-react-lite";
import { useState, type ReactNode } from "react";
import {
  AnnotatedSentence,
  Card,
  Collapsible,
  Icon,
  LevelTheme,
  MoreButton,
  useChineseWriting,
} from "../../../controls/index.ts";
import { levelName } from "../../../content/levels.ts";
import type { CharacterStrokes } from "../../../content/strokes.ts";
import { sentencesFor, type Sentence, type WordDetails, type WordEntry } from "../../../content/words.ts";
import { useLearner } from "../../../data/learner.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { Definition, DefinitionText } from "../definitions/Definition.tsx";
import { isVulgar, readable } from "../definitions/definition.ts";
import { PartOfSpeechChip } from "../definitions/PartOfSpeechChip.tsx";
import { ReadingDefinitions } from "../definitions/ReadingDefinitions.tsx";
import { RelatedWord, WordChip } from "../words/WordChip.tsx";
import css from "./entry.module.css";

/** So many other readings show at once: 和 has six, most of them rare. */
const FIRST_READINGS = 2;

/** What a word means: first as it is mostly read, then in its other readings. */
export function Definitions({ details }: { details: WordDetails }) {
  const [open, setOpen] = useState(false);
  const { word, traditional, primary, readings } = details;
  const all = Object.values(readings);
  const current = readings[primary.pinyin ?? ""] ?? all[0];
  if (!current) return null;
  const others = all.filter((reading) => reading !== current);
  // One more takes no more room than the button.
  const hasMore = others.length > FIRST_READINGS + 1;
  return (
    <div className={css.readings}>
      <ReadingDefinitions reading={current} />
      {(hasMore && !open ? others.slice(0, FIRST_READINGS) : others).map((reading) => (
        <ReadingDefinitions
          key={reading.pinyin}
          reading={reading}
          word={{ simplified: word, traditional: reading.traditional?.[0] ?? traditional }}
        />
      ))}
      {hasMore && <MoreButton what="readings" open={open} onClick={() => setOpen(!open)} />}
    </div>
  );
}

/** How a character came to look as it does. */
export function MemoryAid({ strokes }: { strokes: CharacterStrokes }) {
  const [open, setOpen] = useState(true);
  const lines = memoryLines(strokes.etymology ?? {});
  if (lines.length === 0) return null;
  return (
    <Collapsible title="Memory aid" open={open} onToggle={() => setOpen(!open)}>
      {open && (
        <Card>
          {lines.map((line) =>
            line.word ? (
              <PartHint key={line.tag} hint={line} word={line.word} />
            ) : (
              <Definition key={line.english} sense={readable(line)} />
            ),
          )}
        </Card>
      )}
    </Collapsible>
  );
}

/** The whole line opens the part: its only character would be a small target. */
const PartHint = ({ hint: { tag = "", english = "" }, word }: { hint: WordEntry; word: string }) => (
  <button type="button" className={css.hint} onClick={() => journeys().openWordEntry(word)}>
    <PartOfSpeechChip tag={tag} />
    <span>
      <DefinitionText text={english} linksOff />
    </span>
  </button>
);

/** A part that gives the meaning, a part that gives the sound, or a little story. */
function memoryLines(etymology: Readonly<Record<string, unknown>>): WordEntry[] {
  const textOf = (key: string) => (typeof etymology[key] === "string" ? etymology[key] : "");
  const hints = textOf("hint")
    .split(";")
    .map((hint) => hint.trim())
    .filter(Boolean);
  const [semantic, phonetic] = [textOf("semantic"), textOf("phonetic")];
  const stories = textOf("type") === "pictophonetic" ? [] : hints.map((english) => ({ english }));
  return [
    ...stories,
    ...(semantic
      ? [{ tag: "semantic", word: semantic, english: hints[0] ? `${semantic} (${hints[0]})` : semantic }]
      : []),
    ...(phonetic ? [{ tag: "phonetic", word: phonetic, english: phonetic }] : []),
  ];
}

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

export const SimilarWords = observer(function SimilarWords({ details }: { details: WordDetails }) {
  const { toPreferredScript, lang } = useChineseWriting();
  const withWord = (
    <>
      Words with <span lang={lang}>{toPreferredScript(details.word)}</span>
    </>
  );
  return (
    <>
      <RelatedWords title="Similar words" entries={details.similar} />
      <RelatedWords title={withWord} entries={details.wordsWith} />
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
    <Collapsible title={title} open={open} onToggle={allowed.length > 2 ? () => setOpen(!open) : undefined}>
      <div className={css.related}>
        {allowed.slice(0, open ? 5 : 2).map((entry) => (
          <RelatedWord key={`${entry.word} ${entry.pinyin}`} entry={entry} />
        ))}
      </div>
    </Collapsible>
  );
});

/** Sentences from lessons, which open at a tap. */
export const Examples = observer(function Examples({ details }: { details: WordDetails }) {
  const { hskLevel } = useLearner().settings;
  const [open, setOpen] = useState(false);
  const sentences = sentencesFor(details, hskLevel);
  if (sentences.length === 0) return null;
  return (
    <Collapsible
      title="Examples"
      open={open}
      onToggle={sentences.length > 2 ? () => setOpen(!open) : undefined}
    >
      <div className={css.related}>
        {sentences.slice(0, open ? 10 : 2).map((sentence) => (
          <ExampleSentence key={sentence.sentenceId} sentence={sentence} word={details.word} />
        ))}
      </div>
    </Collapsible>
  );
});

function ExampleSentence({ sentence, word }: { sentence: Sentence; word: string }) {
  const [opening, setOpening] = useState(false);
  const openLesson = async () => {
    setOpening(true);
    try {
      await journeys().openTextById(sentence.textId);
    } finally {
      setOpening(false);
    }
  };
  const place = sentence.simplified.indexOf(word);
  return (
    <Card>
      <AnnotatedSentence
        tokens={sentence.simplified}
        pinyin={sentence.pinyin}
        size="in-card"
        focusedIndex={place < 0 ? undefined : place}
      />
      <div className={css.exampleFoot}>
        <p className="translation grow">{sentence.english}</p>
        <LevelTheme level={sentence.hsk}>
          <button
            type="button"
            className={css.toLesson}
            aria-busy={opening}
            aria-label={`Open the lesson, ${levelName(sentence.hsk)}`}
            disabled={opening}
            onClick={() => void openLesson()}
          >
            {levelName(sentence.hsk)}
            <Icon name="caret-right" size="small" />
          </button>
        </LevelTheme>
      </div>
    </Card>
  );
}
