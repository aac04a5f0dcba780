import type { Learner } from "../../../learner/learner.ts";
import { PAUSE_TEXT, SPEAKING_PER_DAY } from "../engine/chooseKinds.ts";
import { speech } from "./speechRecognition.ts";

/** Why nobody can be asked to speak now, in the learner's words. */
export const OBSTACLES = {
  missing: "This browser can't turn speech into text",
  silent: "Your browser doesn't answer at the moment. Speaking comes back when you open the app again",
  offline: "Your browser needs a connection to hear you",
  noMicrophone: "No microphone was found. Speaking comes back when there is one",
  refused: "Your browser doesn't let Vexilo use the microphone. You can allow it in its settings",
  beta: "Speaking exercises come with “Beta features”, which you can switch on in the settings",
  limit: "You’ve reached today’s speaking limit. It will reset at midnight for more practice tomorrow",
  paused: `Speaking rests for ${PAUSE_TEXT}. It comes back by itself`,
} as const;
export type Obstacle = keyof typeof OBSTACLES;

/** Undefined: the learner can speak. */
export function speakingObstacle(learner: Learner): Obstacle | undefined {
  const { state, pausedUntil } = learner.use(speech);
  if (state !== "ready" && state !== "refused") return state;
  if (!learner.settings.value.betaTester) return "beta";
  if (learner.preferences.spokenToday >= SPEAKING_PER_DAY) return "limit";
  if (state === "refused") return state;
  return learner.clock.now < pausedUntil ? "paused" : undefined;
}
