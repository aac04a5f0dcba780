import { expect, test } from "vitest";
import { HOUR, DAY } from "../../../rules/time.ts";
import { newWordProgress, type WordProgress } from "../../../rules/words/wordProgress.ts";
import { levelsAhead, progressText, relativeDayText, requirements } from "./explanation.ts";

const now = Date.parse("2027-01-31T12:00:00");
const word = (fields: Partial<WordProgress>): WordProgress => ({
  ...newWordProgress("好", 1, now),
  ...fields,
});

test("days are told as people say them", () => {
  expect(relativeDayText(now - 1, now)).toBe("now");
  expect(relativeDayText(now + HOUR, now)).toBe("today");
  expect(relativeDayText(now + 2 * DAY, now)).toBe("2\u00A0Feb");
});

test("a word shows its next level and what is missing", () => {
  const second = word({
    userWordLevel: 1,
    correctAtLevel: [3, 3],
    inCorrectAtLevel: [0, 1],
    qualifyingCorrect: 1,
    levelReachedDate: [now - 9 * DAY, now - 3 * DAY],
  });
  expect(levelsAhead(second)).toEqual([1, 2]);
  expect(progressText(second, second.simplified, now)).toContain("at level 2");
  expect(requirements(second, now)).toEqual([
    { text: expect.stringMatching(/^70%/), met: true },
    { text: "Spaced repetition next level date reached", met: true },
    { text: expect.stringMatching(/^2 or more/), met: false },
  ]);
  const waiting = { ...second, levelReachedDate: [null, now - 2 * DAY + HOUR] };
  expect(requirements(waiting, now)[1]).toEqual({ text: expect.stringMatching(/\(today\)$/), met: false });
});

test("a word at the top only waits for its review", () => {
  const top = word({ userWordLevel: 6 });
  expect(levelsAhead(top)).toEqual([4]);
  expect(requirements(top, now)).toEqual([]);
  expect(progressText(top, top.simplified, now)).toMatch(/^Congratulations/);
});
