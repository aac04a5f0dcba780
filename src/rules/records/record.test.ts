/*
 * Describes two small records and runs them through the readers and writers that `record` and
 * `recordAt` derive from a table. `page` uses every field builder, and `book` nests it in a list,
 * so faults and defaults are also seen one level down. Where faults matter, `reading` supplies a
 * collector; otherwise the default reporter runs or a silent one is passed.
 */
import { expect, test, vi } from "vitest";
import { dayText } from "../calendar.ts";
import { flag, list, mapOf, moment, type Of, oneOf, orNull, text, type Value, whole } from "./kinds.ts";
import { field, optional, record, recordAt, required, sparse } from "./record.ts";

/**
 * The default 7 differs from every count stored below, so a result of 7 shows that the fallback
 * was used.
 */
const page = record("Page", {
  id: required(["page_id", "0"], text),
  count: field(["count", "1"], whole, 7),
  marked: sparse(["marked", "2"], flag, false),
  kind: field(["kind", "3"], oneOf(["lesson", "story"], { phone: ["0", "1"] }), "lesson"),
  read: field(["read", "4"], list(orNull(moment)), []),
  notes: optional(["notes", "5"], mapOf(text)),
  open: optional([null, null], flag),
});
interface Page extends Of<typeof page> {}

const book = record("Book", { pages: field("pages", list(page), []) });

const onePage: Page = { id: "p1", count: 2, marked: false, kind: "story", read: [5, null, 6] };

/**
 * `report` pushes into the very array that is handed out, so `faults` can be taken first and
 * looked at after reading.
 */
function reading() {
  const faults: string[] = [];
  return { faults, report: (fault: string) => faults.push(fault) };
}

test("both forms come from the table and read back as the same record", () => {
  const { faults, report } = reading();
  const inCloud = { page_id: "p1", count: 2, marked: false, kind: "story", read: [5, null, 6] };
  expect(page.toCloud(onePage)).toEqual(inCloud);
  // Key 2 is missing because `marked` equals its sparse default, and `open` because both its keys
  // are null. "story" is second in the list, so it becomes "1".
  expect(page.toPhone({ ...onePage, open: true })).toEqual({ 0: "p1", 1: 2, 3: "1", 4: [5, null, 6] });
  expect(page.fromCloud(page.toCloud(onePage), report)).toEqual(onePage);
  expect(page.fromPhone(page.toPhone(onePage), report)).toEqual(onePage);
  expect(faults).toEqual([]);
});

test("a bad field takes its default, a bad entry never costs its neighbours", () => {
  const { faults, report } = reading();
  const spoiled = { page_id: "p1", count: "many", kind: "poem" };
  const pages: Value = [spoiled, { count: 3 }, "p2", { page_id: "p3", read: [1, "?", 3] }];
  expect(book.fromCloud({ pages }, report)).toEqual({
    pages: [
      { id: "p1", count: 7, marked: false, kind: "lesson", read: [] },
      { id: "p3", count: 7, marked: false, kind: "lesson", read: [1, null, 3] },
    ],
  });
  // The inner record reports "Page.id is missing", and the outer one puts its own place in front.
  expect(faults).toContain("Book.pages: Page.id is missing");
  expect(faults).toContain("Book.pages: entry 2 of a list");
  expect(faults.join()).not.toContain("many");
});

test("what no calendar has is no moment: every screen that wrote its date would fail", () => {
  // 1e300 lies outside what a JavaScript date can hold. The year 10000 and the one far before year
  // 1 are valid dates there, yet are refused too.
  const read = [1e300, Date.UTC(10_000, 0), -1e14, Date.UTC(9999, 11), "2027-01-31T12:00:00Z"];
  const known = page
    .fromCloud({ page_id: "p1", read }, () => {})!
    .read.map((one) => one && dayText(one).slice(-8));
  expect(known).toEqual([null, null, null, "Dec\u00A09999", "Jan\u00A02027"]);
});

test("where nobody listens the log says each fault once, and nothing of what is absent", () => {
  const log = vi.spyOn(console, "warn").mockImplementation(() => {});
  page.fromCloud(null);
  // Two different bad values give the same fault text, so one call is expected.
  for (const count of ["many", "more"]) page.fromCloud({ page_id: "p1", count });
  expect(log.mock.calls).toEqual([["Left out: Page.count"]]);
});

test("a record without required fields always reads, another may be nothing", () => {
  const { report } = reading();
  expect(book.fromPhone("nonsense", report).pages).toEqual([]);
  expect(page.fromCloud(undefined, report)?.id).toBeUndefined();
});

test("changes name only what differs, and null for what is gone", () => {
  const before = { ...onePage, notes: { a: "1" } };
  // `marked: false` is written to the cloud in full, so the two forms differ in it. `notes` stands
  // only in the old form and becomes null.
  expect(page.changes(before, { ...onePage, marked: true })).toEqual({ marked: true, notes: null });
  expect(page.changes(before, { ...before })).toEqual({});
});

test("a single change has the cloud's names and form, also behind the key of a map", () => {
  const shelf = record("Shelf", {
    pages: field("stored_pages", mapOf(page), {}),
    kinds: field("kinds", list(oneOf(["lesson", "story"], { cloud: ["0", "1"] })), []),
  });
  // The dot in "a.b" doesn't split the path: the key stays one part.
  expect(shelf.change(["pages", "a.b"], "set", onePage)).toEqual([
    ["stored_pages", "a.b"],
    "set",
    page.toCloud(onePage),
  ]);
  expect(shelf.change(["pages", "a.b"], "delete")).toEqual([["stored_pages", "a.b"], "delete"]);
  expect(shelf.change("kinds", "union", ["story"])).toEqual([["kinds"], "union", ["1"]]);
  // @ts-expect-error The compiler finds a wrong value.
  shelf.change("kinds", "union", ["poem"]);
});

test("two fields can't share a key", () => {
  // The cloud names differ; only the phone keys collide, as each form is checked by itself.
  const twins = { name: field(["name", "0"], text, ""), level: field(["level", "0"], whole, 0) };
  expect(() => record("Twins", twins)).toThrow('Twins uses the key "0" twice');
});

test("a record knows its document, and a mistyped one doesn't compile", () => {
  const note = recordAt("notes/{uid} | {word}/pages/{page}", "Note", { title: field("title", text, "none") });
  expect(note.at("ann", "a.b", 7)).toBe("notes/ann | a.b/pages/7");
  expect(note.collection("ann", "茶")).toBe("notes/ann | 茶/pages");
  const documents = { read: (path: string) => (path === "notes/a | b/pages/1" ? { title: "one" } : null) };
  // The second path reads as null, which gives the default title.
  expect([note.in(documents, "a", "b", 1), note.in(documents, "a", "b", 2)]).toEqual([
    { title: "one" },
    { title: "none" },
  ]);
  // @ts-expect-error Its address has three names.
  note.at("ann");
});
