/**
 * The texts behind the short keys that name screens, sections and lists. They ship with the app, so no one ever
 * reads a bare key; the document "app_info/data" can replace single ones.
 */

import { address } from "./records/address.ts";
import { type Data, isData } from "./records/kinds.ts";

export type TextTable = Readonly<Record<string, string>>;

export const INTERFACE_TEXTS = {
  // Lessons
  v72d: "Lessons",
  g764: "Learning path",
  b94s: "Topics",
  "8kg7": "Favorites",
  v028x: "Reader",
  f27c: "Lesson",
  "6cu3": "Shared article",
  "092c": "My article",
  vv73: "How to read an article",
  b73d: "Introduction",
  "9h75": "Introduction",
  vct3: "Chinese basics",

  // Dictionary
  byc3: "Dictionary",
  vnxd: "Word",
  vnxd_1: "How a character is built",
  vnxd_2: "How a word is built",
  c0kv: "Word in a sentence",
  b74f: "Word pictures",

  // Articles
  "7fjd": "Articles",
  b92x: "My articles",
  v74q: "Shared with me",
  gp9g: "My articles",
  huv3: "Articles to review",
  vh3d: "New article",
  bc2d: "Edit article",
  b88d: "Share article",
  v8h4: "Find people",
  o9jd: "Words you have used",
  v06h: "Words still waiting for a sentence",

  // Practice
  kgh7: "Practice",
  b7s2: "Training",
  ljo8: "My words",
  "9bk4": "Daily training",
  "54jf": "Training from the word list",
  d94f: "Training continued",
  b82x: "Start training",
  vu3c: "Exercises",
  "2k7v": "Choose the picture",
  b095: "Answer the question",
  bu2d: "Answer in your own words",
  c3dg: "Choose, match or say the word",
  no4f: "Put the sentence in order",
  f3d2: "Write the characters",
  b8v2: "Your answer explained",
  jb72: "Training complete",

  // Word lists: what each is called, and a line that tells what stands in it
  b92s: "Words",
  "0bk6": "Words",
  duc6: "The words behind this figure",
  b9w3: "Words to review",
  hp95: "Words of this text that are due again",
  j3vu: "Words of this text",
  c8d2: "Practice them before or after reading",
  kf3d: "Words studied",
  s7vr: "Every word you have practiced so far",
  vp0f: "Saved words",
  dk4b: "Words you have kept with the star",
  g0wx: "Words of your level",
  "0jtc": "What you have studied of your HSK level",
  v8d4: "Studied words",
  so7w: "Words of your level that you have practiced",
  g3js: "Words you know well",
  v8rj: "Words of your level at word level 2 and above",
  lg4d: "Words of the day",
  gdyd: "What you studied on this day",
  leveledToday: "Words leveled up",
  leveledTodayAbout: "What rose a level on this day",

  // You
  b85f: "You",
  pj31: "Statistics",
  vbd2: "Profile",
  b73c: "Awards",
  c84v: "All Awards",
  award: "Award",
  "87d3": "Settings",
  f9wk: "Following and followers",
  s4pf: "Shared profile",
  "6v4f": "Family group",
  j6fm: "Join a family",
  j7tc: "Join a class",
  n4ls: "Create new lesson",
  d4ln: "Lesson configuration",
  n874: "Delete account",

  // Help and news
  "0s8r": "Feedback",
  gd37: "Support",
  vj73: "Messages",
  "98hc": "What's new",
  ss32: "Web page",

  // Start and class
  start: "Welcome",
  login: "Sign in",
  load: "One moment",
  b683: "Sign up",
  "0n85": "Confirm your email",
  bc4s: "Getting started",
  vna8: "Home",
  n95h: "Class",

  // Where a text was opened
  j0kf: "From the list of lessons",
  "96fw": "A random lesson",
  ec8i: "From the lessons",
} as const satisfies TextTable;

/** Replaces single texts for everybody. */
export const replacedTexts = address("app_info/data");

/** The shipped texts with what this document replaces; its texts lie in "data" or beside it. */
export function textTable(document: Data | null): TextTable {
  const replaced = document && isData(document.data) ? document.data : (document ?? {});
  const texts = Object.entries(replaced).filter(
    (entry): entry is [string, string] => typeof entry[1] === "string",
  );
  return { ...INTERFACE_TEXTS, ...Object.fromEntries(texts) };
}

/** A key without a text stands for itself. */
export const lookUpText = (table: TextTable, key: string) =>
  (Object.hasOwn(table, key) ? table[key] : undefined) ?? key;
