import type { ComponentType } from "react";
import type { Learner } from "../learner/learner.ts";
import type { FeedbackDetails } from "../rules/support/feedbackDetails.ts";

/** The five tabs in the order of the bar: their stored code, and the sections that each can show with theirs. */
export const TABS = {
  lessons: { code: "v72d", sections: { path: "g764", list: "b94s", favourites: "8kg7" } },
  dictionary: { code: "byc3", sections: { search: "byc3" } },
  articles: { code: "7fjd", sections: { own: "b92x", shared: "v74q" } },
  practice: { code: "kgh7", sections: { review: "b7s2", words: "ljo8" } },
  user: {
    code: "b85f",
    sections: { statistics: "pj31", profile: "vbd2", awards: "b73c", settings: "87d3" },
  },
} as const;

export type Tab = keyof typeof TABS;
export type SectionName = { [T in Tab]: keyof (typeof TABS)[T]["sections"] }[Tab];

/**
 * Pages that open on the stack of a tab: their stored code, the tab on which they open when somebody follows their
 * address from outside, and that readable address. Parameters that it doesn't name follow it as a query, so every page
 * survives a reload and can be shared.
 */
export const PAGES = {
  /** Lessons open on their own tab. */
  text: { code: "v028x", tab: "articles", address: "read/:text" },
  word: { code: "vnxd", tab: "dictionary", address: "word/:word" },
  words: { code: "b92s", tab: "dictionary", address: "words" },
  icons: { code: "b74f", tab: "lessons", address: "words-of/:text" },
  editArticle: { code: "bc2d", tab: "articles", address: "edit/:text" },
  newArticle: { code: "vh3d", tab: "articles", address: "write" },
  course: { code: "b73d", tab: "lessons", address: "course/:course" },
  training: { code: "vu3c", tab: "practice", address: "training" },
  trainingDone: { code: "jb72", tab: "practice", address: "training/done" },
  shareArticle: { code: "b88d", tab: "articles", address: "share/:text" },
  /** "friends", "family", or "readers" with the `text` that they may read. */
  people: { code: "v8h4", tab: "user", address: "people/:group" },
  person: { code: "vbd2", tab: "user", address: "person/:uid" },
  awards: { code: "c84v", tab: "user", address: "awards/:uid" },
  award: { code: "award", tab: "user", address: "award/:award/:uid" },
  /** "following" or "followers". */
  follows: { code: "f9wk", tab: "user", address: "person/:uid/:list" },
  /** Links that people send each other. */
  sharedProfile: { code: "s4pf", tab: "user", address: "profile/:link" },
  family: { code: "6v4f", tab: "user", address: "family" },
  joinFamily: { code: "j6fm", tab: "user", address: "joinfamily" },
  joinClass: { code: "j7tc", tab: "user", address: "teaching" },
  /** Which article a class gets. */
  newLesson: { code: "n4ls", tab: "user", address: "new-lesson/:class" },
  /** When a lesson of a class begins and ends. */
  lessonDates: { code: "d4ln", tab: "user", address: "lesson-dates/:class/:text" },
  inbox: { code: "vj73", tab: "user", address: "messages" },
  chat: { code: "gd37", tab: "user", address: "support" },
  feedback: { code: "0s8r", tab: "user", address: "feedback" },
  web: { code: "ss32", tab: "lessons", address: "web" },
  deleteAccount: { code: "n874", tab: "user", address: "delete-account" },
} as const satisfies Readonly<Record<string, { code: string; tab: Tab; address: string }>>;

export type PageName = keyof typeof PAGES;

/** Pages that stand alone, without tabs: the way in and the teachers' pages. */
export const ENTRANCES = {
  start: { code: "start", address: "start" },
  login: { code: "login", address: "login" },
  signUp: { code: "b683", address: "sign-up" },
  verifyEmail: { code: "0n85", address: "verify-email" },
  aboutYou: { code: "bc4s", address: "about-you" },
  teacher: { code: "n95h", address: "teacher" },
} as const;

export type EntranceName = keyof typeof ENTRANCES;

/** What the address of a page says: `{ word: "你好" }`. */
export type Parameters = Readonly<Record<string, string>>;

export interface PageProps {
  readonly parameters: Parameters;
}

interface PageDefinition {
  /** Full-screen pages hide the tab bar. */
  readonly fullScreen?: boolean;
  /** `Action` stands beside the tab bar, at the right: the page's one action. */
  load(): Promise<{ Page: ComponentType<PageProps>; Action?: ComponentType<PageProps> }>;
}

/** What a section puts on the screen. The shell draws the tab bar, the section buttons and the backdrop. */
export interface SectionParts {
  readonly Section: ComponentType;
  /** Beside the section buttons at the top: one figure on each side. */
  readonly TopLeft?: ComponentType;
  readonly TopRight?: ComponentType;
  /** Beside the tab bar, at the right: the section's one action. */
  readonly Action?: ComponentType;
  /** What support learns from a report about the section. */
  readonly reportDetails?: (learner: Learner) => FeedbackDetails;
}

interface SectionDefinition {
  load(): Promise<SectionParts>;
}

/** `src/subjects/<subject>/pages.ts` exports `pages`, `sections` and `entrances`, each only when it has some. */
export type SubjectPages = Partial<Record<PageName, PageDefinition>>;
export type SubjectSections = Partial<Record<SectionName, SectionDefinition>>;
export type SubjectEntrances = Partial<Record<EntranceName, PageDefinition>>;
