import { expect, test, vi } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { addDays } from "../../rules/calendar.ts";
import { regionStandings } from "../../rules/study/standings.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { computeStandings, renewStandings } from "./renewStandings.ts";

/** All are here for a year. */
const LONG = () => Date.parse("2026-01-31T12:00Z");

/** Learner n has studied n words, and every second one is in Spain. */
async function learners(count: number) {
  const now = Date.parse("2027-01-31T12:00Z");
  const documents = new Documents(openDatabase(":memory:"), () => now);
  for (let n = 0; n < count; n++) {
    const country = n % 2 ? "Spain" : "France";
    // Of the streaks only those of the last days still count.
    const last = n < 10 ? "2027-01-31" : "2026-12-31";
    const days = Array.from({ length: n }, (_, ago) => [addDays(last, -ago), [10, 0]]);
    await documents.put(
      // The first one lives where no clock goes.
      { do: "set", path: `athena/u${n}`, data: { timezone: n ? "Europe/Madrid" : "Nowhere", country } },
      {
        do: "set",
        path: `users/u${n}/private/data_summary`,
        data: { words_studied: { hsk1: [n, 0, 0, 0, 0] } },
      },
      {
        do: "set",
        path: `users/u${n}/private/progress`,
        data: { day_progress: Object.fromEntries(days) },
      },
    );
  }
  return documents;
}

test("a region with enough learners has tables, which tell nobody's place by what most have", async () => {
  const documents = await learners(31);
  await documents.put({ do: "set", path: "stats/spain", data: {} });
  // The server's clock was wrong.
  await documents.remember("standings", Date.parse("2031-01-31T12:00Z"));
  await renewStandings(documents, LONG, new AbortController().signal);
  const world = regionStandings.fromCloud(documents.read("stats/global"), () => {});
  expect(documents.read("stats/europe")).toEqual(documents.read("stats/global"));
  expect(documents.read("stats/spain")).toBeNull();
  // Thirty have studied at all.
  expect(world.wordsStudiedTop100).toEqual(Array.from({ length: 30 }, (_, index) => 30 - index));
  expect([10, 50, 90, 96].map((percentile) => world.wordsStudiedPercentiles[percentile])).toEqual([
    4, 16, 28, 30,
  ]);
  expect(world.streakTop100.slice(0, 10)).toEqual([9, 8, 7, 6, 5, 4, 3, 2, 1, 0]);
  expect([world.streakPercentiles[70], world.streakPercentiles[60]]).toEqual([1, 1]);
  expect(world.exercisesCompletedPercentiles).toEqual({});
});

test("somebody who can't be counted costs nobody else their place", async () => {
  const documents = await learners(21);
  const { readFields } = documents;
  vi.spyOn(documents, "readFields").mockImplementation((path, names) => {
    if (path === "athena/u0") throw new Error("Spoiled");
    return readFields.call(documents, path, names);
  });
  await expect(computeStandings(documents, LONG)).rejects.toThrow("Spoiled");
  expect(documents.read("stats/global")).not.toBeNull();
});

test("only confirmed accounts count, and nobody who tells of more than was possible", async () => {
  const documents = await learners(31);
  const merge = (path: string, data: Data) => documents.put({ do: "merge", path, data });
  const days = Array.from({ length: 400 }, (_, ago) => [addDays("2027-01-31", -ago), [10, 0]]);
  await merge("users/u30/private/progress", { day_progress: Object.fromEntries(days) });
  await merge("athena/u29", { usage: { "2027-01-31T10:00:00": 9e15 } });
  await merge("users/u28/private/data_summary", { exercise_sessions_completed: { "2027-5": 9e15 } });
  await computeStandings(documents, (uid) => (uid === "u27" ? undefined : LONG()));
  const world = regionStandings.in(documents, "global");
  expect([world.wordsStudiedTop100[0], world.wordsStudiedTop100.length]).toEqual([26, 26]);
  expect([world.timeSpentTop100[0], world.exercisesCompletedTop100[0]]).toEqual([0, 0]);
});
