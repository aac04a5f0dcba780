/** A learner's path through the lessons of one HSK level. */

import { flag, type Kind, list, type Of, text, whole, like, mapFrom, textUpTo } from "../records/kinds.ts";
import { field, optional, recordAt } from "../records/record.ts";

/** Older documents hold the ids of lessons as numbers. */
export const textId: Kind<string> = {
  ...textUpTo(40),
  read: (stored, form, report) =>
    text.read(typeof stored === "number" ? String(stored) : stored, form, report),
};

/** Some documents list a lesson twice; a path leads through it once. */
const lessonIds: Kind<readonly string[]> = {
  ...list(textId, 2000),
  read(...stored) {
    const ids = list(textId).read(...stored);
    return ids && [...new Set(ids)];
  },
};

export const learningPath = recordAt("users/{uid}/private/learning_path_{level}", "LearningPathRecord", {
  /** The lessons in their order, in sections one after the other. */
  pathIds: field("learning_path", lessonIds, []),
  /** Lessons of the path that were begun. */
  studiedIds: field("articles_studied", lessonIds, []),
  /** How many lessons each section has that is open already. */
  sectionSizes: field("section_sizes", list(whole), []),
  /** Lessons of the level that were begun although the path didn't need them. */
  extraIds: optional("extra_learning", lessonIds),
  /** Ids of the reviews in each section, counted from 0. */
  reviews: optional("reviews", mapFrom(like("12"), list(textId, 20), 50)),
  version: field("version", whole, 1),
  /** HSK 7-9 had other sections once; documents of that time lack this mark. */
  newSectionsAdded: optional("new_sections_added", flag),
});
export interface LearningPathRecord extends Of<typeof learningPath> {}
