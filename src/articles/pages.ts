import type { SubjectSections } from "../journeys/pages.ts";

export const sections: SubjectSections = {
  b94s: { load: () => import("./LessonsSection.tsx") },
  "8kg7": { load: () => import("./FavouritesSection.tsx") },
  b92x: { load: () => import("./OwnSection.tsx") },
  v74q: { load: () => import("./SharedSection.tsx") },
};
