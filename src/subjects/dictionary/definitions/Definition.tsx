import { useState } from "react";
import { Icon, useChineseWriting } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { InlineWord, WordEntry } from "../../../rules/words/words.ts";
import { definitionRuns, labelsOf, referenceLabels } from "./definition.ts";
import { PartOfSpeechChip } from "./PartOfSpeechChip.tsx";
import css from "./definitions.module.css";

interface DefinitionProps {
  /** A raw text from the dictionary goes through `readable` first. */
  sense: WordEntry;
  /** Its place among several senses. */
  number?: number;
}

/** One sense of a word: its tag, its text with linked words, and notes that unfold. */
export function Definition({ sense, number }: DefinitionProps) {
  const { tag, english, detail = [], inline, ...rest } = sense;
  const notes = detail.join("\n");
  const labels = labelsOf(rest);
  const hasMore = english ? notes !== "" || labels.length > 0 : labels.length > 0;
  const [open, setOpen] = useState(false);
  return (
    <div className={css.definition}>
      {number !== undefined && <span className={css.number}>{number}</span>}
      <div className="grow">
        <div className={css.main}>
          {tag && <PartOfSpeechChip tag={tag} />}
          <p className="grow">
            <DefinitionText
              text={english || notes}
              inline={inline}
              labels={inline && referenceLabels(rest)}
            />
          </p>
          {hasMore && (
            <button
              type="button"
              className={css.more}
              aria-expanded={open}
              aria-label={open ? "Less about this meaning" : "More about this meaning"}
              onClick={() => setOpen(!open)}
            >
              <Icon name={open ? "caret-up" : "caret-down"} size="small" />
            </button>
          )}
        </div>
        {open && hasMore && (
          <>
            {english && notes && (
              <p className={css.notes}>
                <DefinitionText text={notes} inline={inline} />
              </p>
            )}
            {labels.length > 0 && (
              <p className={css.labels}>
                {labels.map((label) => (
                  <span key={label}>{label}</span>
                ))}
              </p>
            )}
          </>
        )}
      </div>
    </div>
  );
}

interface DefinitionTextProps {
  text: string;
  inline?: readonly InlineWord[];
  /** What the words beside the text are to it: "see", "abbr. for". */
  labels?: readonly string[];
  /** Chinese words don't open, as inside a button. */
  linksOff?: boolean;
}

/** Text from the dictionary in which Chinese words open their entries. */
export function DefinitionText({ text, inline, labels = [], linksOff }: DefinitionTextProps) {
  const { traditionalOf, lang } = useChineseWriting();
  // "see" without its word tells nobody anything.
  const whole = labels.length > 0 && !text.includes("//") ? `${text} //`.trim() : text;
  const runs = definitionRuns(whole, { traditionalOf }, inline);
  return (
    <>
      {labels.length > 0 && <span className="dim">{labels.join(" ")} </span>}
      {runs.map(({ role, text: piece, here }, index) => {
        if (role === "definition") return piece;
        const className = css[role];
        if (role !== "link" || !here) {
          return (
            <span key={index} className={className}>
              {piece}
            </span>
          );
        }
        return linksOff ? (
          <span key={index} className={className} lang={lang}>
            {piece}
          </span>
        ) : (
          <button
            key={index}
            type="button"
            className={className}
            lang={lang}
            onClick={() => journeys().openWordEntry(here)}
          >
            {piece}
          </button>
        );
      })}
    </>
  );
}
