/**
 * The sections of a learning path: pieces of it, one after the other. One opens when all lessons before it are
 * complete, and only then gets its size, so that a path that has grown or shrunk meanwhile still fits.
 */

import { sum } from "../lists.ts";
import { finalSection } from "../words/hskLevels.ts";
import type { LearningPathRecord } from "./learningPath.ts";

/** How many lessons the next section takes of those that are left. None is empty, and the last takes the rest. */
const nextSize = (lessonsLeft: number, sectionsLeft: number) =>
  sectionsLeft <= 1 ? lessonsLeft : Math.max(1, Math.floor(lessonsLeft / sectionsLeft));

/** The open sections of a new path: as far as the lessons that are complete already reach, and the next one. */
export function sectionSizesFor(lessons: number, completed: number, sections: number): number[] {
  const size = Math.ceil(lessons / sections);
  const starts = Array.from({ length: sections }, (_, index) => index * size);
  const open = starts.filter((start) => start < lessons && start <= completed);
  return open.map((start) => Math.min(size, lessons - start));
}

/** The open sections of a path that may have changed since `storedSizes`. `complete` tells of each lesson, in order. */
export function fitSections(
  complete: readonly boolean[],
  storedSizes: readonly number[],
  sections: number,
): number[] {
  const lessons = complete.length;
  const sizes: number[] = [];
  for (const size of storedSizes.slice(0, sections)) {
    const fitting = Math.min(size, lessons - sum(sizes));
    if (fitting > 0) sizes.push(fitting);
  }
  if (sizes.length === 0) {
    const completed = complete.filter(Boolean).length;
    sizes.push(...sectionSizesFor(lessons, completed, sections));
  }
  while (sum(sizes) < lessons && complete.slice(0, sum(sizes)).every(Boolean) && sizes.length < sections)
    sizes.push(nextSize(lessons - sum(sizes), sections - sizes.length));
  const rest = lessons - sum(sizes);
  return sizes.length === sections ? sizes.with(-1, sizes.at(-1)! + rest) : sizes;
}

/** The sizes of all sections: of the open ones, and of those to come as far as one can tell. */
export function plannedSections(lessons: number, open: readonly number[], sections: number): number[] {
  const sizes = [...open];
  while (sum(sizes) < lessons) sizes.push(nextSize(lessons - sum(sizes), sections - sizes.length));
  return sizes;
}

/** A section of somebody's path. Numbers begin at 1; the last one of a level is its final one, however few there are. */
export interface Section {
  readonly number: number;
  readonly isOpen: boolean;
  readonly ids: readonly string[];
}

export function pathSectionsOf(
  { pathIds, sectionSizes }: Pick<LearningPathRecord, "pathIds" | "sectionSizes">,
  hskLevel: number,
  isComplete: (id: string) => boolean,
): readonly Section[] {
  const final = finalSection(hskLevel);
  const open = fitSections(pathIds.map(isComplete), sectionSizes, final);
  const all = plannedSections(pathIds.length, open, final);
  let end = 0;
  return all.map((size, index) => ({
    ids: pathIds.slice(end, (end += size)),
    number: index === all.length - 1 ? final : index + 1,
    isOpen: index < open.length,
  }));
}
