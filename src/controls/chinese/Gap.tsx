import "./chinese.css";

/**
 * Blanks between words. A wide one, as Chinese keyboards write it, would take its room also where a line ends or begins:
 * it is drawn as an ordinary one, and so is a single blank that stands for a comma.
 */
export function Gap({ blanks, isPause }: { blanks: string; isPause: boolean }) {
  const isWide = isPause && (blanks.length === 1 || !blanks.includes(" "));
  return <span className={isWide ? "gap wide" : "gap"}>{blanks.replace(/[^ ]/g, " ")}</span>;
}
