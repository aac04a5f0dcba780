import { useState, type ReactNode } from "react";
import {
  Bone,
  Card,
  Icon,
  RoundButton,
  StatTile,
  WordLevelBadge,
  type IconName,
} from "../../../controls/index.ts";
import type { Known } from "../../../learner/knowledge.ts";
import { sum } from "../../../rules/lists.ts";
import { things } from "../../../rules/wording.ts";
import { WordLevelRequirementsSheet } from "../../dictionary/index.ts";
import { shares } from "./charts.ts";
import styles from "./statistics.module.css";

interface WordLevelCardProps {
  /** Words at each word level. */
  counts: Known<readonly number[]>;
  /** Around "word" or "words", as it is here. */
  label: (words: string) => string;
  icon: IconName;
  /** All words, where some of them have no level yet. */
  total?: Known<number>;
  /** What is said when there are none, and how to get some. */
  empty: { readonly title: string; readonly text: ReactNode };
  standing?: ReactNode;
  /** Opens all the words, or those at one word level. */
  onOpen: (wordLevel?: number) => void;
}

/** How a set of words is spread over the word levels. A tap on a figure opens its words. */
export function WordLevelCard({
  counts,
  label,
  icon,
  total = counts && sum(counts),
  empty,
  standing,
  onOpen,
}: WordLevelCardProps) {
  const [explains, setExplains] = useState(false);
  if (!counts) return <Bone height={260} />;
  if (total === 0) {
    return (
      <Card className={styles.none}>
        <h3>{empty.title}</h3>
        <p>{empty.text}</p>
      </Card>
    );
  }
  const name = label(things(total, "word"));
  return (
    <Card className={styles.levels}>
      <div className="line">
        <button type="button" className={styles.all} onClick={() => onOpen()}>
          <StatTile icon={icon} value={total} label={name} big />
          <Icon name="caret-right" size="small" />
        </button>
        <RoundButton
          kind="flat"
          icon="info"
          label="Explain the word levels"
          onClick={() => setExplains(true)}
        />
      </div>
      {standing}
      <div className={styles.columns} role="group" aria-label={name}>
        {counts.map((count, wordLevel) => (
          <button type="button" key={wordLevel} disabled={count === 0} onClick={() => onOpen(wordLevel)}>
            <WordLevelBadge wordLevel={wordLevel} />
            <b>{count.toLocaleString("en")}</b>
            <span>{things(count, "word")}</span>
          </button>
        ))}
      </div>
      {counts.some((count) => count > 0) && (
        <div className={styles.shares} aria-hidden="true">
          {shares(counts).map(({ percent, width }, wordLevel) => (
            <i key={wordLevel} data-stage={wordLevel} style={{ flexGrow: width }}>
              <span>{percent}%</span>
            </i>
          ))}
        </div>
      )}
      <WordLevelRequirementsSheet open={explains} onClose={() => setExplains(false)} />
    </Card>
  );
}
