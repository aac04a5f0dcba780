import type { SubjectEntrances, SubjectPages } from "../../journeys/pages.ts";
import * as welcome from "./welcome/WelcomePage.tsx";

export const pages = {
  deleteAccount: { fullScreen: true, load: () => import("./sheets/DeleteAccountPage.tsx") },
} satisfies SubjectPages;

export const entrances = {
  start: { load: async () => welcome },
  verifyEmail: { load: () => import("./sheets/VerifyEmailPage.tsx") },
  signUp: { load: () => import("./signIn/CreateAccountPage.tsx") },
  aboutYou: { load: () => import("./onboarding/OnboardingPage.tsx") },
  login: { load: () => import("./signIn/LoginPage.tsx") },
} satisfies SubjectEntrances;
