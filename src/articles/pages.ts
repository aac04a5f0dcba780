import type { SubjectSections } from "../journeys/pages.ts";

export const sections: SubjectSections = {
  list: { load: () => import("./LessonsSection.tsx") },
  favourites: { load: () => import("./FavouritesSection.tsx") },
  own: { load: () => import("./OwnSection.tsx") },
  shared: { load: () => import("./SharedSection.tsx") },
};
