/*
 * Draws the parts of a dictionary entry below its head: meanings, memory aid, classifiers, related
 * words and example sentences. The parts get the word's details or a piece of them as props and
 * share no state; those that fold keep their own open flag. Several draw nothing when they have
 * nothing to show, so no empty heading is left behind. Related words and examples also depend on
 * the learner's settings, and are observers so that a change there redraws them.
 */
import { observer } from "mobx-react-lite";
import { useState, type ReactNode } from "react";
import { AnnotatedSentence, Card, Icon, LevelTheme, useChineseWriting } from "../../controls/index.ts";
import { levelName } from "../../content/levels.ts";
import type { CharacterStrokes } from "../../content/strokes.ts";
import { sentencesFor, type Sentence, type WordDetails, type WordEntry } from "../../content/words.ts";
import { useLearner } from "../../data/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import { Definition } from "../definitions/Definition.tsx";
import { isVulgar, ReadingDefinitions } from "../definitions/ReadingDefinitions.tsx";
import { RelatedWord, WordChip } from "../words/WordChip.tsx";
import { Collapsible } from "./Collapsible.tsx";
import css from "./entry.module.css";

/** What a word means: first as it is mostly read, then in its other readings. */
export function Definitions({ details }: { details: WordDetails }) {
  const { word, traditional, primary, readings } = details;
  const all = Object.values(readings);
  // The primary reading may lack pinyin or have no entry under it; then the first reading leads.
  // The list below leaves out this same object by identity, so a reading is not drawn twice.
  const current = readings[primary.pinyin ?? ""] ?? all[0];
  if (!current) return null;
  return (
    <div>
      <ReadingDefinitions reading={current} />
      {all
        .filter((reading) => reading !== current)
        .map((reading) => (
          <ReadingDefinitions
            key={reading.pinyin}
            reading={reading}
            word={{ simplified: word, traditional: reading.traditional?.[0] ?? traditional }}
          />
        ))}
    </div>
  );
}

/** How a character came to look as it does. */
export function MemoryAid({ strokes }: { strokes: CharacterStrokes }) {
  const [open, setOpen] = useState(true);
  const lines = memoryLines(strokes.etymology ?? {});
  // This exit has to stay below useState, since React needs the same hooks in each drawing.
  if (lines.length === 0) return null;
  return (
    <Collapsible title="Memory aid" open={open} onToggle={() => setOpen(!open)}>
      {open && (
        <Card>
          {lines.map((line) => (
            <Definition key={line} sense={{ english: line }} />
          ))}
        </Card>
      )}
    </Collapsible>
  );
}

/** A part that gives the meaning, a part that gives the sound, or a little story. */
export function memoryLines(etymology: Readonly<Record<string, unknown>>): string[] {
  // The etymology's values are of unknown type; whatever is not a string counts as empty.
  const textOf = (key: string) => (typeof etymology[key] === "string" ? etymology[key] : "");
  // "water; river;" becomes "water" and "river". The filter drops the empty piece after the last
  // semicolon, and also the one that splitting an empty hint yields.
  const hints = textOf("hint")
    .split(";")
    .map((hint) => hint.trim())
    .filter(Boolean);
  const [semantic, phonetic] = [textOf("semantic"), textOf("phonetic")];
  // For a pictophonetic character the hint explains the part that gives the meaning, so it is not
  // a line of its own but goes in brackets behind that part. Hint "water", semantic "氵" and
  // phonetic "青" give "[semantic]氵 (water)" and "[phonetic]青".
  const lines = textOf("type") === "pictophonetic" ? [] : hints;
  if (semantic) lines.push(hints[0] ? `[semantic]${semantic} (${hints[0]})` : `[semantic]${semantic}`);
  if (phonetic) lines.push(`[phonetic]${phonetic}`);
  return lines;
}

export function Classifiers({ words }: { words: readonly string[] }) {
  // Open from the start, like the memory aid; related words and examples begin folded.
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
  // The word is stored in simplified characters, so the heading has to be turned into the script
  // this learner reads.
  const { toPreferredScript } = useChineseWriting();
  return (
    <>
      <RelatedWords title="Similar words" entries={details.similar} />
      <RelatedWords title={`Words with ${toPreferredScript(details.word)}`} entries={details.wordsWith} />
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
  // Filtered before anything is counted: of three entries with one vulgar among them, two are
  // left, and the section then offers no unfolding that would reveal nothing.
  const allowed = entries.filter((entry) => sensitiveWords || !isVulgar(entry));
  if (allowed.length === 0) return null;
  // Two entries show while folded and at most five when open. Without a third there is nothing to
  // unfold, so no toggle is passed.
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
  const { level } = useLearner().settings;
  const [open, setOpen] = useState(false);
  // Chosen for the learner's level, so another level can bring other sentences. Two show at first
  // and up to ten when open.
  const sentences = sentencesFor(details, level);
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

export function ExampleSentence({ sentence, word }: { sentence: Sentence; word?: string }) {
  // While the lesson is opening the button is disabled, so a second tap can't start the journey
  // again.
  const [opening, setOpening] = useState(false);
  const openLesson = async () => {
    setOpening(true);
    try {
      await journeys().openTextById(sentence.textId);
    } finally {
      // Runs after a failure too; otherwise the button would stay disabled and the learner could
      // not try again.
      setOpening(false);
    }
  };
  // The place of the first token that equals the word, to be highlighted. Zero is a valid place,
  // so the check below is for less than zero: for "你好" in ["你好", "吗"] the focus is 0, and a word
  // that is not found, or not given, leaves the sentence without focus.
  const place = word === undefined ? -1 : sentence.simplified.indexOf(word);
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
