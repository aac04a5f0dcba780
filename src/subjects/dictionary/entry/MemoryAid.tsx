import { useCallback, useState } from "react";
import { Card, ChineseWritingContext, Collapsible, useChineseWriting } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { foldDiacritics } from "../../../rules/chinese/pinyin.ts";
import type { CharacterStrokes } from "../../../rules/words/strokes.ts";
import type { WordDetails, WordEntry } from "../../../rules/words/words.ts";
import { readable } from "../definitions/definition.ts";
import { Definition, DefinitionText } from "../definitions/Definition.tsx";
import { PartOfSpeechChip } from "../definitions/PartOfSpeechChip.tsx";
import css from "./entry.module.css";

/** How a character came to look as it does. */
export function MemoryAid({ strokes }: { strokes: CharacterStrokes }) {
  const [open, setOpen] = useState(true);
  const { font } = useChineseWriting();
  const lines = memoryLines(strokes.etymology ?? {});
  if (lines.length === 0) return null;
  return (
    <Collapsible title="Memory aid" open={open} onToggle={() => setOpen(!open)}>
      {open && (
        // The parts of the character as it is drawn: 雲 has 云 in it, in traditional texts too.
        <ChineseWritingContext value={{ font }}>
          <Card>
            {lines.map((line) =>
              line.word ? (
                <PartHint key={line.tag} hint={line} word={line.word} whole={strokes} />
              ) : (
                <Definition key={line.english} sense={readable(line)} />
              ),
            )}
          </Card>
        </ChineseWritingContext>
      )}
    </Collapsible>
  );
}

interface PartHintProps {
  hint: WordEntry;
  word: string;
  whole: CharacterStrokes;
}

/** The whole line opens the part: its only character would be a small target. Many parts are no words. */
function PartHint({ hint: { tag = "", english = "" }, word, whole }: PartHintProps) {
  const words = useLearner().use(wordRepository);
  const find = useCallback(
    async () => (await words.briefDetails([await words.inSimplified(word)]))[0],
    [words, word],
  );
  const details = useAnswer(find).value;
  const sound = tag === "phonetic" && details ? soundIn(whole, details) : "";
  const line = (
    <>
      <PartOfSpeechChip tag={tag} />
      <span>
        <DefinitionText text={english} linksOff /> {sound && <span className="dim">{sound}</span>}
      </span>
    </>
  );
  if (!details) return <p className={css.hint}>{line}</p>;
  return (
    <button
      type="button"
      className={css.hint}
      onClick={() => journeys().openWordEntry({ word: details.word, pinyin: sound, form: word })}
    >
      {line}
    </button>
  );
}

/** How the part is read where it sounds like the whole: 长 gives 张 its "zhǎng". */
function soundIn({ pinyin }: CharacterStrokes, { readings, primary }: WordDetails) {
  const sounds = pinyin.map(foldDiacritics);
  const alike = Object.keys(readings).find((reading) => sounds.includes(foldDiacritics(reading)));
  return alike ?? primary.pinyin ?? "";
}

/** A part that gives the meaning, a part that gives the sound, or a little story. */
function memoryLines(etymology: Readonly<Record<string, unknown>>): WordEntry[] {
  const textOf = (key: string) => (typeof etymology[key] === "string" ? etymology[key] : "");
  /** Few phones can show a part such as 𠬝, whose code takes two units. */
  const partAs = (role: string) => (textOf(role).length === 1 ? textOf(role) : "");
  const hints = textOf("hint")
    .split(";")
    .map((hint) => hint.trim())
    .filter(Boolean);
  const [semantic, phonetic] = [partAs("semantic"), partAs("phonetic")];
  const stories = textOf("type") === "pictophonetic" ? [] : hints.map((english) => ({ english }));
  return [
    ...stories,
    ...(semantic
      ? [{ tag: "semantic", word: semantic, english: hints[0] ? `${semantic} (${hints[0]})` : semantic }]
      : []),
    ...(phonetic ? [{ tag: "phonetic", word: phonetic, english: phonetic }] : []),
  ];
}
