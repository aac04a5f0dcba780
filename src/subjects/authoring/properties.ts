import { addDays, type Day } from "../../rules/calendar.ts";
import { CATEGORIES, categoryTitle } from "../../rules/texts/categories.ts";

/** What an author says about a text besides its lines. */
export interface ArticleProperties {
  readonly date: Day;
  /** Undefined until one is chosen. */
  readonly category?: string;
  readonly isDialogue: boolean;
  /** 0 until it is known. */
  readonly hskLevel: number;
}

/** The topics to choose from, in the order of the alphabet. */
export const CATEGORY_CHOICES = CATEGORIES.filter((name) => !["lesson", "start", "review"].includes(name))
  .toSorted()
  .map((value) => ({ value, label: categoryTitle(value) }));

/** What is still missing; empty when nothing is. */
export function propertiesFault({ category, hskLevel }: ArticleProperties, needsLevel: boolean): string {
  if (!category) return "Category needs to be selected";
  return needsLevel && hskLevel === 0 ? "Article level needs to be selected" : "";
}

/** The days to choose from: last year and this one. */
export const selectableDays = (today: Day): readonly [first: Day, last: Day] => {
  const year = Number(today.slice(0, 4));
  return [`${year - 1}-01-01`, addDays(`${year + 1}-01-01`, 0)];
};
