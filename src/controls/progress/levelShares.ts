/** Very small shares would only be a dot at the edge: up to 3 % is not drawn, 4 and 5 % are drawn as 6. */
function drawnPercent(count: number, total: number): number {
  const percent = total > 0 ? Math.min(100, Math.round((count / total) * 100)) : 0;
  if (percent <= 3) return 0;
  return percent <= 5 ? 6 : percent;
}

/** What the bar of a level draws, in percent, and where the label of the longer share finds room. */
export function levelShares(studiedWords: number, knownWords: number, total: number) {
  const studied = drawnPercent(studiedWords, total);
  const knownPercent = drawnPercent(knownWords, total);
  const inside = studied - knownPercent > 17;
  const labelled = studied > 15 && (inside || studied < 85);
  const studiedLabel: "inside" | "outside" | "none" = labelled ? (inside ? "inside" : "outside") : "none";
  return { studied, known: knownPercent, studiedLabel };
}
