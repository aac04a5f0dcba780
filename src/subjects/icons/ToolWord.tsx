import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import {
  Button,
  Card,
  cleanDefinition,
  Icon,
  LevelFlag,
  RoundButton,
  showAppDialog,
} from "../../controls/index.ts";
import type { WordDetails } from "../../rules/words/words.ts";
import { useWord, WordPicture } from "../dictionary/index.ts";
import type { IconTool } from "./iconTool.ts";
import styles from "./icons.module.css";

const OFFERED_FIRST = 3;

/** Each meaning once, with the reading that has it: 长 is "elder" only as zhǎng. */
function meaningsOf({ readings, primary }: WordDetails): ReadonlyMap<string, string> {
  const main = { pinyin: primary.pinyin ?? "", entries: [primary] };
  const meanings = new Map<string, string>();
  for (const { pinyin, entries } of [main, ...Object.values(readings)]) {
    for (const { english } of entries) {
      const meaning = english ? cleanDefinition(english) : "";
      if (meaning && !meanings.has(meaning)) meanings.set(meaning, pinyin);
    }
  }
  return meanings;
}

/** A word with its picture, and the meanings for which one can stand. */
export const ToolWord = observer(function ToolWord({ tool, word }: { tool: IconTool; word: string }) {
  const details = useWord(word, tool.versionOf(word)).value;
  const [showsAll, setShowsAll] = useState(false);
  const { selection, picked, saving } = tool;
  const isSelected = selection?.word === word;
  const anchor = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (!isSelected) return;
    // On a phone the list comes back after the search: where it was left.
    const here = anchor.current;
    return () => void setTimeout(() => here?.scrollIntoView({ block: "center" }));
  }, [isSelected]);
  const icon = details?.icon;
  const svg = (isSelected && picked?.svg) || icon?.svg;
  const pinyin = details?.primary.pinyin ?? "";
  const meanings = details ? [...meaningsOf(details)] : [];
  // The chosen one is always in view, also on the page where its picture is looked for.
  const isBehind =
    isSelected && meanings.findIndex(([meaning]) => meaning === selection.definition) >= OFFERED_FIRST;
  const hasMore = meanings.length > OFFERED_FIRST && !showsAll && !isBehind;

  async function remove() {
    if (await tool.remove(word)) return;
    await showAppDialog({
      title: "Icon not removed",
      message: "Sorry, this icon could not be removed now. Try again later.",
      primaryLabel: "Accept",
      onPrimary: () => {},
    });
  }

  return (
    <Card className={styles.word}>
      {svg ? (
        <WordPicture icon={{ svg, definition: icon?.definition ?? "", pinyin: "" }} size={56} />
      ) : (
        <span className={styles.empty}>
          <Icon name="paint-brush" />
        </span>
      )}
      <div ref={anchor}>
        <p className={styles.name}>
          <span lang="zh-Hans" className="zh card-size">
            {word}
          </span>
          <span>{pinyin}</span>
          {details && details.hskLevel > 0 && <LevelFlag level={details.hskLevel} />}
        </p>
        <div className={styles.meanings}>
          {meanings.slice(0, hasMore ? OFFERED_FIRST : undefined).map(([meaning, read]) => (
            <Button
              key={meaning}
              short
              kind={isSelected && selection.definition === meaning ? "on" : "quiet"}
              pressed={isSelected && selection.definition === meaning}
              onClick={() => void tool.select({ word, definition: meaning, pinyin: read })}
            >
              {meaning}
            </Button>
          ))}
          {hasMore && (
            <Button short kind="plain" onClick={() => setShowsAll(true)}>
              More
            </Button>
          )}
        </div>
      </div>
      {icon && (
        <RoundButton
          icon="trash"
          kind="plain"
          label={`Remove the icon of ${word}`}
          disabled={saving}
          onClick={() => void remove()}
        />
      )}
    </Card>
  );
});
