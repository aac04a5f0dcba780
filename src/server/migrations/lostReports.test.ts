import { expect, test } from "vitest";
import { addDays } from "../../rules/calendar.ts";
import { userStatistics } from "../../rules/study/statistics.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { startReactions } from "../reactions/index.ts";

test("reports that older servers lost are planned once more, but not those that were told", async () => {
  const now = Date.parse("2027-02-20T12:00Z");
  const documents = new Documents(openDatabase(":memory:"), () => now);
  const used = (from: string, days: number) => Array.from({ length: days }, (_, day) => addDays(from, day));
  // The report of a week was told.
  const told = "reminders/mei progress_report_week 2027-02-08";
  await documents.put(
    { do: "set", path: told, data: {} },
    { do: "set", path: userStatistics.at("mei"), data: { days_used: used("2027-01-20", 18) } },
    { do: "set", path: userStatistics.at("li"), data: { days_used: used("2027-02-15", 5) } },
    { do: "set", path: userStatistics.at("bo"), data: { days_used: used("2027-02-05", 4) } },
    { do: "set", path: userStatistics.at("lu"), data: { days_used: used("2026-12-10", 15) } },
  );
  await documents.put({ do: "delete", path: told });
  const plans = async () => {
    const reactions = startReactions(documents, () => {});
    await reactions.settled();
    await reactions.close();
    return documents.pathsFrom("reminders/").map((path) => path.replace("progress_report_", ""));
  };
  expect(await plans()).toEqual([
    // Of four days three lay in one week.
    "reminders/bo week 2027-02-08",
    "reminders/li week 2027-02-22",
    "reminders/mei month 2027-02-01",
  ]);
  await documents.put(...documents.pathsFrom("reminders/").map((path) => ({ do: "delete", path }) as const));
  expect(await plans()).toEqual([]);
});
