import type { SubjectEntrances, SubjectPages } from "../journeys/pages.ts";

export const pages: SubjectPages = {
  n874: { fullScreen: true, load: () => import("./sheets/DeleteAccountPage.tsx") },
};

export const entrances: SubjectEntrances = {
  start: { load: () => import("./welcome/WelcomePage.tsx") },
  "0n85": { load: () => import("./sheets/VerifyEmailPage.tsx") },
  b683: { load: () => import("./signIn/CreateAccountPage.tsx") },
  bc4s: { load: () => import("./onboarding/OnboardingPage.tsx") },
  login: { load: () => import("./signIn/LoginPage.tsx") },
};
