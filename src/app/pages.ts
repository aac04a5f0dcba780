/**
 * All pages and sections of the app.
 *
 * How a subject plugs in its screens, without touching the shell:
 * 1. `src/subjects/<subject>/pages.ts` exports any of `pages`, `sections` and `entrances`, keyed by the names that
 *    `src/journeys/pages.ts` lists (a new page gets its code and address there):
 *
 *        export const pages = {
 *          word: { load: () => import("./entry/WordPage.tsx") },                     // exports `Page`
 *          training: { fullScreen: true, load: () => import("./session/TrainingPage.tsx") },
 *        } satisfies SubjectPages;
 *        export const sections = {
 *          search: { load: () => import("./search/SearchSection.tsx") },             // exports `Section`
 *        } satisfies SubjectSections;
 *
 *    `pages.ts` itself imports no screen: each is fetched when it is first shown. A module with a section may
 *    also export `TopLeft`, `TopRight` and `Action` for the places beside the section buttons and the tab bar.
 * 2. One line in the lists below. The compiler refuses a page or section that nobody has plugged in.
 */

import type { SubjectEntrances, SubjectPages, SubjectSections } from "../journeys/pages.ts";
import * as accounts from "../subjects/accounts/pages.ts";
import * as authoring from "../subjects/authoring/pages.ts";
import * as courses from "../subjects/courses/pages.ts";
import * as dictionary from "../subjects/dictionary/pages.ts";
import * as exercises from "../subjects/exercises/pages.ts";
import * as icons from "../subjects/icons/pages.ts";
import * as people from "../subjects/people/pages.ts";
import * as progress from "../subjects/progress/pages.ts";
import * as reader from "../subjects/reader/pages.ts";
import * as settings from "../subjects/settings/pages.ts";
import * as support from "../subjects/support/pages.ts";
import * as teacher from "../subjects/teacher/pages.ts";
import * as texts from "../subjects/texts/pages.ts";
import * as words from "../subjects/words/pages.ts";

export const pages: Required<SubjectPages> = {
  ...accounts.pages,
  ...dictionary.pages,
  ...reader.pages,
  ...people.pages,
  ...courses.pages,
  ...exercises.pages,
  ...words.pages,
  ...progress.pages,
  ...authoring.pages,
  ...icons.pages,
  ...support.pages,
  ...teacher.pages,
  web: { fullScreen: true, load: () => import("./web/WebPage.tsx") },
};

export const sections: Required<SubjectSections> = {
  ...texts.sections,
  ...dictionary.sections,
  ...exercises.sections,
  ...people.sections,
  ...words.sections,
  ...progress.sections,
  ...settings.sections,
};

export const entrances: Required<SubjectEntrances> = { ...accounts.entrances, ...teacher.entrances };
