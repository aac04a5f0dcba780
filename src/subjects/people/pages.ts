import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages = {
  people: { fullScreen: true, load: () => import("./picker/PickerPage.tsx") },
  person: { load: () => import("./person/PersonPage.tsx") },
  follows: { load: () => import("./person/FollowsPage.tsx") },
  sharedProfile: { load: () => import("./person/SharedProfilePage.tsx") },
  family: { load: () => import("./family/FamilyPage.tsx") },
  joinFamily: { load: () => import("./family/JoinFamilyPage.tsx") },
} satisfies SubjectPages;

export const sections = {
  profile: { load: () => import("./person/ProfileSection.tsx") },
} satisfies SubjectSections;
