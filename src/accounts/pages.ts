import type { SubjectEntrances } from "../journeys/pages.ts";

export const entrances: SubjectEntrances = {
  start: { load: () => import("./welcome/WelcomePage.tsx") },
  login: { load: () => import("./signIn/LoginPage.tsx") },
};
