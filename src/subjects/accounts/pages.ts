import type { SubjectEntrances, SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  deleteAccount: { fullScreen: true, load: () => import("./sheets/DeleteAccountPage.tsx") },
} satisfies SubjectPages;

export const entrances = {
  start: { load: () => import("./welcome/WelcomePage.tsx") },
  verifyEmail: { load: () => import("./sheets/VerifyEmailPage.tsx") },
  signUp: { load: () => import("./signIn/CreateAccountPage.tsx") },
  aboutYou: { load: () => import("./onboarding/OnboardingPage.tsx") },
  login: { load: () => import("./signIn/LoginPage.tsx") },
} satisfies SubjectEntrances;
