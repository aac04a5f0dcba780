import type { ComponentType } from "react";

/** The five tabs in the order of the bar: their stored code and the sections that each can show. */
export const TABS = {
  lessons: { code: "v72d", sections: { g764: "path", b94s: "list", "8kg7": "favourites" } },
  dictionary: { code: "byc3", sections: { byc3: "search" } },
  articles: { code: "7fjd", sections: { b92x: "own", v74q: "shared" } },
  practice: { code: "kgh7", sections: { b7s2: "review", ljo8: "words" } },
  user: {
    code: "b85f",
    sections: { pj31: "statistics", vbd2: "profile", b73c: "awards", "87d3": "settings" },
  },
} as const;

export type Tab = keyof typeof TABS;
export type SectionCode = { [T in Tab]: keyof (typeof TABS)[T]["sections"] }[Tab];

/**
 * Pages that open on the stack of a tab: their stored code and readable address. Parameters that the
 * address doesn't name follow it as a query, so every page survives a reload and can be shared.
 */
export const PAGES = {
  v028x: "read/:text",
  vnxd: "word/:word",
  b92s: "words",
  b74f: "words-of/:text",
  bc2d: "edit/:text",
  vh3d: "write",
  b73d: "course/:course",
  vu3c: "training",
  jb72: "training/done",
  b88d: "share/:text",
  v8h4: "shared-with/:text",
  vbd2: "person/:uid",
  "6v4f": "family",
  vj73: "messages",
  gd37: "support",
  "0s8r": "feedback",
  ss32: "web",
  n874: "delete-account",
} as const;

export type PageCode = keyof typeof PAGES;

/** Pages that stand alone, without tabs: the way in and the teacher's house. */
export const ENTRANCES = {
  start: "start",
  login: "login",
  b683: "sign-up",
  "0n85": "verify-email",
  bc4s: "about-you",
  n95h: "teacher",
} as const;

export type EntranceCode = keyof typeof ENTRANCES;

export interface PageProps {
  readonly parameters: Readonly<Record<string, string>>;
}

export interface PageDefinition {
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
}

export interface SectionDefinition {
  load(): Promise<SectionParts>;
}

/** `src/<subject>/pages.ts` exports `pages`, `sections` and `entrances`, each only when it has some. */
export type SubjectPages = Partial<Record<PageCode, PageDefinition>>;
export type SubjectSections = Partial<Record<SectionCode, SectionDefinition>>;
export type SubjectEntrances = Partial<Record<EntranceCode, PageDefinition>>;
