import type { ComponentType } from "react";

/**
 * Every page of the app: its stored code and its readable address. Each subject lists its own pages in
 * `pages.ts`, loaded on demand; the app joins the lists.
 */
export const PAGES = {
  v028x: "read/:text",
  vnxd: "word/:word",
  b92s: "words",
  bc2d: "edit/:text",
  vh3d: "write",
  "0s8r": "feedback",
  ss32: "web",
  vu3c: "training",
  jb72: "training/done",
  b88d: "share/:text",
  v8h4: "shared-with/:text",
  "6v4f": "family",
  n874: "delete-account",
} as const;

export type PageCode = keyof typeof PAGES;

export interface PageProps {
  readonly parameters: Readonly<Record<string, string>>;
}

export interface PageDefinition {
  /** Full-screen pages hide the tab bar. */
  readonly fullScreen?: boolean;
  load(): Promise<{ Page: ComponentType<PageProps> }>;
}

export type SubjectPages = Partial<Record<PageCode, PageDefinition>>;
