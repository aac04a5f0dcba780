import type { PathRow } from "./pathRows.ts";
import styles from "./PathSectionList.module.css";

/** Middles of the rings, in a drawing 358 wide and as high as the way from one row to the next. */
const MIDDLE = 179;
const SIDES = [88, 270] as const;
/** From the middle of a ring past the title below it. */
const AROUND = 94;

interface TrailProps {
  rows: readonly PathRow[];
  index: number;
  /** The texts of this row that are complete. */
  isWalked: readonly boolean[];
}

/** The dotted line along this row and on to the next. It winds: a pair is entered where the last one was left. */
export function Trail({ rows, index, isWalked }: TrailProps) {
  const isPair = (row?: PathRow) => row !== undefined && !row.review && row.texts.length === 2;
  const [row, next] = rows.slice(index);
  const before = rows.slice(0, index).filter(isPair).length;
  const [entry, exit] = before % 2 === 0 ? SIDES : SIDES.toReversed();
  const from = isPair(row) ? exit : MIDDLE;
  const to = !isPair(next) ? MIDDLE : isPair(row) ? exit : entry;
  const edge = from < MIDDLE ? from - AROUND : from + AROUND;
  // Halfway along such a curve, its two ends count an eighth each.
  const bend = (edge - (from + to) / 8) / 0.75;
  const onward =
    from === MIDDLE && to !== from ? `C${to} 0 ${to} 0 ${to} 100` : `C${bend} 0 ${bend} 100 ${to} 100`;
  const [first = false] = entry === SIDES[0] ? isWalked : isWalked.toReversed();
  return (
    <svg className={styles.trail} viewBox="0 0 358 100" preserveAspectRatio="none" aria-hidden="true">
      {isPair(row) && <path data-walked={first} d={`M${entry} 0H${exit}`} />}
      {next && <path data-walked={isWalked.every(Boolean)} d={`M${from} 0${onward}`} />}
    </svg>
  );
}
