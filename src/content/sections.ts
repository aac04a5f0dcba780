import { oneOf } from "./kinds.ts";

/** What an author changed about a line of a text. The server does again what follows from it. */
export const SECTION_CHANGES = [
  "noChanges",
  "newSection",
  "simplifiedChanged",
  "pinyinChanged",
  "translationChanged",
  "refreshSimplified",
  "exerciseChanged",
] as const;
export type SectionChange = (typeof SECTION_CHANGES)[number];

/** Documents hold the place in the list, as a number. */
export const sectionChange = oneOf(SECTION_CHANGES, {
  cloud: SECTION_CHANGES.map((_, place) => String(place)),
  unknown: "noChanges",
});
