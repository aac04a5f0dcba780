import { expect, test } from "vitest";
import { standingColour, standingText } from "./LeaderboardStandingBadge.tsx";

test.each([
  [{ rank: 10, topPercent: 1 }, "#10 Global", "#6A1B9A"],
  [{ rank: 11, topPercent: 3 }, "Top 3% Global", "#1E88E5"],
  [{ topPercent: 5 }, "Top 5% Global", "#43A047"],
  [{ topPercent: 1 }, "Top 1% Global", "#6A1B9A"],
])("%o is told as %s", (standing, text, colour) => {
  expect(standingText({ region: "global", ...standing })).toBe(text);
  expect(standingColour(standing)).toBe(colour);
});
