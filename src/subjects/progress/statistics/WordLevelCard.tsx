import { useState, type ReactNode } from "react";
import { sum } from "../../../content/lists.ts";
import { Card, Icon, RoundButton, StatTile, WordLevelBadge, type IconName } from "../../../controls/index.ts";
import { WordLevelRequirementsSheet } from "../../dictionary/index.ts";
import { shares } from "./charts.ts";
import styles from "./statistics.module.css";

interface WordLevelCardProps {
  /** Words in each column: by word level, or by how often they were used. */
  counts: readonly number[];
  label: string;
  icon: IconName;
  /** All words, where some of them are in no column. */
  total?: number;
  /** What is said when there are none. */
  empty: { readonly title: string; readonly text: ReactNode };
  standing?: ReactNode;
  /** Opens all the words, or those of one column. */
  onOpen: (column?: number) => void;
  /** Offers to explain the word levels. */
  showInfo?: boolean;
}

/** How a set of words is spread over the word levels. A tap on a figure opens its words. */
export function WordLevelCard({
  counts,
  label,
  icon,
  total = sum(counts),
  empty,
  standing,
  onOpen,
  showInfo,
}: WordLevelCardProps) {
  const [explains, setExplains] = useState(false);
  if (total === 0) {
    return (
      <Card className={styles.none}>
        <h3>{empty.title}</h3>
        <p>{empty.text}</p>
      </Card>
    );
  }
  // Four columns tell how often words were used: never, once, twice, or more.
  const countsUse = counts.length === 4;
  const stageOf = (column: number) => (countsUse && column === 3 ? 4 : column);
  return (
    <Card className={styles.levels}>
      <div className="line">
        <button type="button" className={styles.all} onClick={() => onOpen()}>
          <StatTile icon={icon} value={total} label={label} big />
          <Icon name="caret-right" size="small" />
        </button>
        {showInfo && (
          <RoundButton
            kind="flat"
            icon="info"
            label="Explain the word levels"
            onClick={() => setExplains(true)}
          />
        )}
      </div>
      {standing}
      <div className={styles.columns}>
        {counts.map((count, column) => (
          <button type="button" key={column} disabled={count === 0} onClick={() => onOpen(column)}>
            <WordLevelBadge
              wordLevel={stageOf(column)}
              text={countsUse ? (column === 3 ? "3+" : String(column)) : undefined}
            />
            <b>{count.toLocaleString("en")}</b>
            <span>words</span>
          </button>
        ))}
      </div>
      {counts.some((count) => count > 0) && (
        <div className={styles.shares} aria-hidden="true">
          {shares(counts).map(({ percent, width }, column) => (
            <i key={column} data-stage={stageOf(column)} style={{ flexGrow: width }}>
              {width > 10 && `${percent}%`}
            </i>
          ))}
        </div>
      )}
      {showInfo && <WordLevelRequirementsSheet open={explains} onClose={() => setExplains(false)} />}
    </Card>
  );
}
