import { capitalised } from "../wording.ts";

/**
 * What texts are about. Rows of lists store the place in this table, texts the picture's number. So a new one goes to the
 * end; its icon stands in `TOPIC_ICONS`.
 */
const PICTURES = {
  "daily conversation": 2030,
  business: 2010,
  "sports & fitness": 2180,
  entertainment: 2040,
  technology: 2190,
  finance: 2050,
  food: 2060,
  games: 2070,
  health: 2080,
  home: 2100,
  "jobs & education": 2110,
  news: 2140,
  society: 2170,
  animals: 2000,
  science: 2150,
  shopping: 2160,
  travel: 2210,
  history: 2090,
  miscellaneous: 2130,
  culture: 2020,
  transport: 2200,
  location: 2120,
  lesson: 2220,
  start: 2230,
  review: 2240,
} as const;

export type Category = keyof typeof PICTURES;
export const CATEGORIES = Object.keys(PICTURES) as readonly Category[];

/** Editors write some names with capitals; a name that nobody knows is filed under "miscellaneous". */
export function categoryNamed(name: string): Category {
  const lower = name.toLowerCase();
  return CATEGORIES.find((category) => category === lower) ?? "miscellaneous";
}

export const categoryPicture = (name: string): number => PICTURES[categoryNamed(name)];

/** As people read it: "Daily Conversation". */
export const categoryTitle = (name: string) => name.split(" ").map(capitalised).join(" ");
