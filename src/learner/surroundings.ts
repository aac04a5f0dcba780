import type { AreaContents, AreaName } from "../storage/areas.ts";
import type { Area } from "../storage/phone.ts";
import type { ask } from "./asking.ts";
import type { Cloud } from "./cloud/cloud.ts";

/** The dependencies of a store: what it gets handed in. Tests hand in their own clock, chance and cloud. */
export interface Surroundings {
  readonly uid: string;
  readonly cloud: Cloud;
  /** An area of this learner's own; names and contents stand in one table, src/storage/areas.ts. */
  area<Name extends AreaName>(name: Name): Area<AreaContents[Name]>;
  now(): number;
  random(): number;
  reportError(tag: string, error: unknown): void;
  /** Asks until there is an answer, or until the learner leaves. */
  readonly ask: typeof ask;
}

/**
 * So long after a change the phone has what was typed. Whoever loads the page anew gives no warning, and a hand takes
 * longer from the keys to that button.
 */
export const KEPT_AFTER = 150;

/** A store begins to load when it is made. */
export interface LearnerStore {
  /** Resolves when screens can show it; never rejects because a connection is missing. */
  readonly ready: Promise<void>;
  /** Brings delayed saves to the phone and the outbox. */
  flush?(): Promise<void>;
  /** The person signs out on purpose: takes back what only this device got, such as a push registration. */
  leave?(): Promise<void>;
  close(): void;
}
