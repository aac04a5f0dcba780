import { oneOf } from "./kinds.ts";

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
  cloud: LINE_CHANGES.map((_, place) => String(place)),
  unknown: "noChanges",
});
