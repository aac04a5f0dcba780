import type { IconName } from "../../controls/index.ts";
import type { SectionCode, Tab } from "../../journeys/pages.ts";

interface Sign {
  readonly icon: IconName;
  readonly label: string;
}

export const TAB_SIGNS: Readonly<Record<Tab, Sign>> = {
  lessons: { icon: "book-open", label: "Lessons" },
  dictionary: { icon: "translate", label: "Dictionary" },
  articles: { icon: "note-pencil", label: "Private articles" },
  practice: { icon: "barbell", label: "Practice" },
  user: { icon: "user", label: "User" },
};

export const SECTION_SIGNS: Readonly<Record<SectionCode, Sign>> = {
  g764: { icon: "path", label: "Learning path" },
  b94s: { icon: "shapes", label: "Topics" },
  "8kg7": { icon: "heart", label: "Favourites" },
  byc3: { icon: "translate", label: "Dictionary" },
  b92x: { icon: "note-pencil", label: "My articles" },
  v74q: { icon: "users-three", label: "Shared with me" },
  b7s2: { icon: "barbell", label: "Training" },
  ljo8: { icon: "list-bullets", label: "My words" },
  pj31: { icon: "chart-bar", label: "Statistics" },
  vbd2: { icon: "identification-card", label: "Profile" },
  b73c: { icon: "trophy", label: "Awards" },
  "87d3": { icon: "gear-six", label: "Settings" },
};
