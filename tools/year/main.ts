/** `npm run year` prints how a year of study goes: `npm run year -- --right 0.7 --minutes 5 --seed 2 --off 5,6` */

import { parseArgs } from "node:util";
import { studyYear } from "./study.ts";

const { values } = parseArgs({
  args: process.argv.slice(3),
  options: {
    seed: { type: "string", default: "1" },
    days: { type: "string", default: "365" },
    right: { type: "string", default: "0.85" },
    minutes: { type: "string", default: "10" },
    seconds: { type: "string", default: "8" },
    off: { type: "string", default: "" },
  },
});

const { days, records } = studyYear({
  seed: Number(values.seed),
  days: Number(values.days),
  right: Number(values.right),
  minutes: Number(values.minutes),
  secondsPerExercise: Number(values.seconds),
  daysOff: values.off === "" ? [] : values.off.split(",").map(Number),
});

const FOUR_WEEKS = 28;
const rows = [];
for (let start = 0; start < days.length; start += FOUR_WEEKS) {
  const some = days.slice(start, start + FOUR_WEEKS);
  const last = some.at(-1)!;
  rows.push({
    "to day": last.day + 1,
    "HSK level": last.level,
    "words a day": Math.round(some.reduce((sum, { words }) => sum + words, 0) / some.length),
    "new words": some.reduce((sum, { fresh }) => sum + fresh, 0),
    studied: last.studied,
    "well known": last.known,
    "most due in an evening": Math.max(...some.map(({ due }) => due)),
    "longest wait in days": Number(Math.max(...some.map(({ longestWait }) => longestWait)).toFixed(1)),
  });
}
console.table(rows);
const levels = Array.from(
  { length: 8 },
  (_, level) => [...records.values()].filter((word) => word.userWordLevel === level).length,
);
console.log("Words at word level 0 to 7:", levels.join(", "));
