import type { IconName } from "../../controls/index.ts";
import type { SectionName, Tab } from "../../journeys/pages.ts";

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

export const SECTION_SIGNS: Readonly<Record<SectionName, Sign>> = {
  path: { icon: "path", label: "Learning path" },
  list: { icon: "shapes", label: "Topics" },
  favourites: { icon: "heart", label: "Favorites" },
  search: { icon: "translate", label: "Dictionary" },
  own: { icon: "note-pencil", label: "My articles" },
  shared: { icon: "users-three", label: "Shared with me" },
  review: { icon: "barbell", label: "Training" },
  words: { icon: "list-bullets", label: "My words" },
  statistics: { icon: "chart-bar", label: "Statistics" },
  profile: { icon: "identification-card", label: "Profile" },
  awards: { icon: "trophy", label: "Awards" },
  settings: { icon: "gear-six", label: "Settings" },
};
