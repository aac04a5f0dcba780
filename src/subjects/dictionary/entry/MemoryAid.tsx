import { useState } from "react";
import { Card, ChineseWritingContext, Collapsible, useChineseWriting } from "../../../controls/index.ts";
import type { CharacterStrokes } from "../../../rules/words/strokes.ts";
import { foldDiacritics } from "../../../rules/chinese/pinyin.ts";
import type { WordDetails, WordEntry } from "../../../rules/words/words.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { Definition, DefinitionText } from "../definitions/Definition.tsx";
import { readable } from "../definitions/definition.ts";
import { PartOfSpeechChip } from "../definitions/PartOfSpeechChip.tsx";
import css from "./entry.module.css";
import { useWord } from "./useWord.ts";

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

/** The whole line opens the part: its only character would be a small target. */
function PartHint({ hint: { tag = "", english = "" }, word, whole }: PartHintProps) {
  const details = useWord(word).value;
  const sound = tag === "phonetic" && details ? soundIn(whole, details) : "";
  return (
    <button type="button" className={css.hint} onClick={() => journeys().openWordEntry(word)}>
      <PartOfSpeechChip tag={tag} />
      <span>
        <DefinitionText text={english} linksOff /> {sound && <span className="dim">{sound}</span>}
      </span>
    </button>
  );
}

/** How the part is read where it sounds like the whole: 长 gives 张 its "zhǎng". */
function soundIn({ pinyin }: CharacterStrokes, { readings, primary }: WordDetails) {
  const sounds = pinyin.map(foldDiacritics);
  return Object.keys(readings).find((reading) => sounds.includes(foldDiacritics(reading))) ?? primary.pinyin;
}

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
