import type { SubjectSections } from "../../journeys/pages.ts";

export const sections = {
  path: { load: () => import("./path/PathSection.tsx") },
  list: { load: () => import("./LessonsSection.tsx") },
  favourites: { load: () => import("./FavouritesSection.tsx") },
  own: { load: () => import("./OwnSection.tsx") },
  shared: { load: () => import("./SharedSection.tsx") },
} satisfies SubjectSections;
