/**
 * All pages and sections of the app.
 *
 * How a subject plugs in its screens, without touching the shell:
 * 1. `src/<subject>/pages.ts` exports any of `pages`, `sections` and `entrances`, keyed by the names that
 *    `src/journeys/pages.ts` lists (a new page gets its code and address there):
 *
 *        export const pages: SubjectPages = {
 *          word: { load: () => import("./entry/WordPage.tsx") },                     // exports `Page`
 *          training: { fullScreen: true, load: () => import("./session/TrainingPage.tsx") },
 *        };
 *        export const sections: SubjectSections = {
 *          search: { load: () => import("./search/SearchSection.tsx") },             // exports `Section`
 *        };
 *
 *    `pages.ts` itself imports no screen: each is fetched when it is first shown. A module with a section may
 *    also export `TopLeft`, `TopRight` and `Action` for the places beside the section buttons and the tab bar.
 * 2. One line in the lists below.
 *
 * What nobody has plugged in shows the page "not built yet".
 */
import type { SubjectEntrances, SubjectPages, SubjectSections } from "../journeys/pages.ts";
import * as accounts from "../accounts/pages.ts";
import * as articles from "../articles/pages.ts";
import * as authoring from "../authoring/pages.ts";
import * as courses from "../courses/pages.ts";
import * as dictionary from "../dictionary/pages.ts";
import * as exercises from "../exercises/pages.ts";
import * as icons from "../modules/icons/pages.ts";
import * as support from "../modules/support/pages.ts";
import * as teacher from "../modules/teacher/pages.ts";
import * as people from "../people/pages.ts";
import * as progress from "../progress/pages.ts";
import * as reader from "../reader/pages.ts";
import * as settings from "../settings/pages.ts";
import * as words from "../words/pages.ts";

export const pages: SubjectPages = {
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

export const sections: SubjectSections = {
  ...articles.sections,
  ...dictionary.sections,
  ...exercises.sections,
  ...people.sections,
  ...words.sections,
  ...progress.sections,
  ...settings.sections,
};

export const entrances: SubjectEntrances = { ...accounts.entrances, ...teacher.entrances };
