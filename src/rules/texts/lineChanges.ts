import { oneOf } from "../records/kinds.ts";

/** What an author changed about a line of a text, in the words that phones send. The server does again what follows. */
export const LINE_CHANGES = [
  "noChanges",
  "newSection",
  "simplifiedChanged",
  "pinyinChanged",
  "translationChanged",
  "refreshSimplified",
  "exerciseChanged",
] as const;
export type LineChange = (typeof LINE_CHANGES)[number];

/** Documents hold the place in the list, as a number. */
export const lineChange = oneOf(LINE_CHANGES, {
  cloud: LINE_CHANGES.map((_, index) => String(index)),
  unknown: "noChanges",
});

const BY_STRENGTH: readonly LineChange[] = [
  "newSection",
  "simplifiedChanged",
  "refreshSimplified",
  "translationChanged",
  "pinyinChanged",
  "exerciseChanged",
];

/** The one of which the most follows. */
export const strongestChange = (changes: readonly (LineChange | undefined)[]): LineChange =>
  BY_STRENGTH.find((change) => changes.includes(change)) ?? "noChanges";
