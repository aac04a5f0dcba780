import "./marks.css";
import type { LeaderboardStanding } from "../../rules/study/standings.ts";
import { capitalised } from "../../rules/wording.ts";
import { Icon } from "../icons/Icon.tsx";

/** Up to this place the place itself is told. */
const NAMED_RANKS = 10;

export function standingText({ region, rank, topPercent }: LeaderboardStanding) {
  const name = capitalised(region);
  return rank !== undefined && rank <= NAMED_RANKS ? `#${rank} ${name}` : `Top ${topPercent}% ${name}`;
}

export function standingColour({ rank, topPercent }: Omit<LeaderboardStanding, "region">) {
  if (rank !== undefined && rank <= NAMED_RANKS) return "#6A1B9A";
  if (topPercent > 4) return "#43A047";
  return topPercent > 1 ? "#1E88E5" : "#6A1B9A";
}

/** Where somebody stands among the learners of a region. */
export const LeaderboardStandingBadge = (standing: LeaderboardStanding) => (
  <span className="standing" style={{ "--standing": standingColour(standing) }}>
    <Icon name="trophy" filled size="small" />
    {standingText(standing)}
  </span>
);
