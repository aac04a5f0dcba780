import type { LearnerStore } from "../../data/surroundings.ts";

/** Somebody sits in a train: no speaking exercises for an hour, also in the next sessions. */
export class SpeakingPause implements LearnerStore {
  readonly ready = Promise.resolve();
  until = 0;
  close() {}
}

export const speakingPause = () => new SpeakingPause();
