/**
 * What people do with the app, counted for those who build it. An event names no person and holds no text of
 * theirs.
 */
export interface UsageEvents {
  app_open: Record<string, never>;
  /** The page or section that came to the front. */
  screen_view: { readonly screen_name: string };
  login: { readonly method: string };
  sign_up: { readonly method: string };
  /** 1: the first questions were answered to the end, 0: left before. */
  tutorial_complete: { readonly completed: 0 | 1 };
  search: { readonly results: number };
  level_start: { readonly level_name: string };
  level_end: { readonly level_name: string; readonly success: 0 | 1 };
}

export type UsageEventName = keyof UsageEvents;

export const USAGE_EVENT_NAMES = [
  "app_open",
  "screen_view",
  "login",
  "sign_up",
  "tutorial_complete",
  "search",
  "level_start",
  "level_end",
] as const satisfies readonly UsageEventName[];

export interface SentEvent {
  readonly name: string;
  readonly details: Readonly<Record<string, string | number>>;
}

export const USAGE_ADDRESS = "/api/usage";
export const MOST_EVENTS = 100;
