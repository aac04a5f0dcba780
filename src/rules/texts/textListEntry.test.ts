import { expect, test } from "vitest";
import { entryFromRow, textListEntry, rowOfEntry, entriesFromRows } from "./textListEntry.ts";

const none = () => expect.unreachable();

test.each([
  ["22|1|2", { category: "lesson", hskLevel: 1 }],
  ["0|3|2|0,2|4|B", { visibility: ["private", "shared"], userCount: 4, creatorId: "B" }],
  ["6|3|2|0|0|B", { category: "food", userCount: 0, creatorId: "B" }],
  ["6|3|2|0|0|B|1799999999000", { creatorId: "B", deadline: 1799999999000 }],
])("the row head %s is read and written alike", (head, expected) => {
  const row = [head, "A title", "20270131", "好", "天"];
  const entry = entryFromRow("x", row, none);
  if (!entry) throw new Error("The row was not read");
  expect(entry).toMatchObject({ ...expected, titleWords: ["好", "天"], date: "2027-01-31" });
  expect(rowOfEntry(entry, "A")).toEqual(row);
  expect(textListEntry.fromPhone(textListEntry.toPhone(entry), none)).toEqual(entry);
});

test("a spoiled row is left out", () => {
  const faults: string[] = [];
  const rows = { a: ["22|1|2", "Today", "20270131", "今"], b: "spoiled" };
  const read = entriesFromRows(["b", "a", "gone"], rows, (fault) => faults.push(fault));
  expect(read.map(({ id }) => id)).toEqual(["a"]);
  expect(faults).not.toEqual([]);
});
