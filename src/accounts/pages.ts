import type { SubjectEntrances } from "../journeys/pages.ts";

export const entrances: SubjectEntrances = {
  start: { load: () => import("./welcome/WelcomePage.tsx") },
  bc4s: { load: () => import("./onboarding/OnboardingPage.tsx") },
  login: { load: () => import("./signIn/LoginPage.tsx") },
};
