import type { SubjectSections } from "../../journeys/pages.ts";

export const sections: SubjectSections = {
  settings: { load: () => import("./SettingsSection.tsx") },
};
