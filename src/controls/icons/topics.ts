import type { IconName } from "./Icon.tsx";

/** The one place that says which icon stands for a topic of lessons and articles. */
const TOPIC_ICONS: Readonly<Record<string, IconName>> = {
  animals: "paw-print",
  business: "briefcase",
  culture: "mask-happy",
  "daily conversation": "chats",
  entertainment: "film-slate",
  finance: "coins",
  food: "bowl-food",
  games: "game-controller",
  health: "heartbeat",
  history: "scroll",
  home: "house-line",
  "jobs & education": "student",
  location: "map-pin",
  miscellaneous: "shapes",
  news: "newspaper",
  science: "flask",
  shopping: "shopping-bag",
  society: "users-three",
  "sports & fitness": "basketball",
  technology: "cpu",
  transport: "train",
  travel: "airplane-tilt",
  review: "repeat",
};

export const topicIcon = (topic: string): IconName => TOPIC_ICONS[topic.toLowerCase()] ?? "shapes";
